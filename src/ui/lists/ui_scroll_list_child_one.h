#pragma once

#include "state/inventory.h"
#include "ui/buttons/ui_button.h"
#include "ui/lists/infinite_scroll.h"
#include "ui/lists/ui_list_window.h"
#include "ui/parts/ui_item_name_set.h"

// A row that names one thing: drops, rewards, what a dungeon holds. It takes no taps.
class UIScrollListChild_One final : public InfiniteScrollItemBase {
public:
    void UpdateParam(const DropItemInfo& drop);
    void UpdateParam(const DungeonDialogInfo& entry);
    void UpdateParam(const DungeonSkipInfo& gathered);

    void Fields(auto& f) { f("itemNameSet", itemNameSet); }

private:
    UIItemNameSet itemNameSet;
};

// A quest of the guild's board or, in menu mode, of the quest log. An accepted one can be given up at the board.
class UIScrollListChild_Quest final : public InfiniteScrollItemBase {
public:
    void UpdateParam(EventListLabel label, int id, int select_id, bool color_enable, bool menu_mode,
                     GlobalDefine::CallbackSelectIDBool callback, UIButtonBase::CallbackSelectID cancel_callback);
    void OnSelect() { m_Callback(m_SelectID, false); }

    void OnAwake() override;

    void Fields(auto& f) {
        f("uiButton", uiButton);
        f("statusText", statusText);
        f("iconImage", iconImage);
        f("itemNameText", itemNameText);
        f("listWindow", listWindow);
        f("newIcon", newIcon);
    }

private:
    Ref<UIButton> uiButton;
    Ref<Label> statusText, itemNameText;
    Ref<Image> iconImage;
    UIListWindow listWindow;
    Ref<Object> newIcon;
    GlobalDefine::CallbackSelectIDBool m_Callback;
    int m_SelectID = 0;
};

// A piece in the workshop's tree of equipment.
class UIEquipTree_Child final : public Component {
public:
    void SetParam(EquipLabel label, GlobalDefine::CallbackSelectID callback, int callback_id);
    void OnButton() { m_Callback(m_CallbackID); }

    void OnAwake() override { buttonObject->onTap.Add({this, &UIEquipTree_Child::OnButton}); }

    void Fields(auto& f) {
        f("proficiencyLabel", proficiencyLabel);
        f("proficiencyText", proficiencyText);
        f("equipName", equipName);
        f("equipIcon", equipIcon);
        f("buttonWindowImage", buttonWindowImage);
        f("disableWindowImage", disableWindowImage);
        f("buttonObject", buttonObject);
        f("questIcon", questIcon);
        f("questNum", questNum);
    }

private:
    void SetChoosable(bool flag);
    void ShowNeed(int count);

    Ref<Label> proficiencyLabel, proficiencyText, equipName, questNum;
    Ref<Image> equipIcon, buttonWindowImage, disableWindowImage, questIcon;
    Ref<Button> buttonObject;
    GlobalDefine::CallbackSelectID m_Callback;
    int m_CallbackID = 0;
};
