#pragma once

#include "core/game/global_define.h"
#include "core/packages/sprite_changer.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "ui/animation/ui_animation.h"

// Reports a tap through one of two callbacks; the one with an id lets a handler serve a whole row of buttons. The
// object itself is the hit area and does not move; its clips move a child panel. Parts that a template leaves out are
// skipped.
class UIButtonBase : public Component {
public:
    using CallbackDefault = GlobalDefine::CallbackDefault;
    using CallbackSelectID = GlobalDefine::CallbackSelectID;

    void SetCallback(CallbackDefault callback);  // each form replaces the other
    void SetCallback(CallbackSelectID callback, int id);
    void OnSelect();

    virtual void SetActive(bool flag);  // shown and tappable, or neither
    void SetObjectActive(bool flag);

    // A clip shows the button first.
    void StartAnimation(eUIAnimationPlayType play_type, bool play = true, bool restart = false,
                        UIAnimation::OnAnimationEnd callback = {});
    void SkipAnimation(eUIAnimationPlayType play_type);
    bool isAnimation() const { return uiAnimation && uiAnimation->isAnimation(); }
    eUIAnimationPlayType GetAnimationPlayType() const;

    void SetInterractable(bool flag);
    void SetSelectEffect(bool flag);
    void SetSpriteNo(int no);

    void SetText(SystemStringLabel label);
    void SetText(const qLanguageText& languageText);
    void SetText(std::string jp, std::string en);
    void SetText(int num);
    void SetText(std::string jp, std::string en, const Color& color);
    void SetText(const auto& text, const Color& color) {
        SetText(text);
        SetTextColor(color);
    }
    void SetDebugText(const std::string& text) { SetText(text, text); }
    void SetTextColor(const Color& color);

    void SetButtonNum(int num);  // any number, 0 too
    void SetBadgeNum(int num);   // hides the badge below 1
    void SetBadgeNum(SystemStringLabel text);
    void SetBadgeColor(const Color& color);

    void OnAwake() override;

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("uiAnimation", uiAnimation, Optional);
        f("uiEffect", uiEffect, Optional);
        f("buttonText", buttonText, Optional);
        f("spriteChangers", spriteChangers, Optional);
        f("badgeCanvas", badgeCanvas, Optional);
        f("badgeText", badgeText, Optional);
    }

protected:
    Ref<AlphaGroup> hideObject;
    Ref<UIAnimation> uiAnimation;
    Ref<Image> uiEffect;  // covers the button while it is highlighted
    Ref<Label> buttonText;
    std::vector<Ref<SpriteChanger>> spriteChangers;
    Ref<AlphaGroup> badgeCanvas;
    Ref<Label> badgeText;

private:
    bool m_Initialized = false;  // SetActive has been called
    CallbackDefault m_Callback;
    CallbackSelectID m_CallbackSelectID;
    int m_CallbackID = 0;
};

class UIButton : public UIButtonBase {
public:
    using UIButtonBase::SetInterractable;
    void SetInterractable(bool flag, const Color& default_color);  // a disabled one's text turns grey
};

// A button with a check mark: the filter of a list.
class UIFilterButton final : public UIButton {
public:
    void SetCheckImage(bool flag);

    void Fields(auto& f) {
        UIButton::Fields(f);
        f("checkImage", checkImage, Optional);
    }

private:
    Ref<Image> checkImage;
};
using UIFilterButtonBase = UIFilterButton;

// A button of the menu's system page: plain, for the social-network page, or for a post to it.
class UISystemButton final : public UIButtonBase {
public:
    void SetActive(bool flag) override { GetObject().SetActive(flag); }
    void SetFaceBookText(SystemStringLabel label) { Show(facebookGroup, facebookText, label); }
    void SetTweetText(SystemStringLabel label) { Show(tweetGroup, tweetText, label); }
    void SetText(SystemStringLabel label) { Show(normalGroup, normalText, label); }
    void SetInterractable(bool flag, const Color& default_color);

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("facebookGroup", facebookGroup);
        f("facebookText", facebookText);
        f("tweetGroup", tweetGroup);
        f("tweetText", tweetText);
        f("normalGroup", normalGroup);
        f("normalText", normalText);
    }

private:
    static void Show(Object* group, Label* text, SystemStringLabel label);

    Ref<Object> facebookGroup, tweetGroup, normalGroup;
    Ref<Label> facebookText, tweetText, normalText;
};
