#pragma once

#include <array>
#include <string>

#include "core/common/singleton_component.h"
#include "core/packages/sprite_changer.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/image.h"
#include "script/portrait.h"
#include "script/text_typing_view.h"
#include "state/constants.h"
#include "tables/BustupLabel.h"

// The one window in which people speak: its frame with a name plate and the typed text, a portrait on either side, the
// skip button, and the picture with which scripts cover the screen. Made once for the whole run and hidden between
// scripts, which drive it.
class MessageWindowManager final : public SingletonComponent<MessageWindowManager> {
public:
    void SetActive(bool flag);
    // Opens the frame if it is closed. An empty Japanese name hides the name plate.
    void SetMessage(const std::string& message_jp, const std::string& message_en, const std::string& name_text_jp,
                    const std::string& name_text_en);

    // Calls back at a tap anywhere on the screen, until the wait ends.
    void TapWaitStart(GlobalDefine::CallbackDefault callback);
    void TapWaitEnd();
    void OnTap() { m_TapCallback(); }
    void OnSkipButton();

    // Portraits: 0 is on the left, mirrored, 1 on the right.
    void SetBustup(int direct, BustupLabel bustupLabel, int faceNo, bool animation_skip);
    void SetFaceNo(int direct, int faceNo);
    void SetColor(int direct, const Color& color);
    Color GetColor(int direct) const;  // white for an empty place
    void DeleteObject(int direct);     // at once; one that is on its way out goes on
    void DeleteObject();               // both, and any that are moving out
    bool IsChange() const;

    void OnAwake() override;
    void OnDestroy() override { DeleteObject(); }

    static void Handlers(auto& h) {
        h("OnTap", &MessageWindowManager::OnTap);
        h("OnSkipButton", &MessageWindowManager::OnSkipButton);
    }
    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("eventFadeImage", eventFadeImage);
        f("textTypingView", textTypingView);
        f("bustupIn", bustupIn);
        f("bustupOut", bustupOut);
        f("windowBase", windowBase);
        f("messageHideObject", messageHideObject);
        f("nameWindow", nameWindow);
        f("nameText", nameText);
        f("screenTapWaitButton", screenTapWaitButton);
        f("screenTapWaitUI", screenTapWaitUI);
        f("skipButton", skipButton);
        f("skipButtonSprite", skipButtonSprite);
    }

    Ref<Object> hideObject;
    Ref<Image> eventFadeImage;  // clear and not touchable while no script has covered the screen
    Ref<TextTypingView> textTypingView;
    std::array<Ref<UIAnimation>, 2> bustupIn, bustupOut;  // the portraits are their children
    Ref<UIAnimation> windowBase;                          // open while its play type is START
    Ref<AlphaGroup> messageHideObject;
    Ref<Object> nameWindow;
    Ref<Label> nameText;
    Ref<Button> screenTapWaitButton;
    Ref<UITapWaitManager> screenTapWaitUI;
    Ref<Object> skipButton;
    Ref<SpriteChanger> skipButtonSprite;  // 0 Japanese, 1 English

private:
    struct Slot {
        BustupLabel label = BustupLabel::NONE;
        Portrait active, leaving;
    };

    void TakeTaps(bool flag);
    void Leave(int direct);

    std::array<Slot, 2> m_Slots;
    GlobalDefine::CallbackDefault m_TapCallback;
};
