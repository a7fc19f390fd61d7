#include "creation/chara_create_manager.h"

#include "core/audio/sound_manager.h"
#include "core/game/global_param.h"
#include "core/scenes/scene_change_manager.h"
#include "ui/bars/top_window_controller.h"

bool CharaCreate_Manager::IsHeroPass() { return GlobalParam::I()->openingSeq == eOpeningSeq::PlayerCreate; }

void CharaCreate_Manager::OnGameLoaded() {
    SetBackKey(nullptr);
    ScreenOwner::OnGameLoaded();
}

void CharaCreate_Manager::SetBackKey(Callback<> handler) {
    GameSystem::I()->SetEscapeCallback({this, [handler] { handler(); }});
}

void CharaCreate_Manager::FinishPass() {
    TopWindow_Controller::I()->EndAnimation(true);
    GameSystem::I()->SetEscapeCallback(nullptr);
    SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false);
    SceneChangeManager::I()->StartFadeOut();
    ChangeState(eCharaCreateState::END);
}

Routine CharaCreate_State_Init::Initialize() {
    for (const std::string& name : preloadPrefabs) World::Current().Instantiate(name, &hideCanvas->GetObject());
    CharaCreate_Manager::I()->LoadNames();
    // The scene change has silenced the script's music.
    if (const int music = SoundManager::I()->GetWantedBGMID(); music > 0) SoundManager::I()->PlayBGM(music, 0.5f);
    co_await StateBehaviour::Initialize();
}

void CharaCreate_State_Init::UpdateState() {
    CharaCreate_Manager& manager = *CharaCreate_Manager::I();
    if (manager.IsHeroPass()) {
        manager.BeginHero();
        manager.ChangeState(eCharaCreateState::CHARA);
    } else if (GlobalParam::I()->openingSeq == eOpeningSeq::CharaCreate) {
        manager.ChangeState(eCharaCreateState::CHARA_LIST);
    }
}

Routine CharaCreate_State_End::Initialize() {
    GlobalParam::I()->openingSeq = eOpeningSeq::End;
    co_await StateBehaviour::Initialize();
}
