#pragma once

#include <glm/fwd.hpp>

// The values that an option may have, for each number of a vector. It is the third argument where a record lists its
// fields: f("density", density, Range{0.1f, 8}).
struct Range {
    float least, most;

    bool Holds(float value) const { return value >= least && value <= most; }  // never what is no number
    template <int Length>
    bool Holds(const glm::vec<Length, float>& values) const {
        for (int i = 0; i < Length; ++i)
            if (!Holds(values[i])) return false;
        return true;
    }
};
