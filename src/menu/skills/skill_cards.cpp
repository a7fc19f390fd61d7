#include "menu/skills/skill_cards.h"

#include "core/audio/play_sound.h"
#include "menu/rules/party.h"

using MenuRules::Member;

void Menu_State_Skill_03_CharaCard::Initialize(CharacterInfo& user, SkillLabel skill, Callback<> exhausted) {
    m_User = user.saveParam.fID;
    m_UseSkill = skill;
    m_Callback = std::move(exhausted);
    targetCards->SetEffectHide();
    FillCards();
}

void Menu_State_Skill_03_CharaCard::FillCards() {
    const CharacterInfo& user = Member(m_User);
    targetCards->uiInfo->UpdateParam(m_UseSkill, user, 0, -1, true, {}, {});
    for (int position = 0; position < MenuRules::partySize; ++position)
        targetCards->charaCard[position]->SetParamCharaSelect(
            Member(position), MenuRules::CanUseSkill(m_UseSkill, user, position),
            {this, &Menu_State_Skill_03_CharaCard::OnCharaSelect}, position);
}

void Menu_State_Skill_03_CharaCard::OnCharaSelect(int position) {
    const MenuRules::Affected affected = MenuRules::UseSkill(m_UseSkill, Member(m_User), position);
    if (affected.empty()) return;
    PlaySound(SELabel::SE_BATTLE_018);
    targetCards->PlayHealEffect(affected);
    FillCards();
    if (!MenuRules::HasSkillTarget(m_UseSkill, Member(m_User))) m_Callback();
}
