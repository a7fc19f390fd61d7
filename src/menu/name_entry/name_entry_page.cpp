#include "menu/name_entry/name_entry_page.h"

#include "core/audio/play_sound.h"
#include "menu/frame/menu_manager.h"
#include "menu/rules/party.h"
#include "tables/SystemStringLabel.h"

namespace {

std::string& MemberName() { return MenuRules::Member(Menu_Manager::I()->selectChara).saveParam.sName; }

}  // namespace

void Menu_State_NameEntry::Build() {
    uiNameEntry->returnButton->SetCallback({this, &MenuPage::OnBack});
    m_Panels.Add(uiNameEntry->uiAnimation, uiNameEntry->returnButton, uiNameEntry->uiListCategory);
}

void Menu_State_NameEntry::Open() {
    SetGuide(SystemStringLabel::ANNOUNCE_CHARACREATE08);
    uiNameEntry->category = 0;
    uiNameEntry->SelectCategory({this, &Menu_State_NameEntry::OnCategory});
    uiNameEntry->Initialize(MemberName(), {this, &Menu_State_NameEntry::OnOK});
    uiNameEntry->UpdateButtonText();
    uiNameEntry->SystemButtonUpdate();
}

void Menu_State_NameEntry::OnCategory(int id) {
    if (id == uiNameEntry->category) return;
    PlaySound(Sound::confirm);
    uiNameEntry->uiListCategory->SetSelectEffect(std::exchange(uiNameEntry->category, id), false);
    uiNameEntry->uiListCategory->SetSelectEffect(id, true);
    uiNameEntry->UpdateButtonText();
    uiNameEntry->SystemButtonUpdate();
}

void Menu_State_NameEntry::OnOK() {
    PlaySound(Sound::confirm);
    MemberName() = uiNameEntry->GetSettingName();
    ChangePage(eMenuState::STATUS);
}
