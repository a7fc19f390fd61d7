#include "engine/stage/easing.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float pi = std::numbers::pi_v<float>;

float BounceOut(float t) {
    constexpr float width = 2.75f, height = 7.5625f;
    const auto arc = [&](float from, float low) { return height * (t - from) * (t - from) + low; };
    if (t < 1 / width) return arc(0, 0);
    if (t < 2 / width) return arc(1.5f / width, 0.75f);
    if (t < 2.5f / width) return arc(2.25f / width, 0.9375f);
    return arc(2.625f / width, 0.984375f);
}

// Elastic swings once in `period`, a share of the whole time.
float ElasticIn(float t, float period) {
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
}

float EaseIn(EasingCurve curve, float t, bool halved) {
    switch (curve) {
        case EasingCurve::Linear:
            return t;
        case EasingCurve::Sine:
            return 1 - std::cos(t * pi / 2);
        case EasingCurve::Quad:
            return t * t;
        case EasingCurve::Cubic:
            return t * t * t;
        case EasingCurve::Quint:
            return t * t * t * t * t;
        case EasingCurve::Expo:
            return std::exp2(10 * (t - 1));
        case EasingCurve::Circ:
            return 1 - std::sqrt(1 - t * t);
        case EasingCurve::Back: {
            const float overshoot = halved ? 1.70158f * 1.525f : 1.70158f;
            return t * t * ((overshoot + 1) * t - overshoot);
        }
        case EasingCurve::Elastic:
            return ElasticIn(t, halved ? 0.45f : 0.3f);
        case EasingCurve::Bounce:
            return 1 - BounceOut(1 - t);
    }
    return t;
}

}  // namespace

// Every curve's other forms follow from its way in: out is the same backwards, in-out one half of each.
float Ease(EasingCurve curve, EasingDirection direction, float time) {
    if (time <= 0) return 0;
    if (time >= 1) return 1;
    if (direction == EasingDirection::In) return EaseIn(curve, time, false);
    if (direction == EasingDirection::Out) return 1 - EaseIn(curve, 1 - time, false);
    return time < 0.5f ? EaseIn(curve, time * 2, true) / 2 : 1 - EaseIn(curve, 2 - time * 2, true) / 2;
}
