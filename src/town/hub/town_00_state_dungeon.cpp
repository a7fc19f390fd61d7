/*
 * Runs the dungeon gate as a tabbed list with a detail panel and dialogs. BuildPanels fetches the
 * dungeons and hands the list its callbacks; selecting a row fills the panel, and confirming one
 * asks before the trip begins. The panel's buttons come back through DungeonInfoButton, which
 * opens a contents dialog or asks about the search skip. Dialog answers carry no dungeon, so the
 * handlers that need one read the list's current selection.
 */
#include "town/hub/town_00_state_dungeon.h"

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "engine/base/at.h"
#include "rules/m_quest.h"
#include "tables/SystemStringLabel.h"
#include "town/hub/dungeon_rules.h"
#include "town/hub/town_00_controller.h"
#include "town/hub/ui_info_dungeon.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/standard_dialogs.h"
#include "ui/lists/ui_scroll_list_child_one.h"

using Text = SystemStringLabel;

namespace {

constexpr std::array tabs{Catalog::Tab{Text::LIST_TAB_NORMAL, Text::LABEL_LIST_DUNGEON, Text::LABEL_LIST_DUNGEON_LV},
                          Catalog::Tab{Text::LIST_TAB_HARD, Text::LABEL_LIST_DUNGEON, Text::LABEL_LIST_DUNGEON_LV}};
constexpr auto setOutSound = SELabel::SE_SYSTEM_012, foundSound = SELabel::JIN_002;

void CloseListDialog() {
    PlaySound(Sound::confirm);
    DialogMessageManager::I()->EndDialog();
}

// `rows` is a member of `owner`.
template <class Row>
void OpenListDialog(const Living* owner, Text title, const std::vector<Row>& rows, Callback<> ok) {
    // Holds a reference to the rows, not a copy, so the vector must stay alive and unchanged while
    // the dialog is open.
    const auto bind = [&rows](int index, Object& row) {
        row.GetComponent<UIScrollListChild_One>()->UpdateParam(rows[static_cast<std::size_t>(index)]);
    };
    DialogMessageManager::I()->StartDialogList(title, static_cast<int>(rows.size()), {owner, bind}, std::move(ok),
                                               false);
}

}  // namespace

void Town_00_State_Dungeon::BuildPanels() {
    m_DungeonNList = DungeonRules::OpenDungeons(false);
    m_DungeonHList = DungeonRules::OpenDungeons(true);
    const auto bind = [this](const CatalogList::RowView& row) {
        row.object.GetComponent<UIScrollListChild_Dungeon>()->UpdateParam(DungeonAt(row.index), row.index, row.selectNo,
                                                                          row.tap);
    };
    // The hard tab is offered only when the hard list has rows; otherwise the span covers the
    // first tab alone. The callbacks ask Rows() at each call, which lets one set of them serve
    // both tabs.
    scrollParam.Open(std::span(tabs).first(m_DungeonHList.empty() ? 1 : 2),
                     {.build = [this] { return static_cast<int>(Rows().size()); },
                      .bind = bind,
                      .select = [this](int index) { return ShowDetails(index); },
                      .confirm = [this](int index) { AskToSetOut(index); }});
    Initialize_TopWindow(Text::SCENE_TITLE_TOWN, Text::ANNOUNCE_WORLDMAP01, HeaderButtons::Back);
}

Routine Town_00_State_Dungeon::ShowPanels() { return scrollParam.ShowAndWait(); }

Routine Town_00_State_Dungeon::HidePanels() {
    co_await scrollParam.Close();
    // The panel was made in the window just closed. Clearing the reference makes the next
    // ShowDetails create a new one.
    m_InfoDungeon = nullptr;
}

DungeonLabel Town_00_State_Dungeon::DungeonAt(int index) const { return At(Rows(), index); }

// Creates the panel on the first call and refills it afterwards. Gives -1 when there is no panel
// or the dungeon is locked, else 0.
int Town_00_State_Dungeon::ShowDetails(int index) {
    if (!m_InfoDungeon) m_InfoDungeon = scrollParam.Window().CreateInfoWindow<UIInfoDungeon>(dungeonInfoTemplate, 0);
    if (!m_InfoDungeon || !DungeonRules::IsOpen(DungeonAt(index))) return -1;
    m_InfoDungeon->Initialize(DungeonAt(index), {this, &Town_00_State_Dungeon::DungeonInfoButton});
    return 0;
}

void Town_00_State_Dungeon::AskToSetOut(int index) {
    // A locked row gives neither a sound nor a dialog.
    if (!DungeonRules::IsOpen(DungeonAt(index))) return;
    PlaySound(Sound::confirm);
    AskYesNo(Text::TEXT_DIALOG_CHECK_DUNGEON_SELECT, {this, &Town_00_State_Dungeon::OnSetOutAnswer});
}

void Town_00_State_Dungeon::OnSetOutAnswer(int answer) {
    if (answer == 0) return PlaySound(Sound::cancel);
    // SetOut spends the day's trip, so it runs only after a yes. The scene change needs the map it
    // returns.
    const SceneFileLabel map = DungeonRules::SetOut(DungeonAt(scrollParam.Selected()));
    if (map == SceneFileLabel::NONE) return;
    SoundManager::I()->StopBGM(0.2f);
    PlaySound(setOutSound);
    Town_00_Controller& hub = *Town_00_Controller::I();
    hub.StartRoutine(hub.SceneChange(map));
}

void Town_00_State_Dungeon::DungeonInfoButton(int id) {
    const DungeonLabel dungeon = DungeonAt(scrollParam.Selected());
    PlaySound(Sound::confirm);
    if (id == UIInfoDungeon::Materials)
        ShowContents(Text::LABEL_DIALOG_COLLECTION_TITLE, DungeonRules::Materials(dungeon));
    else if (id == UIInfoDungeon::Monsters)
        ShowContents(Text::LABEL_DIALOG_ENEMY_TITLE, DungeonRules::Monsters(dungeon));
    else
        AskYesNo(Text::TEXT_DIALOG_CHECK_SEARCH_SKIP, {this, &Town_00_State_Dungeon::OnSearchSkipAnswer});
}

void Town_00_State_Dungeon::ShowContents(Text title, std::vector<DungeonDialogInfo> rows) {
    // Moved into the member first, since the dialog reads the rows from there after this method
    // has returned.
    m_List = std::move(rows);
    OpenListDialog(this, title, m_List, {this, [] { CloseListDialog(); }});
}

void Town_00_State_Dungeon::OnSearchSkipAnswer(int answer) {
    if (answer == 0) return PlaySound(Sound::cancel);
    PlaySound(foundSound);
    DialogMessageManager::I()->CloseDialog();
    // Rolled once and kept, so the finds on show are the very ones granted when the dialog is
    // confirmed.
    m_SkipList = DungeonRules::RollSearchSkip(DungeonAt(scrollParam.Selected()));
    OpenListDialog(this, Text::LABEL_DIALOG_SEARCH_TITLE, m_SkipList,
                   {this, &Town_00_State_Dungeon::OnSearchSkipTaken});
}

void Town_00_State_Dungeon::OnSearchSkipTaken() {
    // The card has to be spent before Refresh, or the panel would still show the old count.
    DungeonRules::TakeSearchSkip(m_SkipList);
    scrollParam.Refresh();  // the panel shows the number of cards
    CloseListDialog();
    MQuest::Quest_CheckEnd();
}
