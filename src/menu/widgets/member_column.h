#pragma once

#include "panels/members/ui_chara_card.h"
#include "panels/members/ui_info_status_window.h"
#include "ui/animation/ui_animation.h"

// A member's card, statistics and resistances: the right-hand column of the status, equipment and passive pages.
class MemberColumn final : public Component {
public:
    void Initialize(const CharacterInfo& member, Callback<> rename = {}) {
        uiInfoCharaCardHorizontalWindow->Initialize(member, std::move(rename));
        uiInfoStatusWindow->Initialize(member);
        uiInfoResistWindow->Initialize(member);
    }

    // What the figures would be. The member is left as it was.
    void Preview(CharacterInfo& member, EquipParts slot, const EquipInfo& piece) {
        uiInfoStatusWindow->InitializeEquipChange(member, static_cast<int>(slot), piece);
        uiInfoResistWindow->InitializeEquipChange(member, static_cast<int>(slot), piece);
    }
    void Preview(CharacterInfo& member, int slot, SkillLabel passive) {
        uiInfoStatusWindow->InitializeSkillChange(member, slot, passive);
        uiInfoResistWindow->InitializeSkillChange(member, slot, passive);
    }

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("uiInfoCharaCardHorizontalWindow", uiInfoCharaCardHorizontalWindow);
        f("uiInfoStatusWindow", uiInfoStatusWindow);
        f("uiInfoResistWindow", uiInfoResistWindow);
    }

    Ref<UIAnimation> uiAnimation;

private:
    Ref<UICharaCaed_horizontal> uiInfoCharaCardHorizontalWindow;
    Ref<UIInfoStatusWindow> uiInfoStatusWindow;
    Ref<UIInfoResistWindow> uiInfoResistWindow;
};
