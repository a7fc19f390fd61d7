#pragma once

#include "engine/base/text/fields.h"
#include "engine/stage/canvas/graphic.h"

enum class RowDirection { Right, Down };
ENUM_NAMES(RowDirection, "right", "down")

// Puts the active children of its object one after another, each at its own size, in the order of the tree.
class Row final : public Component {
public:
    RowDirection direction = RowDirection::Right;
    float gap = 0;
    float margin = 0;   // before the first and behind the last
    float align = 0;    // where spare room goes: 0 behind them, 0.5 on both sides, 1 before them
    bool fits = false;  // the object becomes as long as they need

    void LateUpdate() override { Arrange(); }
    void Arrange();  // at once, for a caller who reads places right after a change

    void Fields(auto& f) {
        f("direction", direction);
        f("gap", gap);
        f("margin", margin);
        f("align", align);
        f("fits", fits);
    }
};
