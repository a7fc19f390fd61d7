#include "menu/skills/passive_slots.h"

#include "core/audio/play_sound.h"
#include "menu/frame/menu_manager.h"
#include "menu/rules/loadout.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/passive_slots.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/standard_dialogs.h"
#include "ui/lists/ui_scroll_list_child_base.h"

using Text = SystemStringLabel;

void Menu_State_Skill_04_Equip::Build() {
    uiSkillSlotGroup->Initialize(true);
    slotView.AddSlots(uiSkillSlotGroup);
    slotView.Add(uiStatusFormation);
    slotView.AddHelper(m_Members);
    listView.Add(list);
    for (const auto& clip : {memberColumn->uiAnimation, uiSkillInfoAnimation})
        clip->SkipAnimation(eUIAnimationPlayType::END);
}

void Menu_State_Skill_04_Equip::Initialize(Callback<bool> showList) {
    m_ShowList = std::move(showList);
    m_SelectSlot = 0;
    m_Members.Open(Menu_Manager::I()->FirstMember(), [this] { UpdateWindow(); });
    Clips::Show(memberColumn);
    CloseList();
}

void Menu_State_Skill_04_Equip::Hide() { Clips::Hide(memberColumn, uiSkillInfoAnimation); }

void Menu_State_Skill_04_Equip::CloseList() {
    UpdateWindow();
    m_ShowList(false);
}

void Menu_State_Skill_04_Equip::UpdateWindow() {
    const CharacterInfo& member = m_Members.Member();
    if (member.saveParam.lv < Rules::passiveSlotLevels[m_SelectSlot]) m_SelectSlot = 0;
    memberColumn->Initialize(member);
    uiStatusFormation->Initialize(member, Rules::Game().selectFormation);
    uiSkillSlotGroup->UpdateParam(member, m_SelectSlot, {this, &Menu_State_Skill_04_Equip::OnSlotSelect},
                                  {this, &Menu_State_Skill_04_Equip::OnSlotRelease});
    ShowDetail(member.saveParam.passiveSkill[m_SelectSlot]);
}

void Menu_State_Skill_04_Equip::ShowDetail(SkillLabel passive) {
    const CharacterInfo& member = m_Members.Member();
    if (!passive) return Clips::Hide(uiSkillInfoAnimation);
    uiSkillInfo->Initialize(passive, member, MCharaParam::GetSkill_Lv(member, passive));
    Clips::Show(uiSkillInfoAnimation);
}

void Menu_State_Skill_04_Equip::OnSlotSelect(int id) {
    PlaySound(Sound::confirm);
    if (std::exchange(m_SelectSlot, id) == id)
        OpenList();
    else
        UpdateWindow();
}

void Menu_State_Skill_04_Equip::OnSlotRelease(int id) { Change(id, SkillLabel::NONE); }

void Menu_State_Skill_04_Equip::OpenList() {
    m_SkillList = MenuRules::PassiveCandidates(m_Members.Member(), m_SelectSlot);
    const auto bind = [this](int index, Object& row, const auto& tap) {
        row.GetComponent<UIScrollListChild_Base>()->UpdateParamSkillEquip(m_SkillList[index], index, list->Selected(),
                                                                          true, tap);
    };
    const auto preview = [this](int index) {
        ShowDetail(m_SkillList[index]);
        memberColumn->Preview(m_Members.Member(), m_SelectSlot, m_SkillList[index]);
    };
    list->Initialize(static_cast<int>(m_SkillList.size()), Text::LABEL_LIST_PASSIVESKILL,
                     {bind, preview, [this](int index) { Change(m_SelectSlot, m_SkillList[index]); }});
    list->Select(0);
    if (m_SkillList.empty()) ShowDetail(SkillLabel::NONE);
    m_ShowList(true);
}

// Asks first when the member would lose a worn piece with the old passive.
void Menu_State_Skill_04_Equip::Change(int slot, SkillLabel passive) {
    const CharacterInfo& member = m_Members.Member();
    const SkillLabel old = member.saveParam.passiveSkill[slot];
    if (old == passive || !MenuRules::CheckSkillReleaseToEquip(member, old)) return Apply(slot, passive);
    AskYesNo(Text::TEXT_DIALOG_CHECK_PASSIVERELEASE, {this, [this, slot, passive](int answer) {
                                                          answer == 1 ? Apply(slot, passive) : PlaySound(Sound::cancel);
                                                      }});
}

void Menu_State_Skill_04_Equip::Apply(int slot, SkillLabel passive) {
    PlaySound(passive ? SELabel::SE_SYSTEM_025 : SELabel::SE_SYSTEM_026);
    MenuRules::SetPassive(m_Members.Member(), slot, passive);
    CloseList();
}
