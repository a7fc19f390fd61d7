#pragma once

#include <string>

#include "engine/stage/text/label.h"
#include "ui/animation/ui_animation.h"

// Types a message character by character and shows the tap marker once all of it is visible.
class TextTypingView final : public Component {
public:
    bool IsLastIndex() const;  // nothing is left to type; true without a message
    const std::string& settingMessage() const;
    void ViewNumReset();  // empties the view; typing restarts

    void OnAwake() override { ViewNumReset(); }
    void OnEnable() override;
    void Update() override;

    void Fields(auto& f) {
        f("textObject", textObject);
        f("tapObject", tapObject);
        f("one_time", one_time);
    }

    std::string settingMessage_jp, settingMessage_en;  // the whole message
    float one_time = 0.1f;                             // seconds per character
    bool view_enable = true;                           // off: stays empty
    bool TypingSkip = false;                           // the rest of this message comes at once
    Ref<Label> textObject;
    Ref<UITapWaitManager> tapObject;

private:
    int m_ViewStringNum = 0;        // shown, in UTF-16 code units
    float m_StringUpdateDelay = 0;  // seconds until the next one
};
