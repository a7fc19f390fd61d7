#include "maps/bake/map_assets.h"

#include "engine/walk/walk_mesh.h"
#include "engine/walk/walk_mesh_builder.h"
#include "maps/bake/minimaps.h"
#include "maps/bake/photograph.h"
#include "maps/map_checks.h"
#include "media/sheet.h"

namespace {

// The margins are what the field's camera sees on the widest screen.
constexpr Framing mapFraming{{19, 15, 19, 8}, 0.75f, artPixelsPerUnit};
constexpr Framing stageFraming{{8, 12, 8, 2}, 1.3f, 2 * artPixelsPerUnit};
constexpr float stageFieldOfView = 30;

// WebP qualities.
constexpr int groundQuality = 58, lightQuality = 84, minimapQuality = 72, propQuality = 88, stageQuality = 86;

std::string ToWebp(const FloatImage& image, int quality) { return ToPicture(image).ToWebp(quality); }

std::string WalkMeshOf(const Blueprint& blueprint, const Relief& relief, const MapArt& art) {
    std::vector<std::pair<glm::vec2, float>> obstacles;
    for (const Landmark& landmark : blueprint.landmarks)
        if (const PropKind* kind = art.FindProp(landmark.prop); kind && kind->options.blocks > 0)
            obstacles.emplace_back(landmark.at, kind->options.blocks * landmark.size);
    const glm::vec2 half = blueprint.Size() / 2.0f;
    return BuildWalkMesh(-half, half, [&](glm::vec2 point) -> std::optional<float> {
        const auto covers = [&](const auto& obstacle) {
            return glm::distance(obstacle.first, point) < obstacle.second;
        };
        if (relief.At(relief.FromWorld(point)).blocked >= 0 || std::ranges::any_of(obstacles, covers))
            return std::nullopt;
        return blueprint.level;
    });
}

}  // namespace

Pack::Assets BakeMap(const MapSource& map, const MapNames& names, const MapArt& art) {
    const Blueprint& blueprint = map.blueprint;
    const Relief relief(blueprint, mapFraming);
    Pack::Assets assets;
    assets[names.walkMesh] = WalkMeshOf(blueprint, relief, art);
    CheckWalking(map, WalkMesh::Load(assets[names.walkMesh]).get());

    const BakedMap baked(blueprint, relief, art, names.SpritePrefix(), groundQuality);
    assets[names.terrain] = baked.terrain.Write();
    for (const int mode : {0, 1}) {
        assets[names.GroundLight(mode) + ".webp"] =
            ToWebp(baked.light.OnGround(blueprint.set.light[mode]), lightQuality);
        assets[names.UprightLight(mode) + ".webp"] =
            ToWebp(baked.light.OnUpright(blueprint.set.light[mode]), lightQuality);
    }
    assets[names.ScenicMinimap() + ".webp"] = ToWebp(PaintScenicMinimap(baked), minimapQuality);
    assets[names.FlatMinimap() + ".webp"] = ToWebp(PaintFlatMinimap(blueprint, relief), minimapQuality);
    return assets;
}

Pack::Assets MakePropSheet(const std::set<std::string>& props, const std::string& prefix, const MapArt& art) {
    constexpr int pageSide = 2048;  // one page, so that the props in view are one batch
    SheetMaker sheet(prefix + "props", propQuality, pageSide);
    for (const std::string& prop : props)
        if (art.FindProp(prop)->options.IsSprite())
            for (const PropPicture& picture : art.PicturesOf(prop))
                sheet.Add(prefix + picture.name, ToPicture(picture.image), picture.density);
    return sheet.Finish();
}

Pack::Assets PhotographStage(const MapSource& stage, const StageShot& shot, const MapArt& art) {
    Blueprint blueprint = stage.blueprint;
    if (!shot.without.empty())  // lamps have no prop
        std::erase_if(blueprint.landmarks, [&](const Landmark& landmark) { return landmark.prop == shot.without; });
    const Relief relief(blueprint, stageFraming);
    const BakedMap baked(blueprint, relief, art, "", stageQuality + 8);
    const glm::vec2 focus = blueprint.PositionOf(shot.at);
    const Lens lens = Lens::LookingAt({focus.x, blueprint.level + shot.height, focus.y}, shot.distance, shot.pitch,
                                      stageFieldOfView, shot.pixels);
    FloatImage picture = Photograph(baked, blueprint.set.light[shot.hard], lens);
    picture.ForEach([&](glm::ivec2, glm::vec4& pixel) { pixel *= glm::vec4(glm::vec3(shot.brightness), 1); });
    return {{shot.name + ".webp", ToWebp(picture, stageQuality)}};
}
