#pragma once

#include "catalog/detail_panels.h"
#include "catalog/member_bar.h"
#include "menu/equip/equip_widgets.h"
#include "menu/frame/menu_page.h"
#include "menu/widgets/compact_list.h"
#include "menu/widgets/formation_box.h"
#include "menu/widgets/member_column.h"
#include "panels/details/ui_info_equip.h"

// A member's gear. A second tap on a slot lists the pieces that fit it; selecting one previews it, a second tap puts
// it on.
class Menu_State_Equip final : public MenuPage {
public:
    void OnSlotSelect(int id);
    void OnSlotRelease(int id);

    void Fields(auto& f) {
        m_Members.Fields(f);
        f("list", list);
        f("memberColumn", memberColumn);
        f("uiInfoEquip", uiInfoEquip);
        f("uiStatusFormation", uiStatusFormation);
        f("uiEquipSlot", uiEquipSlot);
        f("uiSlotAnimation", uiSlotAnimation);
        f("uiEquipInfoAnimation", uiEquipInfoAnimation);
    }

private:
    void Build() override;
    void Open() override;
    void OnHide() override { ShowDetail({}); }
    void OnClosed() override { m_Members.Release(); }
    void Back() override;

    void ShowSlots();
    void ShowCandidates();
    void UpdateWindow();
    void ShowDetail(const EquipInfo& piece);  // hides the panel for no piece
    void Preview(const EquipInfo& stack);
    void Wear(const EquipInfo& stack);

    MemberBar m_Members;
    Ref<UIScrollEquipList> list;
    Ref<MemberColumn> memberColumn;
    Ref<UIInfoEquip> uiInfoEquip;
    Ref<UIStatusFormation> uiStatusFormation;
    std::array<Ref<UIEquipSlot>, 6> uiEquipSlot;  // by EquipParts
    Ref<UIAnimation> uiSlotAnimation, uiEquipInfoAnimation;

    PanelGroup m_SlotView, m_ListView;
    DetailPanels m_Details;
    std::vector<EquipInfo> m_EquipList;
    EquipParts m_SelectSlot = EquipParts::RHnd;  // kept for the whole visit
};
