#pragma once

#include <string>

#include "engine/stage/text/label.h"
#include "ui/animation/ui_animation.h"

std::string PlayTimeText(float seconds);  // "07:05": hours and minutes

class UIMenuPlayTime final : public Component {
public:
    void Initialize();  // hidden until its clip plays
    void UpdateTime();  // writes the text only when the minute has changed

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("playTimeLabel", playTimeLabel);
        f("playTimeText", playTimeText);
    }

    Ref<UIAnimation> uiAnimation;

private:
    Ref<Label> playTimeLabel, playTimeText;
    int m_Minutes = -1;  // last written
};

// The name of the town or map scene under the menu.
class UIMenuPositionName final : public Component {
public:
    void Initialize();  // hidden until its clip plays

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("posNameText", posNameText);
    }

    Ref<UIAnimation> uiAnimation;

private:
    Ref<Label> posNameText;
};
