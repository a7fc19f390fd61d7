#include "core/game/global_param.h"

#include <algorithm>

#include "core/game/game_system.h"
#include "core/packages/sprite_changer.h"
#include "core/scenes/overlay_scenes.h"
#include "engine/base/objects/world.h"
#include "engine/base/text/language.h"
#include "engine/stage/canvas/canvas.h"
#include "ports/field.h"
#include "ports/script.h"

namespace {

constexpr double longestPlayTime = 359999;  // 99:59:59

}  // namespace

void GlobalParam::laungageClass::Show() const {
    const bool isJapanese = CurrentLanguage() == Language::JP;
    if (sprite) sprite->ChangeSpriteDebug(isJapanese ? jp_no : en_no);
    if (image) image->SetSprite(isJapanese ? jp_sprite : en_sprite);
}

void GlobalParam::AddLaungage(laungageClass entry) {
    const auto known = std::find_if(laungageList.begin(), laungageList.end(), [&](const laungageClass& other) {
        return other.sprite == entry.sprite && other.image == entry.image;
    });
    if (known == laungageList.end())
        laungageList.push_back(std::move(entry));
    else
        *known = std::move(entry);
}

void GlobalParam::UpdateLanguageObject() {
    for (const auto& entry : laungageList) entry.Show();
}

void GlobalParam::RemoveLanguageObject() {
    std::erase_if(laungageList, [](const laungageClass& entry) { return !entry.sprite && !entry.image; });
}

void GlobalParam::OnAwake() {
    FollowScreen();
    Initialize();
}

void GlobalParam::FollowScreen() {
    const ScreenSize& screen = CurrentScreen();
    screenWidth = screen.pixels.x;
    screenHeight = screen.pixels.y;
    safeArea = screen.safeArea;
}

void GlobalParam::Update() {
    FollowScreen();
    if (std::exchange(m_Resume, false)) return;
    if (static_cast<float>(m_PlayTime) != CalendarTime) m_PlayTime = CalendarTime;  // a game was loaded
    m_PlayTime = std::min(m_PlayTime + World::Current().clock.UnscaledDelta(), longestPlayTime);
    CalendarTime = static_cast<float>(m_PlayTime);
}

void GlobalParam::OnPause(bool paused) {
    Ports::Script::OnPointerUp();
    Ports::Field::ResetStick();
    if (!paused) m_Resume = true;
}

void GlobalParam::ReleaseSpriteAtlasCache() {
    m_SystemAtlas01.Release();
    m_WeaponAtlas.Release();
}

Routine GlobalParam::DestroyMenu() { return UnloadOverlay(eSceneType::Menu); }

Routine GlobalParam::DestroyBattle(bool battle_enable) {
    co_await UnloadOverlay(eSceneType::Battle);
    battleEnable = battle_enable;
}

Routine GlobalParam::ReloadBattleScene() {
    GameSystem::I()->SetEventsystemEnable(false);
    GameSystem::I()->SetEscapeCallback(nullptr);
    SceneChangeManager::I()->StartFadeOut();
    co_await SceneChangeManager::FadeEnd();
    GameSystem::I()->ShowLoading(true);
    co_await DestroyBattle(true);
    co_await LoadOverlay(eSceneType::Battle);
    GameSystem::I()->HideLoading();
    co_await NextFrame();
}

void GlobalParam::Initialize() {
    if (Initialized()) return;
    GameState::Initialize();
    escapeCallback = nullptr;
    activeEvent.clear();
    activeForcusEvent.clear();
    openingSeq = eOpeningSeq::None;
    menuStartState = eMenuState::NONE;
    menuSaveLoadType = eMenuSaveLoadType::SaveLoad;
}
