#pragma once

#include <ranges>

#include "engine/base/objects/routine.h"
#include "ui/animation/ui_animation.h"

// Plays the show and hide clips of several widgets at once:
//
//     Clips::Show(nextButton, cards);
//     co_await Clips::Still(nextButton, cards);
//
// An argument is a reference to a widget with clips or with a public `uiAnimation`, a UIAnimationController, or an
// array of these. Empty references are skipped.
namespace Clips {

template <class Widget>
void ForEach(const Widget& widget, const auto& visit) {
    if constexpr (std::ranges::range<Widget>) {
        for (const auto& each : widget) ForEach(each, visit);
    } else if constexpr (requires { widget.isAnimation(); }) {
        visit(widget);
    } else if constexpr (requires { widget->isAnimation(); }) {
        if (widget) visit(*widget);
    } else {
        if (widget) ForEach(widget->uiAnimation, visit);
    }
}

// Puts the widgets into the first pose of their show clip, which hides them.
void Prepare(const auto&... widgets) {
    (ForEach(widgets, [](auto& each) { each.StartAnimation(eUIAnimationPlayType::START, false, true); }), ...);
}

void Show(const auto&... widgets) {
    (ForEach(widgets, [](auto& each) { each.StartAnimation(eUIAnimationPlayType::START); }), ...);
}

void Hide(const auto&... widgets) {
    (ForEach(widgets, [](auto& each) { each.StartAnimation(eUIAnimationPlayType::END); }), ...);
}

bool IsPlaying(const auto&... widgets) {
    bool playing = false;
    (ForEach(widgets, [&](auto& each) { playing = playing || each.isAnimation(); }), ...);
    return playing;
}

WaitUntil Still(const auto&... widgets) {
    return {[widgets...] { return !IsPlaying(widgets...); }};
}

// Waits `frames` after each widget, the last one included.
template <std::ranges::range Widgets>
Routine ShowInTurn(Widgets widgets, int frames = 1) {
    for (const auto& widget : widgets) {
        Show(widget);
        co_await WaitFrames{frames};
    }
}

}  // namespace Clips
