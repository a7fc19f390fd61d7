#pragma once

#include <functional>
#include <gtest/gtest.h>

#include "engine/base/text/language.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/canvas/layout_check.h"

// What is shown now must look right in both languages and in every shape of window. Ends in Japanese at 1280 x 720.
inline void ExpectGoodLayoutInEveryWindow(const std::function<void()>& runFrame) {
    for (const Language language : {Language::EN, Language::JP})
        for (const glm::ivec2 window : {glm::ivec2(1560, 720), {2340, 1080}, {1024, 768}, {1280, 720}}) {
            SetCurrentLanguage(language);
            SetCurrentScreen(ScreenSize::OfWindow(window));
            runFrame();
            for (const auto& fault : FindLayoutFaults())
                ADD_FAILURE() << window.x << " x " << window.y << ": " << fault;
        }
}
