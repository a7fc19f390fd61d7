#pragma once

#include <vector>

#include "battle/flow/input/battle_menu.h"

class UIInfoItem;
class UIInfoSkill;

// The skills of the member being commanded, by job, each with a check box that allows it in the automatic modes.
class Battle_State_PlayerSkill final : public BattleTargetMenu {
private:
    enum class eTabType { ALL, MAIN, SUB, EQUIP };

    void Build() override;
    void BindRow(UIScrollListChild_Base& row, int index, const RowTap& onTap) override;
    void ShowDetails() override;
    void Choose() override;
    RangeLabel Range() const override;
    void MarkCell(int x, int y) override;
    const qLanguageText& WriteCommand(int x, int y) override;

    void CreateSkillList();
    void AddTabs();
    SystemStringLabel Title() const;
    void OnTab(int id);
    void OnCheckBox(SkillLabel skill, UIScrollListChild_Base& row);
    SkillLabel Selected() const { return m_SkillList[scrollParam.selectNo].label; }

    Ref<UIInfoSkill> m_Info;
    eTabType m_Tab = eTabType::ALL;
    std::vector<SkillLvInfo> m_SkillList;
};

// The items that can be used in battle, without those that other members have claimed in this round.
class Battle_State_PlayerItem final : public BattleTargetMenu {
private:
    void Build() override;
    void BindRow(UIScrollListChild_Base& row, int index, const RowTap& onTap) override;
    void ShowDetails() override;
    void Choose() override;
    RangeLabel Range() const override;
    void MarkCell(int x, int y) override;
    const qLanguageText& WriteCommand(int x, int y) override;

    ItemLabel Selected() const { return m_ItemList[scrollParam.selectNo]; }

    Ref<UIInfoItem> m_Info;
    std::vector<ItemLabel> m_ItemList;
};
