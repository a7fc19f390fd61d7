#include "menu/save_load/save_load_page.h"

#include <fmt/format.h>

#include "core/audio/play_sound.h"
#include "core/game/game_system.h"
#include "core/game/save_failure.h"
#include "core/scenes/mmenu.h"
#include "field/player/map_player_controller.h"
#include "menu/frame/menu_manager.h"
#include "menu/save_load/save_slot_row.h"
#include "rules/game.h"
#include "saving/m_save_load.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/top_window_controller.h"
#include "ui/dialog/standard_dialogs.h"

using enum eMenuSaveLoadType;
using Text = SystemStringLabel;

namespace {

constexpr SELabel successSound = SELabel::SE_SYSTEM_016;

const SaveSlotHeader& HeaderOf(int slot) { return Rules::Game().saveSlotHeader.header[slot]; }

std::string Question(int slot, Text question, Language language) {
    const auto text = [&](Text label) { return Rules::Row(label).text.GetText(static_cast<int>(language)); };
    return fmt::format("<size=28>{}{}\n</size>{}", text(Text::LABEL_SAVELOAD_SLOT), SlotNumberText(slot),
                       text(question));
}

void ReportFailure(std::string_view jp, std::string_view en, Callback<> tapped = {}) {
    PlaySound(Sound::cancel);
    ShowNotice(jp, en, std::move(tapped));
}

}  // namespace

void ShowSaveFailure(Callback<> tapped) {
    const qLanguageText text = SaveFailure("セーブできませんでした。", "The game could not be saved.");
    ReportFailure(text.ja, text.en, std::move(tapped));
}

void Menu_State_SaveLoad::Build() {
    constexpr std::array captions{Text::BUTTON_SAVE, Text::BUTTON_LOAD};
    for (int id = 0; id < std::ssize(captions); ++id) {
        uiCommandButton[id]->SetText(captions[id]);
        uiCommandButton[id]->SetCallback({this, &Menu_State_SaveLoad::OnCommandButton}, id);
    }
    m_CommandView.Add(uiCommandAnimation);
    m_ListView.Add(list);
}

void Menu_State_SaveLoad::Open() {
    MSaveLoad::ReadHeaders();
    m_Entry = GlobalParam::I()->menuSaveLoadType;
    SetHeader(Text::SCENE_TITLE_SAVELOAD, {.home = m_Entry != Ending, .mainParam = m_Entry != TitleLoadSlotSelect});
    uiMenuPlayTime->Initialize();
    uiMenuPositionName->Initialize();
    if (m_Entry == SaveLoad)
        ShowCommands();
    else
        ShowSlots(m_Entry != TitleLoadSlotSelect && m_Entry != LoadSlotSelect);
}

void Menu_State_SaveLoad::PlayTimeAndPlace(eUIAnimationPlayType clip) {
    if (m_Entry == TitleLoadSlotSelect) return;
    for (const auto& panel : {uiMenuPlayTime->uiAnimation, uiMenuPositionName->uiAnimation})
        if (Menu_Manager::I()->topTimeAnimation)
            panel->StartAnimation(clip);
        else
            panel->SkipAnimation(clip);
}

void Menu_State_SaveLoad::ShowCommands() {
    TopWindow_Controller::I()->ChangeTitleName(Text::SCENE_TITLE_SAVELOAD);
    SetGuide(Text::ANNOUNCE_SAVELOAD01);
    SetView(m_CommandView);
}

void Menu_State_SaveLoad::ShowSlots(bool saving) {
    m_Saving = saving;
    TopWindow_Controller::I()->ChangeTitleName(saving ? Text::SCENE_TITLE_SAVE : Text::SCENE_TITLE_LOAD);
    SetGuide(Text::ANNOUNCE_SAVELOAD02);
    const auto bind = [this](int slot, Object& row, const auto& tap) {
        row.GetComponent<UIScrollSaveLoadChild>()->UpdateParam(
            HeaderOf(slot), slot, list->Selected(), m_Saving, tap,
            {this, &Menu_State_SaveLoad::OnSelectScrollListItemButton});
    };
    list->Initialize(GlobalDefine::SAVE_SLOT_MAX, Text::NONE, {bind});
    list->Select(0);
    SetView(m_ListView);
}

void Menu_State_SaveLoad::OnCommandButton(int id) {
    PlaySound(Sound::confirm);
    ShowSlots(id == 0);
}

void Menu_State_SaveLoad::OnSelectScrollListItemButton(int slot) {
    PlaySound(Sound::confirm);
    list->Select(slot);
    const Text question = !m_Saving                ? Text::TEXT_DIALOG_CHECK_LOAD
                          : HeaderOf(slot).enabled ? Text::TEXT_DIALOG_CHECK_OVERWRITE_SAVE
                                                   : Text::TEXT_DIALOG_CHECK_NEW_SAVE;
    const auto onAnswer = [this, slot](int answer) {
        if (answer != 1) return PlaySound(Sound::cancel);
        m_Saving ? Save(slot) : Load(slot);
    };
    AskYesNoText(Question(slot, question, Language::JP), Question(slot, question, Language::EN), {this, onAnswer});
}

void Menu_State_SaveLoad::Save(int slot) {
    if (!MSaveLoad::Save(slot, m_Entry == Ending, GlobalDefine::SAVE_BADGE_TOP)) return ShowSaveFailure();
    list->UpdateCall();
    PlaySound(successSound);
    if (m_Entry != ShopSaveSlotSelect) return;
    GameSystem::I()->SetEscapeCallback(nullptr);
    GlobalParam::I()->jewelShopSaveSlot = slot;
    ChangePage(eMenuState::SHOP);
}

// Loading starts the change to the saved scene, which removes the menu.
void Menu_State_SaveLoad::Load(int slot) {
    if (!MSaveLoad::Load(slot)) {
        list->UpdateCall();  // the slot now counts as empty
        return ReportFailure("このデータは壊れていて、読み込めませんでした。",
                             "This saved game is damaged and could not be loaded.");
    }
    GameSystem::I()->SetEscapeCallback(nullptr);
    PlaySound(successSound);
    if (auto* player = MapPlayerController::Find()) player->SetWarp(GlobalParam::I()->playerPosition);
}

void Menu_State_SaveLoad::Back() {
    if (m_Entry == TitleLoadSlotSelect || m_Entry == FieldSaveSlotSelect || m_Entry == Ending) return MMenu::EndMenu();
    if (m_Entry == SaveLoad && IsView(m_ListView)) return ShowCommands();
    ChangePage(eMenuState::TOP);
}
