#pragma once

#include <array>

#include "tables/SkillLabel.h"
#include "ui/buttons/ui_button.h"

struct CharacterInfo;

// One slot for a passive skill.
class UISkillSlot final : public Component {
public:
    // `lock_type` 0 is open; 1 to 4 say at which level the slot opens. Without `main_callback` the slot is only for
    // reading and has no release button.
    void Initialize(int lock_type, SkillLabel skill_label, bool selected, UIButtonBase::CallbackSelectID main_callback,
                    UIButtonBase::CallbackSelectID release_callback, int callback_id);
    void OnSelect() { m_Callback(m_CallbackID); }
    void SetAtive(bool flag);  // shown and tappable, or neither

    static void Handlers(auto& h) { h("OnSelect", &UISkillSlot::OnSelect); }
    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("hideObject", hideObject);
        f("mainButton", mainButton);
        f("releaseButton", releaseButton);
        f("windowImage", windowImage);
        f("iconImage", iconImage);
        f("disableImage", disableImage);
        f("selectImage", selectImage);
        f("nameText", nameText);
    }

    Ref<UIAnimation> uiAnimation;

private:
    void ShowContent(int lock_type, SkillLabel skill);

    Ref<AlphaGroup> hideObject;
    Ref<Button> mainButton;
    Ref<UIButton> releaseButton;
    Ref<Image> windowImage, iconImage, disableImage, selectImage;
    Ref<Label> nameText;

    UIButtonBase::CallbackSelectID m_Callback;
    int m_CallbackID = 0;
};

// A member's six passive-skill slots. The last four open as the member's level rises.
class UIInfoSkillSlotGroup final : public Component {
public:
    void Initialize(bool button_enable);  // the slots stay hidden until their START clips play
    // Both callbacks report the slot's number and may be empty. `slect_id` is -1 when no slot is selected.
    void UpdateParam(const CharacterInfo& pChara, int slect_id, UIButtonBase::CallbackSelectID callback,
                     UIButtonBase::CallbackSelectID release_callback);

    void StartAnimation(int id, eUIAnimationPlayType animation_type);
    void StartAnimation(eUIAnimationPlayType animation_type);  // on all slots
    bool isAnimation() const;

    void Fields(auto& f) {
        f("slots", slots);
        f("panelGroup", panelGroup);
    }

private:
    std::array<Ref<UISkillSlot>, 6> slots;
    Ref<AlphaGroup> panelGroup;
};
