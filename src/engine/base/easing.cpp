#include "engine/base/easing.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float pi = std::numbers::pi_v<float>;

float BounceOut(float t) {
    constexpr float divisor = 2.75f;
    const auto hop = [t](float middle, float height) {
        const float away = t - middle / divisor;
        return 7.5625f * away * away + height;
    };
    if (t < 1 / divisor) return hop(0, 0);
    if (t < 2 / divisor) return hop(1.5f, 0.75f);
    if (t < 2.5f / divisor) return hop(2.25f, 0.9375f);
    return hop(2.625f, 0.984375f);
}

// Every curve's way in; the other directions are its mirror images. Back and Elastic swing wider within an in-out.
float EaseIn(EasingCurve curve, float t, bool withinInOut) {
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
            const float overshoot = withinInOut ? 1.70158f * 1.525f : 1.70158f;
            return t * t * ((overshoot + 1) * t - overshoot);
        }
        case EasingCurve::Elastic: {
            const float period = withinInOut ? 0.45f : 0.3f;
            return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
        }
        case EasingCurve::Bounce:
            return 1 - BounceOut(1 - t);
    }
    return t;
}

}  // namespace

float Ease(EasingCurve curve, EasingDirection direction, float time) {
    if (time <= 0 || time >= 1) return time <= 0 ? 0 : 1;  // exact at both ends
    switch (direction) {
        case EasingDirection::In:
            return EaseIn(curve, time, false);
        case EasingDirection::Out:
            return 1 - EaseIn(curve, 1 - time, false);
        case EasingDirection::InOut:
            break;
    }
    return time < 0.5f ? EaseIn(curve, 2 * time, true) / 2 : 1 - EaseIn(curve, 2 - 2 * time, true) / 2;
}
