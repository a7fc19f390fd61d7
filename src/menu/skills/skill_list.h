#pragma once

#include "catalog/catalog_list.h"
#include "catalog/member_bar.h"
#include "menu/frame/panel_group.h"
#include "menu/rules/learned_skills.h"
#include "panels/members/ui_status_window.h"

// The skills of one member, each with the check box that allows it in automatic battles.
class Menu_State_Skill_02_List final : public Component {
public:
    using UseCallback = Callback<CharacterInfo&, SkillLabel>;  // a usable skill was tapped a second time

    void Build();
    void Initialize(UseCallback use);
    void UpdateList();  // for the current member, tab and filter
    void Release();
    int GetCategoryNo() const { return m_Members.Position(); }

    void Fields(auto& f) {
        m_Members.Fields(f);
        f("scrollParam", m_List);
        f("infoPrefab", infoPrefab);
        f("statusWindow", statusWindow);
        f("statusAnimation", statusAnimation);
    }

    PanelGroup view;

private:
    int BuildRows();
    void NameTabs();
    void BindRow(const CatalogList::RowView& row);
    int ShowDetail(int index);
    void OnCheck(SkillLabel skill, UIScrollListChild_Base& row);
    MenuRules::SkillTab Tab() const { return static_cast<MenuRules::SkillTab>(m_List.Tab()); }

    MemberBar m_Members;
    CatalogList m_List;
    std::string infoPrefab;  // name of the pooled detail panel
    Ref<UIStatusWindow> statusWindow;
    Ref<UIAnimation> statusAnimation;

    std::vector<SkillLvInfo> m_SkillList;
};
