#pragma once

#include "blacksmith/rules/closing_words.h"
#include "engine/stage/text/label.h"
#include "script/portrait.h"
#include "ui/animation/ui_animation.h"

// The master beside the day's report, with his line about it.
class UIClosingWord final : public Component {
public:
    void Show(const ClosingWords::Line& line);
    void Hide();  // nothing if it is not shown

    void Start() override { GetObject().SetActive(false); }
    void OnDestroy() override { m_Portrait.Release(); }

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("bustupParent", bustupParent);
        f("nameText", nameText);
        f("wordText", wordText);
    }

private:
    Ref<UIAnimation> uiAnimation;
    Ref<Object> bustupParent;
    Ref<Label> nameText, wordText;

    Portrait m_Portrait;
};
