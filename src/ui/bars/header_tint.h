#pragma once

#include "engine/base/objects/listed.h"
#include "engine/stage/render/color.h"

// Gives the header bar its colour while this part of a scene is shown. The part that was shown last decides.
class HeaderTint final : public Listed<HeaderTint> {
public:
    Color color;

    void Fields(auto& f) { f("color", color); }
};
