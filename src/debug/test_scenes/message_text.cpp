/*
 * Plays event scripts one at a time from a list with tabs. The two states hand over through
 * playScpLabel in the controller: LIST stores the chosen script and changes to INIT, which takes
 * the label out and starts the script, or returns to LIST if there is none. The list keeps only
 * the scripts of the shown tab, so a row's index is valid for that tab alone.
 */
#include "debug/test_scenes/message_text.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "core/game/global_param.h"
#include "core/scenes/scene_change_manager.h"
#include "debug/rules/party.h"
#include "rules/game.h"
#include "script/scp_controller.h"
#include "script/scp_scene.h"

namespace {

constexpr int scriptsPerTab = 50;
constexpr std::array tabCaptions{"000-050", "051-100", "101-150", "151-200", "201-250", "251-"};
constexpr int lastTab = tabCaptions.size() - 1;

}  // namespace

Routine MessageText_State_Init::Initialize() {
    GameSystem::I()->SetEventsystemEnable(true);
    GlobalParam& game = *GlobalParam::I();
    // A program that starts in this scene has no party for the scripts to speak of.
    if (!game.playerInfo[0].saveParam.mainJob) DebugParty::CreateStandIns();
    game.activeSceneLabel = SceneFileLabel::TOWN_TOP;
    game.messageTextTest = true;
    co_await StateBehaviour::Initialize();
}

void MessageText_State_Init::UpdateState() {
    // Waits until no script is running and the scene is ready, and does nothing more once a script
    // has been started.
    if (m_HasStartedScript || ScpController::I()->isEnable() || !ScpIsSceneReady()) return;
    auto& owner = *MessageText_Controller::I();
    // Taking the label out means it is tried only once. If SetData returns false, a later update
    // finds NONE and opens the list.
    const ScpLabel script = std::exchange(owner.playScpLabel, ScpLabel::NONE);
    if (!script) return owner.ChangeState(eMessageTestState::LIST);
    m_HasStartedScript = ScpController::I()->SetData(script, {});
    SceneChangeManager::I()->StartFadeIn();
}

std::vector<ScpLabel> MessageText_State_List::ScriptsOfTab(int tab) {
    std::vector<ScpLabel> scripts;
    Rules::ForEachLabel<ScpLabel>([&](ScpLabel label) {
        // Labels before MainEvent_001 come out negative and are left out. Offset 49 is on tab 0,
        // offset 50 on tab 1, and offset 300 would give tab 6, which is cut to the last tab, 5.
        const int number = label - ScpLabel::MainEvent_001;
        if (number >= 0 && std::min(number / scriptsPerTab, lastTab) == tab) scripts.push_back(label);
    });
    return scripts;
}

Routine MessageText_State_List::Initialize() {
    SetActive(true);
    Initialize_List();
    co_await NextFrame();
    SceneChangeManager::I()->StartFadeIn();
    co_await scrollParam.ShowAndWait();
    co_await SceneChangeManager::FadeEnd();
    co_await StateBehaviour::Initialize();
}

Routine MessageText_State_List::DestroyState() {
    co_await scrollParam.Close();
    co_await StateBehaviour::DestroyState();
}

void MessageText_State_List::Initialize_List() {
    // Only the number of these tabs matters here. Their captions are set on the window below,
    // after Open.
    static constexpr std::array<Catalog::Tab, tabCaptions.size()> tabs{};
    const auto build = [this] {
        // Rebuilt for the tab now shown, so that bind and Play index the same list.
        m_List = ScriptsOfTab(scrollParam.Tab());
        return static_cast<int>(m_List.size());
    };
    const auto bind = [this](const CatalogList::RowView& row) {
        row->UpdateParam(m_List[row.index], row.index, row.selectNo, true, row.tap);
    };
    scrollParam.Open(tabs, {build, bind, [](int) { return -1; }, [this](int index) { Play(index); }});

    UIScrollList& window = scrollParam.Window();
    window.InitializeTab();
    for (const char* caption : tabCaptions) window.AddDebugTab(caption);
    window.SetActiveTab(0);
}

void MessageText_State_List::Play(int index) {
    PlaySound(Sound::confirm);
    // Must be stored before INIT next updates, as it goes back to the list when it finds NONE.
    MessageText_Controller::I()->playScpLabel = m_List[index];
    MessageText_Controller::I()->ChangeState(eMessageTestState::INIT);
}
