#include "battle/flow/input/skill_and_item_menus.h"

#include <algorithm>

#include "battle/flow/battle_manager.h"
#include "battle/rules/item_rules.h"
#include "battle/rules/m_battle.h"
#include "battle/rules/skill_rules.h"
#include "core/audio/play_sound.h"
#include "core/common/system_define.h"
#include "engine/base/at.h"
#include "panels/details/ui_info_item.h"
#include "panels/details/ui_info_skill.h"
#include "rules/action_kinds.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "tables/Item.h"
#include "tables/Job.h"
#include "tables/Skill.h"
#include "tables/SystemStringLabel.h"

using Text = SystemStringLabel;

namespace {

CharacterInfo& Member() { return *Battle().activeChara; }
bool CanUseNow(SkillLabel skill) { return MBattleSkill::TargetCheck(skill, Member(), nullptr, true); }

bool IsListed(SkillLabel skill) {
    return skill != SkillLabel::NONE && Rules::IsUsableHere(Rules::Row(skill), true) &&
           (!Rules::Game().filterEnablePlayerSkill || CanUseNow(skill));
}

// A fallen member keeps its last command, but will not use the item.
int CountReserved(ItemLabel item) {
    return static_cast<int>(std::ranges::count_if(Battle().playerList, [item](const CharacterInfo* member) {
        const BattleFuncParam& command = member->battleFuncParam;
        return member->saveParam.hpNow > 0 && command.Type == eBattleFuncType::ITEM && command.ID == item;
    }));
}

}  // namespace

void Battle_State_PlayerSkill::Build() {
    m_Tab = eTabType::ALL;
    CreateSkillList();
    SetUpList(static_cast<int>(m_SkillList.size()), 1, Title(), {this, &Battle_State_PlayerSkill::OnTab});
    m_Info = List().CreateInfoWindow<UIInfoSkill>(infoTemplate, 0);
    List().SetLabelName(0, Text::LABEL_LIST_MP);
    List().SetLabelName(1, Text::LABEL_LIST_AI_USE);
    AddTabs();
    SetUpTargetChoice();
    SelectFirstRow();
}

void Battle_State_PlayerSkill::CreateSkillList() {
    const CharacterInfo& member = Member();
    m_SkillList.clear();
    if (m_Tab == eTabType::ALL && SystemDefine::I().GetSystemDefineData("DEBUG_MODE") &&
        Rules::DebugSwitch(eDebugType::BattleSkillAll)) {
        for (const auto& skill : member.battleActiveSkillList) m_SkillList.push_back(*skill);
        return;
    }
    const auto shows = [this](eTabType tab) { return m_Tab == eTabType::ALL || m_Tab == tab; };
    const auto addJob = [&](JobLabel job) {
        for (const SkillLabel skill : Rules::Row(job).Skill)
            if (const SkillLvInfo* learned = MCharaParam::GetSkillInfo(member, skill); learned && IsListed(skill))
                m_SkillList.push_back(*learned);
    };
    if (shows(eTabType::MAIN)) addJob(member.saveParam.mainJob);
    if (shows(eTabType::SUB)) addJob(member.saveParam.subJob);
    if (shows(eTabType::EQUIP))
        for (const SkillLabel skill : Rules::Game().proficiencySkill)
            if (IsListed(skill)) m_SkillList.push_back({skill, 1});
}

void Battle_State_PlayerSkill::AddTabs() {
    const CharacterSaveParam& member = Member().saveParam;
    List().AddTab(Text::LIST_TAB_ALL_SKILL);
    List().AddTab(Rules::Row(member.mainJob).JobSkillName);
    member.subJob ? List().AddTab(Rules::Row(member.subJob).JobSkillName) : List().AddBlankTab();
    if (!Rules::Game().proficiencySkill.empty()) List().AddTab(Text::LIST_TAB_EQUIP_SKILL);
    List().SetActiveTab(static_cast<int>(m_Tab));
}

SystemStringLabel Battle_State_PlayerSkill::Title() const {
    if (m_Tab == eTabType::ALL) return Text::LABEL_LIST_ALL_SKILL;
    if (m_Tab == eTabType::EQUIP) return Text::LABEL_LIST_EQUIP_SKILL;
    const JobLabel job = m_Tab == eTabType::MAIN ? Member().saveParam.mainJob : Member().saveParam.subJob;
    return static_cast<Text>(Text::LABEL_LIST_JOB_SKILL01 + (job - 1));
}

