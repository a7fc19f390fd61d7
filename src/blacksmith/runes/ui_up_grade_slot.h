#pragma once

#include "state/inventory.h"
#include "ui/buttons/ui_button.h"
#include "ui/lists/ui_list_window.h"

// A place for a piece or a rune on the screens that set and move runes.
class UIUpGradeSlot final : public Component {
public:
    // Both callbacks report `id`.
    void SetCallbacks(int id, GlobalDefine::CallbackSelectID select, GlobalDefine::CallbackSelectID cancel);

    void Initialize(SystemStringLabel caption, const EquipInfo& piece, int select_id, bool selectable);
    // rune1 is on the piece already and cannot be taken off; rune2 is the player's choice.
    void Initialize(SystemStringLabel caption, RuneLabel rune1, RuneLabel rune2, int select_id);
    void SetNg();  // marks the rune as not fitting

    void OnSelect() { m_Callback(m_CallbackID); }

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("labelText", labelText);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("ngIconImage", ngIconImage);
        f("button", button);
        f("mainButton", mainButton);
        f("listWindow", listWindow);
    }
    static void Handlers(auto& h) { h("OnSelect", &UIUpGradeSlot::OnSelect); }

    Ref<UIAnimation> uiAnimation;

private:
    void ShowFrame(SystemStringLabel caption, bool canCancel);

    Ref<Label> labelText, nameText;
    Ref<Image> iconImage, ngIconImage;
    Ref<UIButton> button;  // cancels
    Ref<Button> mainButton;
    UIListWindow listWindow;

    GlobalDefine::CallbackSelectID m_Callback;
    int m_CallbackID = -1;
};

// How many stacks carry runes, and how many may.
class UISmallWindowUpGrade final : public Component {
public:
    void Initialize(int now, int max);

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("textLabel", textLabel);
        f("nowNum", nowNum);
        f("maxNum", maxNum);
    }

    Ref<UIAnimation> uiAnimation;

private:
    Ref<Label> textLabel, nowNum, maxNum;
};
