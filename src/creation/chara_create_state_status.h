#pragma once

#include <vector>

#include "creation/chara_create_page.h"
#include "panels/members/ui_chara_card.h"
#include "panels/members/ui_info_bless_window.h"
#include "panels/members/ui_info_equip_window.h"
#include "panels/members/ui_info_skill_slot_group.h"
#include "panels/members/ui_info_status_window.h"
#include "ui/buttons/ui_button.h"

// Writes the draft into the party and shows the member as the game will see it.
class CharaCreate_State_Status final : public CharaCreatePage {
public:
    void OnCreate();

    void Fields(auto& f) {
        CharaCreatePage::Fields(f);
        f("uiInfoSkillSlotGroup", uiInfoSkillSlotGroup);
        f("uiInfoBlessWindow", uiInfoBlessWindow);
        f("uiInfoEquipWindow", uiInfoEquipWindow);
        f("uiInfoResistWindow", uiInfoResistWindow);
        f("uiInfoStatusWindow", uiInfoStatusWindow);
        f("uiInfoCharaCardHorizontalWindow", uiInfoCharaCardHorizontalWindow);
        f("buttonObject", buttonObject);
        f("uiAnimationSet", uiAnimationSet);
    }

private:
    Frame BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;

    Ref<UIInfoSkillSlotGroup> uiInfoSkillSlotGroup;
    Ref<UIInfoBlessWindow> uiInfoBlessWindow;
    Ref<UIInfoEquipWindow> uiInfoEquipWindow;
    Ref<UIInfoResistWindow> uiInfoResistWindow;
    Ref<UIInfoStatusWindow> uiInfoStatusWindow;
    Ref<UICharaCaed_horizontal> uiInfoCharaCardHorizontalWindow;
    Ref<UIButton> buttonObject;  // Create
    std::vector<Ref<UIAnimation>> uiAnimationSet;
};
