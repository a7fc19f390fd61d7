#include "blacksmith/shop/town_02_state_day_change.h"

#include "blacksmith/frame/town_02_controller.h"
#include "blacksmith/rules/calendar.h"
#include "core/audio/sound_manager.h"
#include "core/scenes/scene_change_manager.h"
#include "rules/game.h"
#include "saving/m_save_load.h"
#include "script/scp_controller.h"
#include "tables/SceneFile.h"
#include "ui/animation/clips.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/bars/top_window_controller.h"

Routine Town_02_State_DayChange::Initialize() {
    SetActive(true);
    GameSystem::I()->SetEscapeCallback({this, [] {}});  // without any, the key would ask about the title
    Clips::Prepare(uiClockAnimation);
    uiClock->Stop();
    sky->Stop();
    TopWindow_Controller::I()->EndAnimation(true);
    KeyAnnounceButtonManager::I()->EndKeyButton();
    co_await Clips::Still(Ref(TopWindow_Controller::I()), Ref(KeyAnnounceButtonManager::I()));

    SceneChangeManager::I()->StartFadeIn();
    co_await SceneChangeManager::FadeEnd();
    Clips::Show(uiClockAnimation);
    co_await Clips::Still(uiClockAnimation);
    co_await StateBehaviour::Initialize();
    StartRoutine(_UpdateState());
}

Routine Town_02_State_DayChange::TurnClock() {
    uiClock->Play();
    sky->Play();
    const Ref<SoundObject> ticking = SoundManager::I()->PlaySE(SELabel::JIN_001);
    Calendar::Advance();
    co_await WaitUntil{
        [this, ticking] { return !uiClock->IsPlaying() && !sky->IsPlaying() && !(ticking && ticking->IsPlaying()); }};
}

Routine Town_02_State_DayChange::_UpdateState() {
    co_await WaitSeconds{0.25};
    co_await TurnClock();

    SoundManager::I()->PlayJingle(SELabel::JIN_007, Rules::Row(SceneFileLabel::TOWN_02).BGM, 1.0f);
    Town_02_Controller::I()->topBgmCheck = false;
    co_await WaitSeconds{0.5};
    Clips::Hide(uiClockAnimation);
    co_await Clips::Still(uiClockAnimation);
    SceneChangeManager::I()->StartFadeOut();
    co_await SceneChangeManager::FadeEnd();

    // The save comes last, so that it holds the new day.
    Calendar::ResetDailyLimits();
    ScpController::I()->FuncDayChange();
    MSaveLoad::AutoSaveAlways(GlobalDefine::SAVE_BADGE_TOP);
    co_await WaitSeconds{0.5};
    Town_02_Controller::I()->ChangeState(eTown02State::INIT);
}
