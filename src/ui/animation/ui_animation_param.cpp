#include "ui/animation/ui_animation_param.h"

#include <array>

namespace {

enum : unsigned {
    FixedTime = 1,    // timeParam does not count
    ScaledStart = 2,  // scleParam counts for the first scale
    ScaledEnd = 4,    // for the last one
    Swing = 8,        // loops forwards and backwards
    ToIdle = 16
};

struct Clip {
    float time;
    EasingCurve curve;
    EasingDirection direction;
    glm::vec2 moveStart{0}, moveEnd{0};
    glm::vec2 scleStart{1}, scleEnd{1};
    float alphaStart = 1, alphaEnd = 1;
    unsigned flags = 0;
};

constexpr glm::vec2 rest{0}, full{1};

const Clip& ClipOf(eUIAnimationTmp type) {
    using enum EasingCurve;
    using enum EasingDirection;
    static constexpr std::array<Clip, 32> clips{{
        {0.2f, Back, Out},
        {0.2f, Sine, InOut, {-16, 0}, rest, full, full, 0, 1},
        {0.2f, Sine, InOut, rest, {-16, 0}, full, full, 1, 0},
        {0.2f, Sine, InOut, {16, 0}, rest, full, full, 0, 1},
        {0.2f, Sine, InOut, rest, {16, 0}, full, full, 1, 0},
        {0.2f, Sine, InOut, {0, 16}, rest, full, full, 0, 1},
        {0.2f, Sine, InOut, rest, {0, 16}, full, full, 1, 0},
        {0.2f, Sine, InOut, {0, -16}, rest, full, full, 0, 1},
        {0.2f, Sine, InOut, rest, {0, -16}, full, full, 1, 0},
        {0.2f, Back, Out, rest, rest, glm::vec2(0.8f), full, 0, 1, ScaledStart},
        {0.2f, Sine, In, rest, rest, full, glm::vec2(0.7f), 1, 0, ScaledEnd},
        {0.2f, Sine, In, rest, rest, full, glm::vec2(1.05f), 1, 0, ScaledEnd},
        {0.2f, Sine, Out, rest, rest, full, full, 0, 1},
        {0.2f, Sine, In, rest, rest, full, full, 1, 0},
        {0.2f, Sine, Out, rest, {0, -16}, full, full, 1, 1, FixedTime},
        {0.2f, Sine, In, {0, -16}, rest, full, full, 1, 1, FixedTime},
        {1.0f, Quad, InOut, rest, {-8, 0}, full, full, 1, 1, FixedTime | Swing},
        {1.0f, Quad, InOut, rest, {8, 0}, full, full, 1, 1, FixedTime | Swing},
        {0.8f, Quad, InOut, rest, rest, glm::vec2(1.2f), full, 1, 0.5f, ScaledStart | Swing},
        {0.2f, Back, Out, rest, rest, glm::vec2(0), full, 0, 1},
        {1.0f, Bounce, Out, {0, 500}, rest, full, full, 1, 1, FixedTime},
        {0.5f, Back, In, rest, {0, 500}, full, full, 1, 1, FixedTime},
        {0.1f, Sine, InOut, rest, rest, glm::vec2(0), full, 0, 1, ToIdle},
        {0.1f, Sine, InOut, rest, rest, full, glm::vec2(0), 1, 0},
        {1.3f, Quad, InOut, rest, {0, 10}, full, full, 1, 1, Swing},
        {0.2f, Sine, InOut, rest, rest, glm::vec2(0.5f), full, 1, 1, ToIdle},
        {0.2f, Sine, InOut, rest, rest, full, glm::vec2(0.5f), 1, 1},
        {0.4f, Quad, InOut, rest, {0, 16}, full, full, 1, 1, Swing},
        {0.5f, Sine, InOut, rest, rest, {1, 0}, full},
        {0.5f, Sine, InOut, rest, rest, full, {1, 0}},
        {0.1f, Quad, In, {372, 0}, rest, full, full, 0, 1},
        {0.8f, Sine, InOut, rest, rest, glm::vec2(0.9f), full, 0.5f, 1, Swing},
    }};
    return clips[static_cast<std::size_t>(type)];
}

}  // namespace

UIAnimationSetupParam SetupOf(const UIAnimationFuncParam& choice) {
    const Clip& clip = ClipOf(choice.tempType);
    UIAnimationSetupParam setup;
    setup.loop = setup.reverse = clip.flags & Swing;
    setup.toIdle = clip.flags & ToIdle;
    setup.funcTime = clip.time * (clip.flags & FixedTime ? 1 : choice.timeParam);
    setup.moveStart = clip.moveStart * choice.moveParam;
    setup.moveEnd = clip.moveEnd * choice.moveParam;
    setup.scleStart = clip.scleStart * (clip.flags & ScaledStart ? choice.scleParam : 1);
    setup.scleEnd = clip.scleEnd * (clip.flags & ScaledEnd ? choice.scleParam : 1);
    setup.alphaStart = clip.alphaStart;
    setup.alphaEnd = clip.alphaEnd;
    setup.easingCurve = clip.curve;
    setup.easingDirection = clip.direction;
    return setup;
}
