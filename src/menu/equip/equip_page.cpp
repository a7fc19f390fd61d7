#include "menu/equip/equip_page.h"

#include "core/audio/play_sound.h"
#include "engine/base/at.h"
#include "menu/frame/menu_manager.h"
#include "menu/rules/loadout.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "tables/SystemStringLabel.h"

using Text = SystemStringLabel;

namespace {

constexpr int statisticsPage = 1;

}  // namespace

void Menu_State_Equip::Build() {
    m_Panels.Add(memberColumn);
    m_SlotView.Add(uiSlotAnimation, uiStatusFormation);
    m_SlotView.AddHelper(m_Members);
    m_ListView.Add(list);
    uiEquipInfoAnimation->SkipAnimation(eUIAnimationPlayType::END);
}

void Menu_State_Equip::Open() {
    SetHeader(Text::SCENE_TITLE_EQUIP);
    m_Members.Open(Menu_Manager::I()->FirstMember(), [this] { UpdateWindow(); });
    m_Details.m_Page = statisticsPage;
    ShowSlots();
}

void Menu_State_Equip::ShowSlots() {
    UpdateWindow();
    SetGuide(Text::ANNOUNCE_EQUIP01);
    SetView(m_SlotView);
}

void Menu_State_Equip::UpdateWindow() {
    const CharacterInfo& member = m_Members.Member();
    const auto& worn = member.saveParam.equip;
    memberColumn->Initialize(member);
    uiStatusFormation->Initialize(member, Rules::Game().selectFormation);
    for (int id = 0; id < std::ssize(uiEquipSlot); ++id) {
        const auto slot = static_cast<EquipParts>(id);
        const bool secondHand = slot == EquipParts::LHnd && MCharaParam::GetArmsToTwoHand(member);
        uiEquipSlot[id]->Initialize(
            secondHand ? At(worn, EquipParts::RHnd) : worn[id], GlobalDefine::EQUIP_SLOT_ICON[id], slot == m_SelectSlot,
            {this, &Menu_State_Equip::OnSlotSelect}, {this, &Menu_State_Equip::OnSlotRelease}, id, secondHand);
    }
    ShowDetail(At(worn, m_SelectSlot));
}

void Menu_State_Equip::ShowDetail(const EquipInfo& piece) {
    if (!MenuRules::IsRealPiece(piece)) return Clips::Hide(uiEquipInfoAnimation);
    m_Details.Fill(*uiInfoEquip, piece);
    Clips::Show(uiEquipInfoAnimation);
}

void Menu_State_Equip::OnSlotSelect(int id) {
    PlaySound(Sound::confirm);
    const auto slot = static_cast<EquipParts>(id);
    if (std::exchange(m_SelectSlot, slot) == slot)
        ShowCandidates();
    else
        UpdateWindow();
}

void Menu_State_Equip::OnSlotRelease(int id) {
    CharacterInfo& member = m_Members.Member();
    if (!MenuRules::IsRealPiece(member.saveParam.equip[id])) return;
    PlaySound(SELabel::SE_SYSTEM_026);
    MenuRules::TakeOff(member, static_cast<EquipParts>(id));
    UpdateWindow();
}

void Menu_State_Equip::ShowCandidates() {
    m_EquipList = MenuRules::GearCandidates(m_Members.Member(), m_SelectSlot);
    const auto bind = [this](int index, Object& row, const auto& tap) {
        row.GetComponent<UIScrollEquipListChild_Mini>()->UpdateParam(m_EquipList[index], index, list->Selected(), true,
                                                                     tap);
    };
    list->Initialize(static_cast<int>(m_EquipList.size()), Text::LABEL_LIST_EQUIPLIST,
                     {.bind = bind,
                      .select = [this](int index) { Preview(m_EquipList[index]); },
                      .confirm = [this](int index) { Wear(m_EquipList[index]); }});
    list->SetLabelName(0, Text::LABEL_LIST_OWNED_EQUIP);
    list->Select(0);
    if (m_EquipList.empty()) ShowDetail({});
    SetGuide(Text::ANNOUNCE_EQUIP02);
    SetView(m_ListView);
}

void Menu_State_Equip::Preview(const EquipInfo& stack) {
    ShowDetail(stack);
    MBook::UpdateNew(stack);
    memberColumn->Preview(m_Members.Member(), m_SelectSlot, stack);
}

void Menu_State_Equip::Wear(const EquipInfo& stack) {
    PlaySound(SELabel::SE_SYSTEM_024);
    MenuRules::Wear(m_Members.Member(), m_SelectSlot, stack);
    ShowSlots();
}

void Menu_State_Equip::Back() {
    if (IsView(m_ListView)) return ShowSlots();
    if (Menu_Manager::I()->IsFromStatus()) return Menu_Manager::I()->ReturnToStatus(m_Members.Position());
    MenuPage::Back();
}
