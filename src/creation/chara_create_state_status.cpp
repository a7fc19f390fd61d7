#include "creation/chara_create_state_status.h"

#include "core/audio/play_sound.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"

CharaCreatePage::Frame CharaCreate_State_Status::BuildPanels() {
    Manager().WriteMember();
    CharacterInfo& member = Manager().Member();
    uiInfoBlessWindow->Initialize(member);
    uiInfoEquipWindow->Initialize(member);
    uiInfoResistWindow->Initialize(member);
    uiInfoStatusWindow->Initialize(member);
    uiInfoCharaCardHorizontalWindow->Initialize(member, nullptr);
    uiInfoSkillSlotGroup->Initialize(false);
    uiInfoSkillSlotGroup->UpdateParam(member, -1, nullptr, nullptr);
    buttonObject->SetText(SystemStringLabel::BUTTON_CHARACREATE);
    buttonObject->SetCallback({this, &CharaCreate_State_Status::OnCreate});
    Clips::Prepare(uiAnimationSet);
    return {.guide = SystemStringLabel::ANNOUNCE_CHARACREATE04};
}

Routine CharaCreate_State_Status::ShowPanels() {
    Clips::Show(uiAnimationSet);
    for (int slot = 0; slot < std::ssize(Manager().Member().saveParam.passiveSkill); ++slot) {
        uiInfoSkillSlotGroup->StartAnimation(slot, eUIAnimationPlayType::START);
        co_await NextFrame();
    }
    co_await Clips::Still(uiAnimationSet, uiInfoSkillSlotGroup);
}

Routine CharaCreate_State_Status::HidePanels() {
    Clips::Hide(uiAnimationSet, uiInfoSkillSlotGroup);
    co_await Clips::Still(uiAnimationSet, uiInfoSkillSlotGroup);
}

// Companions get their starting equipment when the whole party is confirmed.
void CharaCreate_State_Status::OnCreate() {
    if (!Manager().IsHeroPass()) return GoOn(eCharaCreateState::CHARA_LIST);
    PlaySound(Sound::confirm);
    MCharaParam::SetInitEquip(Manager().Member());
    Manager().FinishPass();
}
