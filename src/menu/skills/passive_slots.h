#pragma once

#include "catalog/member_bar.h"
#include "menu/frame/panel_group.h"
#include "menu/widgets/compact_list.h"
#include "menu/widgets/formation_box.h"
#include "menu/widgets/member_column.h"
#include "panels/details/ui_info_skill.h"
#include "panels/members/ui_info_skill_slot_group.h"

// A member's six passive slots. A second tap on a slot lists the learned passives; selecting one previews it, a second
// tap sets it.
class Menu_State_Skill_04_Equip final : public Component {
public:
    void Build();
    // `showList` asks the page for `listView` (true) or for `slotView`.
    void Initialize(Callback<bool> showList);
    void CloseList();
    void Hide();  // the panels that both views share; Initialize shows them
    void Release() { m_Members.Release(); }
    int GetCategoryNo() const { return m_Members.Position(); }

    void OnSlotSelect(int id);
    void OnSlotRelease(int id);

    void Fields(auto& f) {
        m_Members.Fields(f);
        f("list", list);
        f("memberColumn", memberColumn);
        f("uiStatusFormation", uiStatusFormation);
        f("uiSkillSlotGroup", uiSkillSlotGroup);
        f("uiSkillInfo", uiSkillInfo);
        f("uiSkillInfoAnimation", uiSkillInfoAnimation);
    }

    PanelGroup slotView, listView;

private:
    void UpdateWindow();
    void OpenList();
    void ShowDetail(SkillLabel passive);  // hides the panel for NONE
    void Change(int slot, SkillLabel passive);
    void Apply(int slot, SkillLabel passive);

    MemberBar m_Members;
    Ref<UIScrollEquipList> list;
    Ref<MemberColumn> memberColumn;
    Ref<UIStatusFormation> uiStatusFormation;
    Ref<UIInfoSkillSlotGroup> uiSkillSlotGroup;
    Ref<UIInfoSkill> uiSkillInfo;
    Ref<UIAnimation> uiSkillInfoAnimation;

    Callback<bool> m_ShowList;
    std::vector<SkillLabel> m_SkillList;
    int m_SelectSlot = 0;
};