void Battle_State_PlayerSkill::OnTab(int id) {
    if (static_cast<eTabType>(id) == m_Tab) return;
    PlaySound(Sound::confirm);
    m_Tab = static_cast<eTabType>(id);
    CreateSkillList();
    List().InitializeWindowName(Title());
    List().ChangeListMax(static_cast<int>(m_SkillList.size()));
    List().InitializeScroll(0);
    SelectFirstRow();
    ShowList();
}

void Battle_State_PlayerSkill::BindRow(UIScrollListChild_Base& row, int index, const RowTap& onTap) {
    const SkillLabel skill = m_SkillList[index].label;
    row.UpdateParam(skill, Member(), index, scrollParam.selectNo, CanUseNow(skill), onTap,
                    {this, &Battle_State_PlayerSkill::OnCheckBox});
}

void Battle_State_PlayerSkill::OnCheckBox(SkillLabel skill, UIScrollListChild_Base& row) {
    PlaySound(Sound::confirm);
    bool& isAllowed = At(Member().saveParam.aiUseSkill, skill);
    isAllowed = !isAllowed;
    row.UpdateCheckParam(skill, Member());
}

void Battle_State_PlayerSkill::ShowDetails() {
    m_Info->Initialize(Selected(), Member(), m_SkillList[scrollParam.selectNo].lv);
}

void Battle_State_PlayerSkill::Choose() {
    if (!CanUseNow(Selected())) return;
    if (static_cast<TARGET_TYPE>(Rules::Row(Selected()).Target) == TARGET_TYPE::NONE) return Confirm(-1, -1);
    MBattleSkill::SetTargetList(Member(), Selected(), false);
    BeginTargetChoice(
        MBattle::GetSkillInitTarget(Member(), Selected(), Battle().targetPosEnemyX, Battle().targetPosEnemyY));
}

RangeLabel Battle_State_PlayerSkill::Range() const { return Rules::Row(Selected()).Range; }

void Battle_State_PlayerSkill::MarkCell(int x, int y) {
    if (MBattleSkill::CursorTargetCheck(Selected(), Member(), x, y, false))
        return ShowMarker(MBattleSkill::GetTargetType(Member(), Selected()), x, y);
    if (Selected() != SkillLabel::SKILL_091_THIEF_STEAL) return;
    const CharacterInfo* enemy = MBattle::GetCharaToPosition(x, y, TARGET_TYPE::ENEMY, false);
    if (enemy && !enemy->stilItemHave) Battle().SetCursorStolen(x, y);
}

const qLanguageText& Battle_State_PlayerSkill::WriteCommand(int x, int y) {
    Member().battleFuncParam.SetSkill(Selected(), x, y);
    return Rules::Row(Selected()).SkillName;
}

void Battle_State_PlayerItem::Build() {
    m_ItemList.clear();
    Rules::ForEachLabel<ItemLabel>([this](ItemLabel item) {
        if (MBattleItem::TargetCheck(item, nullptr, nullptr, true) && MItem::GetInfo(item).have > CountReserved(item))
            m_ItemList.push_back(item);
    });
    SetUpList(static_cast<int>(m_ItemList.size()), 1, Text::LABEL_LIST_ITEM);
    m_Info = List().CreateInfoWindow<UIInfoItem>(infoTemplate, 0);
    List().SetLabelName(0, Text::LABEL_LIST_OWNED);
    SetUpTargetChoice();
    SelectFirstRow();
}

void Battle_State_PlayerItem::BindRow(UIScrollListChild_Base& row, int index, const RowTap& onTap) {
    const ItemLabel item = m_ItemList[index];
    row.UpdateParamBattleItem(item, CountReserved(item), index, scrollParam.selectNo, true, onTap);
}

void Battle_State_PlayerItem::ShowDetails() {
    MBook::UpdateNew(Selected());
    m_Info->Initialize(Selected());
}

void Battle_State_PlayerItem::Choose() {
    MBattleItem::SetTargetList(Member(), Selected());
    BeginTargetChoice(MBattle::GetItemInitTarget(Selected(), Battle().targetPosEnemyX, Battle().targetPosEnemyY));
}

RangeLabel Battle_State_PlayerItem::Range() const { return Rules::Row(Selected()).Range; }

void Battle_State_PlayerItem::MarkCell(int x, int y) {
    if (MBattleItem::CursorTargetCheck(Selected(), Member(), x, y))
        ShowMarker(MBattleItem::GetTargetType(Member(), Selected()), x, y);
}

const qLanguageText& Battle_State_PlayerItem::WriteCommand(int x, int y) {
    Member().battleFuncParam.SetItem(Selected(), x, y);
    return Rules::Row(Selected()).ItemName;
}
