#include "core/scenes/fade.h"

#include <algorithm>

#include "engine/base/objects/world.h"

void FadeImageCustom::SetRange(int type, float range, Color fade_color) {
    cutoutRange = range;
    UpdateMaskCutout(type, range, fade_color);
}

void FadeImageCustom::UpdateMaskCutout(int type, float range, Color fade_color) {
    if (!fedeImage) return;
    const float cover = type == Darken ? range : 1 - range;
    fedeImage->color = fade_color;
    fedeImage->color.a *= cover;
    fedeImage->SetEnabled(cover > 0);
}

void Fade::FadeIn(Ref<FadeImageCustom> fade_image, float time, Color fade_color, Callback<> action) {
    m_Running.Stop();
    m_Running = StartRoutine(FadeRoutine(FadeImageCustom::Darken, fade_image, time, fade_color, std::move(action)));
}

void Fade::FadeOut(Ref<FadeImageCustom> fade_image, float time, Color fade_color, Callback<> action) {
    m_Running.Stop();
    m_Running = StartRoutine(FadeRoutine(FadeImageCustom::Brighten, fade_image, time, fade_color, std::move(action)));
}

Routine Fade::FadeRoutine(int type, Ref<FadeImageCustom> fade_image, float time, Color fade_color, Callback<> action) {
    const float goal = type == FadeImageCustom::Darken ? 1.f : 0.f;
    const auto show = [&](float way) {
        if (fade_image) fade_image->SetRange(type, way, fade_color);
    };
    while (m_Range != goal && time > 0) {
        const float step = World::Current().clock.Delta() / time;
        m_Range = std::clamp(m_Range + (goal > 0 ? step : -step), 0.f, 1.f);
        show(std::abs(1 - goal - m_Range));
        co_await NextFrame();
    }
    m_Range = goal;
    show(1);
    co_await NextFrame();
    action();
}
