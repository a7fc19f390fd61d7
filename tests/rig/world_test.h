#pragma once

#include <gtest/gtest.h>

#include "engine/base/objects/world.h"
#include "rig/found.h"
#include "rig/log_watch.h"

// A test with a world of its own, stepped by hand at the game's 30 frames a second; real time advances only with the
// frames.
class WorldTest : public testing::Test {
protected:
    static constexpr double frame = 1.0 / 30;

    WorldTest() {
        world.clock.SetSource([this] { return now; });
    }

    void Frames(int count, double seconds = frame) {
        for (int i = 0; i < count; ++i) {
            now += seconds;
            world.Frame(seconds);
        }
    }

    // The first active object of that name.
    Found Find(std::string_view name) const { return {world.FindObject(name), name}; }

    double now = 0;
    World world;
};
