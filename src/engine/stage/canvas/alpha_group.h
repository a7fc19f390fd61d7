#pragma once

#include "engine/base/objects/component.h"
#include "engine/stage/canvas/graphic.h"

// Fades a whole tree and controls whether it takes touches. Values are stored as written, because clips overshoot and
// code compares them; drawing clamps.
class AlphaGroup final : public Component {
public:
    static constexpr std::uint8_t marks = MarkAlphaGroup;

    float alpha = 1;           // multiplied down the tree; alpha 0 alone does not stop touches
    bool takesTouches = true;  // off: a touch falls through to what is behind
    bool blocked =
        false;  // on: a touch ends here and does nothing. A bit of its own, so that it never revives a hidden group

    void Fields(auto& f) {
        f("alpha", alpha);
        f("takesTouches", takesTouches);
    }
};
