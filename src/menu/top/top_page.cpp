#include "menu/top/top_page.h"

#include "core/audio/play_sound.h"
#include "menu/frame/menu_manager.h"
#include "menu/rules/party.h"
#include "rules/game.h"
#include "rules/m_trophy.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/standard_dialogs.h"

using Text = SystemStringLabel;

namespace {

struct Command {
    Text caption;
    eMenuState page;
};

constexpr std::array<Command, 9> commands{{{Text::BUTTON_MENU_SYSTEM, eMenuState::SYSTEM},
                                           {Text::BUTTON_MENU_SHOP, eMenuState::SHOP},
                                           {Text::BUTTON_MENU_ENCYCL, eMenuState::BOOK},
                                           {Text::BUTTON_MENU_SAVE_LOAD, eMenuState::SAVE_LOAD},
                                           {Text::BUTTON_MENU_FORMATION, eMenuState::FORMATION},
                                           {Text::BUTTON_MENU_QUEST, eMenuState::QUEST},
                                           {Text::BUTTON_MENU_ITEM, eMenuState::ITEM},
                                           {Text::BUTTON_MENU_EQUIP, eMenuState::EQUIP},
                                           {Text::BUTTON_MENU_SKILL, eMenuState::SKILL}}};
constexpr int recordsButton = 2;

}  // namespace

void Menu_State_Top::Build() {
    for (int id = 0; id < std::ssize(commands); ++id) {
        uiButton[id]->SetText(commands[id].caption);
        uiButton[id]->SetCallback({this, &Menu_State_Top::OnButton}, id);
    }
    GlobalDefine::LabelSetText(infoText, Text::ANNOUNCE_MENU01);
    m_Panels.Add(uiInfoAnimation);
    m_Panels.AddRow(cardWindows);
    m_Panels.AddRow(uiButton);
}

void Menu_State_Top::Open() {
    Menu_Manager::I()->topTimeAnimation = true;
    Menu_Manager::I()->statusButtonSelect = -1;
    SetHeader(Text::SCENE_TITLE_MENU);
    uiMenuPlayTime->Initialize();
    uiMenuPositionName->Initialize();
    for (int position = 0; position < MenuRules::partySize; ++position)
        cardWindows[position]->SetParamMenuTop(MenuRules::Member(position), {this, &Menu_State_Top::OnCharaSelect},
                                               position);
    uiButton[recordsButton]->SetBadgeNum(MTrophy::GetPresentNum());
}

void Menu_State_Top::OnShow() { Clips::Show(uiMenuPlayTime, uiMenuPositionName); }

void Menu_State_Top::OnHide() {
    if (Menu_Manager::I()->topTimeAnimation) Clips::Hide(uiMenuPlayTime, uiMenuPositionName);
}

void Menu_State_Top::OnCharaSelect(int select_id) {
    PlaySound(Sound::confirm);
    Menu_Manager::I()->selectChara = select_id;
    ChangePage(eMenuState::STATUS);
}

void Menu_State_Top::OnButton(int id) {
    PlaySound(Sound::confirm);
    const eMenuState page = commands[id].page;
    if (page == eMenuState::SHOP) return AnnounceJewelShop();
    if (page == eMenuState::SAVE_LOAD) return OpenSavePage(eMenuSaveLoadType::SaveLoad);
    if (page == eMenuState::SYSTEM) GlobalParam::I()->optionBackFunc = eOptionBackFunc::SYSTEM_TOP;
    ChangePage(page);
}

// The shop is reached only through the save page.
void Menu_State_Top::AnnounceJewelShop() {
    ShowNotice(Text::TEXT_DIALOG_CHECK_JEWELSHOP_SAVE, {this, [] {
                                                            PlaySound(Sound::confirm);
                                                            OpenSavePage(eMenuSaveLoadType::ShopSaveSlotSelect);
                                                        }});
}

void Menu_State_Top::OpenSavePage(eMenuSaveLoadType type) {
    GlobalParam::I()->menuSaveLoadType = type;
    Menu_Manager::I()->topTimeAnimation = false;
    ChangePage(eMenuState::SAVE_LOAD);
}
