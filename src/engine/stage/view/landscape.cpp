/*
 * Holds a terrain together with its ground texture in the current light. SetLight only puts a new
 * texture in place; the decoding and lighting happen when that texture runs its load, which uses
 * the bands decoded ahead first, decodes the rest on other threads and hands all over from the top
 * down.
 */
#include "engine/stage/view/landscape.h"

#include <algorithm>
#include <future>
#include <utility>

#include "engine/stage/render/texture.h"
#include "engine/stage/view/ground_ahead.h"

namespace {

// The next few bands are decoded on other threads while one is taken, unless they were decoded ahead.
bool DecodeGround(const TerrainData& data, const LightPicture& light, std::vector<std::vector<std::uint8_t>> ready,
                  const Texture::TakeRows& take) {
    const int count = static_cast<int>(data.bands.size()), readyCount = static_cast<int>(ready.size());
    constexpr int ahead = 6;  // each takes 2 MB, and with more the upload is the limit
    std::vector<std::future<std::vector<std::uint8_t>>> bands(count);
    for (int band = 0, started = readyCount; band < count; ++band) {
        // With 10 bands of which 2 are ready, band 0 starts bands 2 to 5, band 1 starts 6 and band
        // 2 starts 7: the threads stay less than six bands ahead of the one being taken.
        for (; started < std::min(count, band + ahead); ++started)
            bands[started] =
                std::async(std::launch::async, DecodeGroundBand, std::cref(data), std::cref(light), started);
        const auto rows = band < readyCount ? std::exchange(ready[band], {}) : bands[band].get();
        // Leaving early still waits for the started threads, in the destructor of `bands`, so the
        // data and the light that they use by reference outlive them.
        if (rows.empty()) return false;
        take(band * TerrainData::bandHeight, rows);
    }
    return true;
}

}  // namespace

Landscape::Landscape(TerrainData data, std::vector<SpritePtr> sprites)
    : m_Data(std::make_shared<const TerrainData>(std::move(data))), m_Sprites(std::move(sprites)) {
    // White light and no fog, so that Ground() has a texture before a lightmap is set.
    SetLight({}, {}, m_Fog);
    auto ripples = DecodePicture(m_Data->ripples);
    if (!ripples) return;
    m_Ripples = std::make_shared<Texture>(ripples->size, Texture::Kind::Color, [rgba = ripples->rgba] { return rgba; });
    m_Ripples->repeats = true;
}

void Landscape::SetLight(LightPicture ground, LightPicture upright, Color fog, std::shared_ptr<GroundAhead> ahead) {
    // The load shares ownership of the data, so it does not depend on this object. TakeBands gives
    // nothing a second time, so a repeated load decodes every band itself.
    auto load = [data = m_Data, light = std::move(ground), ahead = std::move(ahead)](const Texture::TakeRows& take) {
        return DecodeGround(*data, light, ahead ? ahead->TakeBands() : std::vector<std::vector<std::uint8_t>>(), take);
    };
    m_Ground = std::make_shared<Texture>(m_Data->layout.texels, std::move(load));
    m_Upright = std::move(upright);
    m_Fog = fog;
}

glm::vec3 Landscape::LightAt(glm::vec3 foot) const {
    foot.y = m_Data->layout.level;  // this lightmap is a plain view from above
    return m_Upright.At(m_Data->layout.ToUv(foot));
}
