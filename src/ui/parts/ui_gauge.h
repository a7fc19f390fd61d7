#pragma once

#include "engine/base/objects/object.h"

// A bar that shows how much there is of a maximum: the mask over the laid-out picture is as wide as the filled part.
class UIGauge final : public Component {
public:
    void SetGuage(int now, int max);

    void Fields(auto& f) {
        f("maskRect", maskRect);
        f("gaugeImageRect", gaugeImageRect);
        f("guageMin", guageMin);
    }
    void Initialize();  // full
    void OnAwake() override { Initialize(); }

private:
    Ref<Object> maskRect, gaugeImageRect;
    float guageMin = 1;  // width of a value just above nothing
};
