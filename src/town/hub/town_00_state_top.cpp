/*
 * Shows the town map, lets its points appear one after another and sends the player on. Initialize
 * sets up the points while the state is transparent, fades in, plays the entrance and only then
 * accepts touches; while the opening's character creation runs, both entrance and touches are left
 * out. A tapped point leads to a scene change, except the dungeon, which switches the hub's state.
 * townList is filled by the entrance and used again to hide the same buttons.
 */
#include "town/hub/town_00_state_top.h"

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/m_quest.h"
#include "saving/m_save_load.h"
#include "tables/Town.h"
#include "tables/TownLabel.h"
#include "town/hub/dungeon_rules.h"
#include "town/hub/town_00_controller.h"
#include "ui/animation/clips.h"
#include "ui/bars/top_window_controller.h"

namespace {

using enum eTownPoint;

// Order of appearance only. The ids still follow eTownPoint, so HOME comes first here although its
// id is 1.
constexpr std::array showOrder{HOME, GUILD, HILL, SHOP, BAR, BATTLE, DUNGEON};
constexpr double firstPause = 0.2, pointPause = 0.04;  // seconds

// By point, without the dungeon.
constexpr std::array facilityScenes{SceneFileLabel::TOWN_01, SceneFileLabel::TOWN_02, SceneFileLabel::TOWN_03,
                                    SceneFileLabel::TOWN_04, SceneFileLabel::TOWN_05, SceneFileLabel::TOWN_06};

Town_00_Controller& Hub() { return *Town_00_Controller::I(); }

// Judged by the second party slot alone.
bool IsPartyCreated() { return Rules::Game().playerInfo[1].saveParam.mainJob != JobLabel::NONE; }

bool IsCreationRunning() {
    const eOpeningSeq opening = GlobalParam::I()->openingSeq;
    return opening == eOpeningSeq::PlayerCreate || opening == eOpeningSeq::CharaCreate;
}

}  // namespace

void Town_Controller_TownPoint::Initialize(UIButton::CallbackSelectID callback, int callback_id, bool icon_enable) {
    const db::Town* town = Excel::I()->GetDataTown(GetObject().Name(), false);
    GetObject().SetActive(town && MFunc::IfFlagParam(*town));
    uiButtonIcon->SetActive(icon_enable);
    // Also keeps the lines below from reading a null row, since a missing row has just made the
    // object inactive.
    if (!GetActive()) return;
    uiButton->SetText(town->TownMapName);
    uiButton->SetCallback(std::move(callback), callback_id);
    Clips::Prepare(uiButton);
}

Routine Town_00_State_Top::Initialize() {
    Hub().townAllButtonCanvas->takesTouches = false;
    SetActive(true);
    SetAlpha(0);
    if (IsPartyCreated()) MSaveLoad::AutoSaveAlways(GlobalDefine::SAVE_BADGE_BELOW_HEADER);
    // Read once before the waits, so both checks below agree even if the opening moves on
    // meanwhile.
    const bool creating = IsCreationRunning();
    Initialize_TopWindow();
    _Initialize_Base();
    co_await NextFrame();

    SetAlpha(1);
    PlayMusicOfScene();
    SceneChangeManager::I()->StartFadeIn();
    if (!creating) {
        TopWindow_Controller::I()->StartAnimation();
        co_await _StartAnimation_Base();
    }
    co_await Clips::Still(townList, Hub().menuButton);
    co_await SceneChangeManager::FadeEnd();
    if (!creating) {
        Hub().townAllButtonCanvas->takesTouches = true;
        MQuest::Quest_CheckEnd();
    }
    co_await StateBehaviour::Initialize();
}

Routine Town_00_State_Top::DestroyState() {
    _Destroy_Base();
    co_await Clips::Still(townList, Hub().menuButton);
    co_await StateBehaviour::DestroyState();
}

