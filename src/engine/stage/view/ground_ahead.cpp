/*
 * Decodes and lights a map's ground, band by band, on a thread of its own before the map needs it.
 * Begin starts this, Claim hands it to the one who loads that terrain in that light, and TakeBands
 * ends the thread and gives what is ready. The one decoding at a time is held in g_Ahead without a
 * lock, so Begin, Drop and Claim belong on one thread.
 */
#include "engine/stage/view/ground_ahead.h"

#include <algorithm>
#include <utility>

namespace {

std::shared_ptr<GroundAhead> g_Ahead;

}  // namespace

std::vector<std::uint8_t> DecodeGroundBand(const TerrainData& data, const LightPicture& light, int band) {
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

void GroundAhead::Begin(std::string terrain, std::string light, Read readTerrain, Read readLight) {
    if (g_Ahead && g_Ahead->m_Terrain == terrain && g_Ahead->m_Light == light) return;
    Drop();
    g_Ahead = std::make_shared<GroundAhead>();
    g_Ahead->m_Terrain = std::move(terrain);
    g_Ahead->m_Light = std::move(light);
    // The thread gets a plain pointer, which stays valid because the destructor of the future
    // waits for it. A shared pointer would let the thread itself keep the object alive after Drop.
    g_Ahead->m_Thread =
        std::async(std::launch::async, [ahead = g_Ahead.get(), readTerrain = std::move(readTerrain),
                                        readLight = std::move(readLight)] { ahead->Decode(readTerrain, readLight); });
}

void GroundAhead::Drop() { g_Ahead = nullptr; }

std::shared_ptr<GroundAhead> GroundAhead::Claim(std::string_view terrain, std::string_view light) {
    const auto ahead = std::exchange(g_Ahead, nullptr);
    return ahead && ahead->m_Terrain == terrain && ahead->m_Light == light ? ahead : nullptr;
}

void GroundAhead::Decode(const Read& readTerrain, const Read& readLight) {
    const auto data = TerrainData::Read(readTerrain());
    auto light = DecodePicture(readLight());
    if (!data || !light) return;  // loading the map will report it
    const LightPicture picture(std::move(*light));
    for (int band = 0; band < static_cast<int>(data->bands.size()); ++band) {
        // A damaged band goes in empty, so that a band's index here stays its place in the ground.
        m_Bands.push_back(DecodeGroundBand(*data, picture, band));
        if (m_IsStopped) return;
    }
}

std::vector<std::vector<std::uint8_t>> GroundAhead::TakeBands() {
    m_IsStopped = true;
    // m_Bands may be touched only after this wait. It also leaves the future invalid, so a second
    // call does not wait again.
    if (m_Thread.valid()) m_Thread.get();
    return std::exchange(m_Bands, {});
}
