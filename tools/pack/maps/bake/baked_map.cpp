#include "maps/bake/baked_map.h"

#include "engine/base/on_all_cores.h"
#include "maps/bake/ground_painter.h"
#include "maps/bake/mesh.h"
#include "maps/bake/textures.h"

BakedMap::BakedMap(const Blueprint& blueprint, const Relief& relief, const MapArt& art, std::string_view spritePrefix,
                   int quality)
    : blueprint(blueprint),
      relief(relief),
      decorations(Decorate(blueprint, relief, art)),
      light(blueprint, relief, decorations) {
    terrain.layout = relief.Layout();
    BuildMesh(relief, terrain);
    PaintGround(art, quality);
    if (std::ranges::any_of(terrain.vertices, [](const auto& vertex) { return vertex.water > 0; }))
        terrain.ripples = ToPicture(PaintRipples()).ToWebp(90);
    for (const Decoration& decoration : decorations) {
        if (!decoration.IsSprite()) continue;
        if (decoration.lamp.radius > 0 && decoration.castsShadow) AddGlow(decoration);
        AddProp(decoration, spritePrefix);
    }
}

void BakedMap::PaintGround(const MapArt& art, int quality) {
    constexpr int bandHeight = TerrainData::bandHeight;
    const GroundPainter painter(blueprint, relief, art, decorations);
    const glm::ivec2 size = terrain.layout.texels;
    preview = FloatImage(size / previewShrink);
    terrain.bands.resize((size.y + bandHeight - 1) / bandHeight);
    ForEachOnAllCores(terrain.bands.size(), [&](std::size_t band) {
        const int top = static_cast<int>(band) * bandHeight;
        const FloatImage rows = painter.PaintRows(top, std::min(bandHeight, size.y - top));
        terrain.bands[band] = ToPicture(rows).ToWebp(quality);
        std::ranges::copy(Shrunk(rows, previewShrink).Values(), &preview[{0, top / previewShrink}]);
    });
}

void BakedMap::AddProp(const Decoration& decoration, std::string_view spritePrefix) {
    const auto first =
        static_cast<std::uint32_t>(std::ranges::find(sprites, &decoration.pictures[0]) - sprites.begin());
    if (first == sprites.size())
        for (const PropPicture& picture : decoration.pictures) {
            sprites.push_back(&picture);
            terrain.sprites.push_back(std::string(spritePrefix) + picture.name);
        }
    terrain.props.push_back({relief.ToWorld(decoration.point, decoration.height), decoration.scale / artPixelsPerUnit,
                             decoration.tilt, decoration.tint,
                             decoration.look == PropLook::shining ? TerrainData::Prop::Unlit : TerrainData::Prop::Lit,
                             first, static_cast<std::uint32_t>(decoration.pictures.size())});
}

// Behind the upper part of the lamp's picture.
void BakedMap::AddGlow(const Decoration& decoration) {
    const Lamp& lamp = decoration.lamp;
    const float middle = decoration.Size().y * 0.55f;
    const glm::vec3 position =
        relief.ToWorld(decoration.point - glm::vec2(0, 0.05f), decoration.height + middle * 1.3f);
    terrain.props.push_back({position, glm::vec2(lamp.radius * 0.2f), 0,
                             Rgb(lamp.color) * std::min(lamp.power, 1.4f) * 0.3f, TerrainData::Prop::Glow, 0, 0});
}
