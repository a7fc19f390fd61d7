/*
 * Loads a terrain's data and sprites when it awakes and relights its landscape when its lightmap
 * changes. There is no notice of such a change: LitLandscape compares the lightmap now in the slot
 * with the one last used, and passes on the offset of the water.
 */
#include "engine/stage/view/terrain.h"

#include <algorithm>

#include "engine/base/storage/asset_source.h"
#include "engine/base/text/log.h"
#include "engine/stage/render/texture.h"
#include "engine/stage/view/ground_ahead.h"
#include "engine/stage/view/landscape.h"

namespace {

LightPicture ReadLight(const SpritePtr& picture) {
    if (!picture || !picture->page) return {};
    return LightPicture({picture->page->Size(), picture->page->ReadBytes()});
}

}  // namespace

Terrain::Terrain() = default;
Terrain::~Terrain() = default;

void Terrain::OnAwake() {
    auto data = TerrainData::Read(ReadAsset(m_DataPath).value_or(""));
    if (!data) return Log::Error("The terrain {} is missing or damaged", m_DataPath);
    std::vector<SpritePtr> sprites(data->sprites.size());
    // Each sprite keeps its index from the data, by which SpriteAt finds it.
    for (std::size_t i = 0; i < sprites.size(); ++i) FromText(data->sprites[i], sprites[i]);
    m_Landscape = std::make_unique<Landscape>(std::move(*data), std::move(sprites));
}

Landscape* Terrain::LitLandscape() {
    if (!m_Landscape) return nullptr;
    const auto& lightmaps = SceneLighting::Current().maps;
    const bool isLit = lightmapIndex >= 0 && lightmapIndex < static_cast<int>(lightmaps.size());
    const Lightmap lightmap = isLit ? lightmaps[lightmapIndex] : Lightmap();
    // Only the colour picture is compared. Before the first lightmap both are null, which fits the
    // white light that a new Landscape starts with.
    if (lightmap.color != m_LitBy) Relight(lightmap);
    m_Landscape->rippleOffset = textureOffset;
    return m_Landscape.get();
}

void Terrain::Relight(const Lightmap& lightmap) {
    m_LitBy = lightmap.color;
    const auto fog = m_LitBy ? std::ranges::find(m_Fogs, m_LitBy->name, &Fog::lightmap) : m_Fogs.end();
    // Claim also lets go of ground that was decoded for another terrain or light; the ground is
    // then decoded from its first band.
    m_Landscape->SetLight(ReadLight(lightmap.color), ReadLight(lightmap.direction),
                          fog == m_Fogs.end() ? Color{0, 0, 0, 0} : fog->color,
                          GroundAhead::Claim(m_DataPath, m_LitBy ? m_LitBy->name : ""));
}
