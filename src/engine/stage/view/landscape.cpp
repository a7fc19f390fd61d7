#include "engine/stage/view/landscape.h"

#include <algorithm>
#include <future>

#include "engine/stage/render/texture.h"

namespace {

// Returns false for a band that is damaged or has the wrong size.
bool DecodeBand(const TerrainData& data, const LightPicture& light, int band, std::uint8_t* picture) {
    const glm::ivec2 size = data.layout.texels;
    const int top = band * TerrainData::bandHeight, rows = std::min(TerrainData::bandHeight, size.y - top);
    if (PictureSize(data.bands[band]) != glm::ivec2(size.x, rows)) return false;
    auto pixels = DecodePicture(data.bands[band]);
    if (!pixels) return false;
    const std::size_t rowBytes = static_cast<std::size_t>(size.x) * 4;
    for (int y = 0; y < rows; ++y) {
        const auto row = std::span(pixels->rgba).subspan(y * rowBytes, rowBytes);
        light.Illuminate(row, (static_cast<float>(top + y) + 0.5f) / static_cast<float>(size.y));
        std::ranges::copy(row, picture + (top + y) * rowBytes);
    }
    return true;
}

std::vector<std::uint8_t> DecodeGround(const TerrainData& data, const LightPicture& light) {
    std::vector<std::uint8_t> picture(static_cast<std::size_t>(data.layout.texels.x) * data.layout.texels.y * 4);
    std::vector<std::future<bool>> bands;
    for (int band = 0; band < static_cast<int>(data.bands.size()); ++band)
        bands.push_back(
            std::async(std::launch::async, [&, band] { return DecodeBand(data, light, band, picture.data()); }));
    const bool isDamaged = std::ranges::count_if(bands, [](auto& band) { return !band.get(); }) > 0;
    if (isDamaged) picture.clear();  // the texture logs it
    return picture;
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
    m_Ground =
        std::make_shared<Texture>(m_Data->layout.texels, Texture::Kind::Color,
                                  [data = m_Data, light = std::move(ground)] { return DecodeGround(*data, light); });
    m_Upright = std::move(upright);
    m_Fog = fog;
}

glm::vec3 Landscape::LightAt(glm::vec3 foot) const {
    foot.y = m_Data->layout.level;  // this lightmap is a plain view from above
    return m_Upright.At(m_Data->layout.ToUv(foot));
}
