#pragma once

#include <string_view>

#include "engine/stage/canvas/button.h"
#include "state/inventory.h"
#include "ui/buttons/ui_button.h"
#include "ui/lists/selectable_row.h"

// One of a member's six equipment slots.
class UIEquipSlot final : public Component {
public:
    // With `two_flag`, it is the left hand, which repeats the two-handed weapon of the right one.
    void Initialize(const EquipInfo& piece, std::string_view category_icon_name, bool selected,
                    UIButtonBase::CallbackSelectID main_callback, UIButtonBase::CallbackSelectID release_callback,
                    int callback_id, bool two_flag);
    void OnSelect() { m_Callback(m_CallbackID); }

    void OnAwake() override { mainButton->onTap.Add({this, &UIEquipSlot::OnSelect}); }
    void Fields(auto& f) {
        f("mainButton", mainButton);
        f("releaseButton", releaseButton);
        f("iconCategory", iconCategory);
        f("iconImage", iconImage);
        f("nameText", nameText);
        f("selectImage", selectImage);
    }

private:
    Ref<Button> mainButton;
    Ref<UIButton> releaseButton;
    Ref<Image> iconCategory, iconImage, selectImage;
    Ref<Label> nameText;
    UIButtonBase::CallbackSelectID m_Callback;
    int m_CallbackID = 0;
};

// A stack that could be worn, with the numbers of its spare and its worn pieces.
class UIScrollEquipListChild_Mini final : public SelectableRow {
public:
    void UpdateParam(const EquipInfo& stack, int id, int select_id, bool color_enable,
                     GlobalDefine::CallbackSelectIDBool callback);

    void Fields(auto& f) {
        SelectableRow::Fields(f);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("haveText", haveText);
        f("equipText", equipText);
        f("newIcon", newIcon);
    }

private:
    Ref<Label> nameText, haveText, equipText;
    Ref<Image> iconImage;
    Ref<Object> newIcon;
};
