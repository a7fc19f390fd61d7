#include "engine/stage/view/landscape.h"

#include <algorithm>
#include <future>

#include "engine/stage/render/texture.h"

namespace {

// Empty for a band that is damaged or has the wrong size.
std::vector<std::uint8_t> DecodeBand(const TerrainData& data, const LightPicture& light, int band) {
    const glm::ivec2 size = data.layout.texels;
    const int top = band * TerrainData::bandHeight, rows = std::min(TerrainData::bandHeight, size.y - top);
    if (PictureSize(data.bands[band]) != glm::ivec2(size.x, rows)) return {};
    auto pixels = DecodePicture(data.bands[band]);
    if (!pixels) return {};
    const std::size_t rowBytes = static_cast<std::size_t>(size.x) * 4;
    for (int y = 0; y < rows; ++y)
        light.Illuminate(std::span(pixels->rgba).subspan(y * rowBytes, rowBytes),
                         (static_cast<float>(top + y) + 0.5f) / static_cast<float>(size.y));
    return std::move(pixels->rgba);
}

// The next few bands are decoded on other threads while one is taken.
bool DecodeGround(const TerrainData& data, const LightPicture& light, const Texture::TakeRows& take) {
    const int count = static_cast<int>(data.bands.size());
    constexpr int ahead = 6;  // each takes 2 MB, and with more the upload is the limit
    std::vector<std::future<std::vector<std::uint8_t>>> bands;
    for (int band = 0, started = 0; band < count; ++band) {
        for (; started < std::min(count, band + ahead); ++started)
            bands.push_back(std::async(std::launch::async, DecodeBand, std::cref(data), std::cref(light), started));
        const auto rows = bands[band].get();
        if (rows.empty()) return false;
        take(band * TerrainData::bandHeight, rows);
    }
    return true;
}

}  // namespace

Landscape::Landscape(TerrainData data, std::vector<SpritePtr> sprites)
    : m_Data(std::make_shared<const TerrainData>(std::move(data))), m_Sprites(std::move(sprites)) {
    SetLight({}, {}, m_Fog);
    auto ripples = DecodePicture(m_Data->ripples);
    if (!ripples) return;
    m_Ripples = std::make_shared<Texture>(ripples->size, Texture::Kind::Color, [rgba = ripples->rgba] { return rgba; });
    m_Ripples->repeats = true;
}

void Landscape::SetLight(LightPicture ground, LightPicture upright, Color fog) {
    auto load = [data = m_Data, light = std::move(ground)](const Texture::TakeRows& take) {
        return DecodeGround(*data, light, take);
    };
    m_Ground = std::make_shared<Texture>(m_Data->layout.texels, std::move(load));
    m_Upright = std::move(upright);
    m_Fog = fog;
}

glm::vec3 Landscape::LightAt(glm::vec3 foot) const {
    foot.y = m_Data->layout.level;  // this lightmap is a plain view from above
    return m_Upright.At(m_Data->layout.ToUv(foot));
}
