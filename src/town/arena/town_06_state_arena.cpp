/*
 * Leads the player from the arena buttons through a league list and a yes/no question to the
 * battle. Picking an arena fills m_Leagues, and the list's callbacks turn a row's index into a
 * league through that vector, so the two must change together. A yes saves, enters the league and
 * starts the battle over the covered scene. When the battle is destroyed, the scene is uncovered
 * and its figures are read again.
 */
#include "town/arena/town_06_state_arena.h"

#include "core/audio/play_sound.h"
#include "core/scenes/mmenu.h"
#include "rules/game.h"
#include "saving/m_save_load.h"
#include "tables/Arena.h"
#include "tables/SystemStringLabel.h"
#include "town/arena/arena_rules.h"
#include "town/arena/town_06_controller.h"
#include "ui/animation/clips.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/standard_dialogs.h"

using Text = SystemStringLabel;

namespace {

constexpr Catalog::Tab page[]{{.title = Text::LABEL_LIST_ARENALIST, .countColumn = Text::LABEL_LIST_ARENAPOINT}};

}  // namespace

void Town_06_State_Arena::BuildPanels() {
    Initialize_Arena();
    Clips::Prepare(uiArenaLagueAnimation);
    Initialize_TopWindow(Text::SCENE_TITLE_ARENA_ENTRY, Text::ANNOUNCE_ARENA01);
}

Routine Town_06_State_Arena::ShowPanels() {
    Clips::Show(uiArenaLagueAnimation);
    co_await Clips::Still(uiArenaLagueAnimation);
}

// The league list is not hidden here, because OnBack closes this state only while the list is not
// shown.
Routine Town_06_State_Arena::HidePanels() {
    Clips::Hide(uiArenaLagueAnimation);
    co_await Clips::Still(uiArenaLagueAnimation);
    m_List.Release();
}

void Town_06_State_Arena::Initialize_Arena() {
    Rules::ForEachLabel<ArenaLabel>([this](ArenaLabel arena) {
        // The sprite depends on the arena alone, while tint and touch also need an entry. An open
        // arena with no entry left thus keeps sprite 0 but cannot be pressed.
        const bool isOpen = ArenaRules::IsOpen(arena), canEnter = isOpen && ArenaRules::HasEntryLeft();
        // Labels count from 1 and the array from 0: the arena with label 1 has button 0.
        UIButton& button = *uiArenaLagueButton[arena - 1];
        button.SetSpriteNo(isOpen ? 0 : 1);
        button.GetObject().GetComponentInChildren<SpriteChanger>()->SetColor(ArenaTint(canEnter));
        button.SetText(Rules::Row(arena).LeagueNameText, ArenaTint(canEnter));
        button.SetCallback({this, &Town_06_State_Arena::OnCommandButton}, arena);
        button.SetInterractable(canEnter);
    });
}

void Town_06_State_Arena::OnCommandButton(int id) {
    PlaySound(Sound::confirm);
    Clips::Hide(uiArenaLagueAnimation);
    SetGuide(Text::ANNOUNCE_ARENA02);
    // The id is the arena's label, as given to SetCallback, and not the button's index. The
    // leagues are fetched before Open because the list's build callback reports their number.
    m_Leagues = ArenaRules::Leagues(static_cast<ArenaLabel>(id));
    m_List.Open(page, {.build = [this] { return static_cast<int>(m_Leagues.size()); },
                       .bind = [this](const auto& row) { BindRow(row); },
                       .select = [this](int index) { return ShowLeague(index); },
                       .confirm = [this](int index) { AskToFight(index); }});
    m_List.Show();
}

void Town_06_State_Arena::ReturnToArenas() {
    m_List.Hide();
    // The buttons are set again, since a battle may have used the last entry after they were
    // built.
    Initialize_Arena();
    Clips::Show(uiArenaLagueAnimation);
    SetGuide(Text::ANNOUNCE_ARENA01);
}

void Town_06_State_Arena::OnBack() {
    if (!m_List.IsShown()) return FacilityWorkState::OnBack();
    PlaySound(Sound::cancel);
    ReturnToArenas();
}

void Town_06_State_Arena::BindRow(const CatalogList::RowView& row) {
    const ArenaLeagueLabel league = m_Leagues[row.index];
    row->UpdateParam(league, row.index, row.selectNo, ArenaRules::IsOpen(league), row.tap);
}

int Town_06_State_Arena::ShowLeague(int index) {
    m_InfoArena->Initialize(m_Leagues[index]);
    return 0;
}

void Town_06_State_Arena::AskToFight(int index) {
    // Locked leagues have rows too, so a confirm on one has to be turned down here.
    if (!ArenaRules::IsOpen(m_Leagues[index])) return;
    PlaySound(Sound::confirm);
    DialogMessageManager::I()->buttonArea->InitializeYesNo();
    DialogMessageManager::I()->textTop->SetParam(Text::TEXT_DIALOG_ARENA_BATTLE);
    StartYesNoDialog({this, &Town_06_State_Arena::OnAnswer});
}

// The save comes before the entry is counted, so a fight that is broken off costs none.
void Town_06_State_Arena::OnAnswer(int answer) {
    if (answer == 0) return PlaySound(Sound::cancel);
    HideBars();
    MSaveLoad::AutoSave(GlobalDefine::SAVE_BADGE_BELOW_HEADER);
    // Enter must precede StartBattle, as it sets up the battle that is then opened. The league
    // comes from the list's selection and is not passed on by AskToFight, so the selection must
    // not move while the question is open.
    ArenaRules::Enter(m_Leagues[m_List.Selected()]);
    MMenu::StartBattle(false, {this, &Town_06_State_Arena::_BattleStartEnumerator},
                       {this, &Town_06_State_Arena::_BattleDestroyEnumerator}, nullptr);
}

Routine Town_06_State_Arena::_BattleStartEnumerator() {
    SetCovered(true);
    co_return;
}

// The screen is still dark.
Routine Town_06_State_Arena::_BattleDestroyEnumerator() {
    SetCovered(false);
    ArenaRules::Leave();
    // OnAnswer hid the bars, so the header, the back key and the key guide have to be bound and
    // shown again.
    ShowTopWindow();
    PlayMusicOfScene();
    Town_06_Controller::I()->UnionParamUpdate();
    m_List.Refresh();
    // Without an entry no league can be fought, so the list gives way to the arena buttons, which
    // then come back disabled.
    if (!ArenaRules::HasEntryLeft()) ReturnToArenas();
    // The loop lets one frame pass before its first test, which gives the clips started above time
    // to begin.
    do co_await NextFrame();
    while (m_List.isAnimation() || uiArenaLagueAnimation->isAnimation());
}
