#pragma once

#include <array>

#include "menu/frame/menu_page.h"
#include "menu/widgets/compact_list.h"
#include "menu/widgets/time_and_place.h"
#include "ui/buttons/ui_button.h"

// Saves into one of the ten slots or loads one. GlobalParam::menuSaveLoadType says who opened it: the top page, the
// title, a save point, the way to the jewel shop or the ending.
class Menu_State_SaveLoad final : public MenuPage {
public:
    void OnCommandButton(int id);  // 0 save, 1 load
    void OnSelectScrollListItemButton(int slot);

    void Fields(auto& f) {
        f("list", list);
        f("uiMenuPlayTime", uiMenuPlayTime);
        f("uiMenuPositionName", uiMenuPositionName);
        f("uiCommandAnimation", uiCommandAnimation);
        f("uiCommandButton", uiCommandButton);
    }

private:
    void Build() override;
    void Open() override;
    void OnShow() override { PlayTimeAndPlace(eUIAnimationPlayType::START); }
    void OnHide() override { PlayTimeAndPlace(eUIAnimationPlayType::END); }
    void UpdatePage() override { uiMenuPlayTime->UpdateTime(); }
    void Back() override;

    void PlayTimeAndPlace(eUIAnimationPlayType clip);
    void ShowCommands();
    void ShowSlots(bool saving);
    void Save(int slot);
    void Load(int slot);

    Ref<UIScrollEquipList> list;
    Ref<UIMenuPlayTime> uiMenuPlayTime;
    Ref<UIMenuPositionName> uiMenuPositionName;
    Ref<UIAnimation> uiCommandAnimation;
    std::array<Ref<UIButton>, 2> uiCommandButton;

    PanelGroup m_CommandView, m_ListView;
    eMenuSaveLoadType m_Entry = eMenuSaveLoadType::SaveLoad;
    bool m_Saving = false;  // what the slots' buttons do
};

// The notice that a save did not reach the disk.
void ShowSaveFailure(Callback<> tapped = {});
