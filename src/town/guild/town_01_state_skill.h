#pragma once

#include <vector>

#include "catalog/catalog_list.h"
#include "catalog/member_bar.h"
#include "panels/members/ui_status_window.h"
#include "town/frame/party_work_state.h"
#include "town/guild/guild_rules.h"
#include "ui/lists/selectable_row.h"

// A skill with its level, the level that training would reach, and the fee.
class UIScrollListChild_SkillGuild final : public SelectableRow {
public:
    void UpdateParam(const SkillLvInfo& skill, int next_lv, int id, int select_id, bool color_enable,
                     GlobalDefine::CallbackSelectIDBool callback);

    void Fields(auto& f) {
        SelectableRow::Fields(f);
        f("iconImage", iconImage);
        f("itemNameText", itemNameText);
        f("skillLv1Text", skillLv1Text);
        f("skillLvArrowText", skillLvArrowText);
        f("skillLv2Text", skillLv2Text);
        f("skillMonyText", skillMonyText);
    }

private:
    Ref<Image> iconImage;
    Ref<Label> itemNameText, skillLv1Text, skillLvArrowText, skillLv2Text, skillMonyText;
};

// Training: first a member, then a skill and the level to raise it to.
class Town_01_State_Skill final : public PartyWorkState {
public:
    void Fields(auto& f) {
        PartyWorkState::Fields(f);
        m_Members.Fields(f);
        f("scrollParam", m_List);
        f("statusWindow", statusWindow);
    }

private:
    void BuildPanels() override;
    void FillCard(UICharaCaed_vertical& card, int position) override;
    void HidePage() override;
    void ReleasePage() override;

    Guild::SkillTab Tab() const { return static_cast<Guild::SkillTab>(m_List.Tab()); }
    const SkillLvInfo& Selected() const { return m_SkillList[m_List.Selected()]; }
    void OnCharaSelect(int position);
    void ShowMember();
    int _CreateSkillList();
    void BindRow(const CatalogList::RowView& row);
    int SelectRow(int index);
    int ShowDetails(const SkillLvInfo& skill);
    void OnInfoButton(int id);
    void AskToTrain();
    void OnAnswer(int answer);

    MemberBar m_Members;
    CatalogList m_List;
    Ref<UIStatusWindow> statusWindow;

    std::vector<SkillLvInfo> m_SkillList;
    int m_NextLv = 0;  // the level that the selected skill would be raised to
};
