#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <future>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/view/light_picture.h"
#include "engine/stage/view/terrain_data.h"

// One band of a map's ground in that light, as RGBA rows. Empty if it is damaged or has the wrong size.
std::vector<std::uint8_t> DecodeGroundBand(const TerrainData& data, const LightPicture& light, int band);

// Decodes the ground of the map that the player is about to enter, on another thread: that is most of a map's loading.
// There is one at a time, and it takes as much memory as the ground's texture.
class GroundAhead {
public:
    using Read = std::function<std::string()>;  // an asset's bytes, on any thread; see Package::ReadLater

    // `terrain` and `light` name what Terrain will load: its data and the colour picture of its lightmap.
    static void Begin(std::string terrain, std::string light, Read readTerrain, Read readLight);
    static void Drop();
    // Returns it if it is the ground of that terrain in that light, otherwise null. Either way it is no longer held
    // here.
    static std::shared_ptr<GroundAhead> Claim(std::string_view terrain, std::string_view light);

    // Stops the decoding and returns the bands that are ready, from the top. The next call returns none.
    std::vector<std::vector<std::uint8_t>> TakeBands();

    GroundAhead() = default;
    ~GroundAhead() { m_IsStopped = true; }  // the thread ends after the band at hand
    GroundAhead(const GroundAhead&) = delete;
    GroundAhead& operator=(const GroundAhead&) = delete;

private:
    void Decode(const Read& readTerrain, const Read& readLight);

    std::string m_Terrain, m_Light;
    std::vector<std::vector<std::uint8_t>> m_Bands;  // the thread's until it has ended
    std::atomic<bool> m_IsStopped = false;
    std::future<void> m_Thread;  // the last member: it is waited for before the others are destroyed
};