void Town_00_State_Top::Initialize_TopWindow() {
    TopWindow_Controller::I()->Initialize(Owner().info.title, nullptr, nullptr, IsPartyCreated());
    OfferDebugScreen({this, &Town_00_State_Top::Initialize_TopWindow});
    // Bound even without a party: with no handler, the back key would offer to return to the title.
    GameSystem::I()->SetEscapeCallback({this, [this] {
                                            if (IsPartyCreated()) OnMenu();
                                        }});
}

void Town_00_State_Top::_Initialize_Base() {
    Clips::Prepare(Hub().menuButton);
    Hub().menuButton->SetCallback({this, &Town_00_State_Top::OnMenu});
    // One index serves as array position, callback id and badge lookup, so townPoint has to be in
    // eTownPoint order.
    for (int id = 0; id < std::ssize(townPoint); ++id)
        At(townPoint, id)
            ->Initialize({this, &Town_00_State_Top::OnTownPointTap}, id, HasTownBadge(static_cast<ePoint>(id)));
    // The entrance only appends, so buttons left from an earlier visit would be listed twice.
    townList.clear();
}

Routine Town_00_State_Top::_StartAnimation_Base() {
    for (const ePoint id : showOrder)
        if (const auto& point = At(townPoint, id); point->GetActive()) townList.push_back(point->uiButton);
    // On a schedule: a frame is nearly as long as a pause, and waiting for whole frames would double them.
    const Clock& clock = World::Current().clock;
    // With all seven points open, the buttons come at 0.20, 0.24 and so on up to 0.44 seconds. The
    // loop then waits until 0.48 and the step after it until 0.52, when the menu button follows.
    // Hidden points are not in townList and take no slot.
    double due = clock.Time() + firstPause;
    const WaitUntil isDue{[&] { return clock.Time() >= due; }};
    co_await isDue;
    for (const auto& button : townList) {
        Clips::Show(button);
        due += pointPause;
        co_await isDue;
    }
    due += pointPause;
    co_await isDue;
    if (IsPartyCreated()) Clips::Show(Hub().menuButton);
}

void Town_00_State_Top::_Destroy_Base() {
    Clips::Hide(townList);
    if (IsPartyCreated()) Clips::Hide(Hub().menuButton);
}

void Town_00_State_Top::OnTownPointTap(int id) {
    Hub().townAllButtonCanvas->takesTouches = false;
    PlaySound(Sound::confirm);
    if (id == static_cast<int>(DUNGEON)) return OnDungeonPoint();
    _Destroy_Base();
    SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false);
    // The dungeon has to branch off above because this table ends at id 5. SHOP, for example, has
    // id 3 and leads to TOWN_04.
    Hub().StartRoutine(Hub().SceneChange(At(facilityScenes, id)));
}

// Opens the gate if the trip is unused or the TOWN_07 row names no script. Otherwise the script is
// queued and the hub goes back to INIT, whose NextScript picks it up, so it must be queued before
// the state changes.
void Town_00_State_Top::OnDungeonPoint() {
    const ScpLabel refusal = Rules::Row(TownLabel::TOWN_07).SCPFile[0];
    if (!DungeonRules::IsTripUsed() || refusal == ScpLabel::NONE) return Hub().ChangeState(eTown00State::DUNGEON);
    TopWindow_Controller::I()->EndAnimation(false);
    Hub().dungeonFlagEvent = refusal;
    Hub().ChangeState(eTown00State::INIT);
}

void Town_00_State_Top::OnMenu() {
    PlaySound(Sound::confirm);
    GlobalParam::I()->optionBackFunc = eOptionBackFunc::SYSTEM_TOP;
    GlobalParam::I()->menuTopEndFunc = eMenuTopEndFunc::CLOSE_DOWN;
    MMenu::StartMenu(eMenuState::TOP, true, {this, &Town_00_State_Top::OnMenuStartFadeOut},
                     {this, &Town_00_State_Top::OnMenuEndFadeOut}, nullptr);
}

Routine Town_00_State_Top::OnMenuStartFadeOut() {
    SetCovered(true);
    co_return;
}

Routine Town_00_State_Top::OnMenuEndFadeOut() {
    // Puts back this screen's header and escape handler before the map is uncovered.
    Initialize_TopWindow();
    SetCovered(false);
    co_return;
}
