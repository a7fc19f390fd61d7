#include "ui/parts/ui_gauge.h"

#include <algorithm>
#include <cmath>

void UIGauge::Initialize() {
    for (Object* part : {maskRect.Get(), gaugeImageRect.Get()}) part->SetSize({GetObject().Size().x, part->Size().y});
}

void UIGauge::SetGuage(int now, int max) {
    const float full = GetObject().Size().x;
    float width = std::trunc(full);
    if (now < max) {
        width = static_cast<float>(now) / static_cast<float>(max) * full;
        if (now > 0) width = std::max(width, guageMin);
    }
    gaugeImageRect->SetSize({full, gaugeImageRect->Size().y});
    maskRect->SetSize({std::max(width, 1.0f), maskRect->Size().y});
}
