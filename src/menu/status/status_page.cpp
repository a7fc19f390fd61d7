#include "menu/status/status_page.h"

#include "core/audio/play_sound.h"
#include "menu/frame/menu_manager.h"
#include "rules/game.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/top_window_controller.h"

using Text = SystemStringLabel;

namespace {

constexpr std::array captions{Text::BUTTON_STATUS_SKILL, Text::BUTTON_STATUS_PASSIVE, Text::BUTTON_STATUS_EQUIP};
constexpr std::array pages{eMenuState::SKILL, eMenuState::SKILL, eMenuState::EQUIP};

}  // namespace

void Menu_State_Status::Build() {
    for (int id = 0; id < std::ssize(captions); ++id) {
        buttonObject[id]->SetText(captions[id]);
        buttonObject[id]->SetCallback({this, &Menu_State_Status::OnButton}, id);
    }
    uiInfoSkillSlotGroup->Initialize(false);
    m_Panels.Add(uiAnimationSet, memberColumn, uiStatusFormation);
    m_Panels.AddSlots(uiInfoSkillSlotGroup);
    m_Panels.AddHelper(m_Members);
}

void Menu_State_Status::Open() {
    Menu_Manager::I()->statusButtonSelect = -1;
    SetHeader(Text::SCENE_TITLE_STATUS);
    SetGuide(Text::ANNOUNCE_STATUS01);
    m_Members.Open(std::max(Menu_Manager::I()->selectChara, 0), [this] { UpdateWindow(); });
    UpdateWindow();
}

void Menu_State_Status::UpdateWindow() {
    Menu_Manager::I()->selectChara = m_Members.Position();
    const CharacterInfo& member = m_Members.Member();
    memberColumn->Initialize(member, {this, &Menu_State_Status::OnRename});
    uiInfoEquipWindow->Initialize(member);
    uiInfoBlessWindow->Initialize(member);
    uiStatusFormation->Initialize(member, Rules::Game().selectFormation);
    uiInfoSkillSlotGroup->UpdateParam(member, -1, {}, {});
}

void Menu_State_Status::OnButton(int id) {
    PlaySound(Sound::confirm);
    Menu_Manager::I()->statusButtonSelect = id;
    ChangePage(pages[id]);
}

void Menu_State_Status::OnRename() {
    PlaySound(Sound::confirm);
    TopWindow_Controller::I()->EndAnimation(true);
    ChangePage(eMenuState::NAME_ENTRY);
}
