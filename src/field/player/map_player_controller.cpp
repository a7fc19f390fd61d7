// The start of a visit to a map, its phases, and the camera.

#include "field/player/map_player_controller.h"

#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/packages/pool_resources.h"
#include "core/scenes/scene_change_manager.h"
#include "core/scenes/scene_functions.h"
#include "engine/base/at.h"
#include "engine/stage/view/map_camera.h"
#include "engine/walk/contacts.h"
#include "field/game_access.h"
#include "field/hud/command_bar.h"
#include "field/hud/field_hud.h"
#include "field/hud/minimap.h"
#include "field/map_controller.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_quest.h"
#include "script/scp_controller.h"
#include "tables/BGM.h"
#include "tables/BGMLabel.h"
#include "tables/Job.h"
#include "tables/SceneFile.h"

using Field::Game;

namespace {

Routine LoadAhead(const char* package, std::string path) {
    if (!path.empty()) co_await Pool_Resources::I().LoadAsync(package, path.substr(path.rfind('/') + 1));
}

Routine LoadBattleAssets() {
    for (int no = 0; no < static_cast<int>(Game().playerInfo.size()); ++no)
        if (const CharacterInfo* member = MCharaParam::GetForceCharaInfo(no)) {
            const auto& job = Excel::I()->GetData(member->saveParam.mainJob);
            co_await LoadAhead("battle_image", At(job.TemplatePath, member->saveParam.gen));
        }
    co_await LoadAhead("sound", Excel::I()->GetData(BGMLabel::BGM_BATTLE_01).FilePath);
}

bool IsPosition(glm::vec3 saved) {
    return saved != nowhere && !glm::any(glm::isnan(saved)) && !glm::any(glm::isinf(saved));
}

}  // namespace

void MapPlayerController::OnAwake() {
    distaceCheck = 0.6f;
    m_Collider = Body().GetComponent<ContactBody>();
    animator->onEnter.Add({this, &MapPlayerController::OnAnimationState});
    SetPlayerAndMapCameraActive(false);
    m_AwakeEnd = true;
}

Routine MapPlayerController::FinishStart() {
    co_await NextFrame();
    if (!GameSystem::Find() || GameSystem::I()->isLoad()) co_await NextFrame();
    m_StartEnd = true;
}

// A script that leaves for a town does not take the controls down itself.
void MapPlayerController::OnDestroy() {
    if (auto* hud = FieldMapUISetController::Find()) hud->SetActive(false);
}

void MapPlayerController::IInitializeStart(glm::vec2 area_pos, glm::vec2 dungeon_pos) {
    UpdateStart = false;
    m_Phase = ePhase::Initialize;
    StartRoutine(IInitialize(area_pos, dungeon_pos));
}

Routine MapPlayerController::IInitialize(glm::vec2 area_pos, glm::vec2 dungeon_pos) {
    SetMapCursorActive(false);
    GameSystem::I()->SetAppQualityLevel();
    qLib_MiniMap& minimap = *qLib_MiniMap::I();
    minimap.m_Target = &Body();
    minimap.Initialize3(area_pos, dungeon_pos);
    minimap.SetScreenShotPlane(MapController::I()->screenShot);
    minimap.m_UpdateStart = true;

    SetFreezeFlag(true, true);
    _Initialize();
    // A script that changes the map leads the camera until it ends.
    if (std::exchange(Game().mapInitEnable, true))
        SetCameraTarget(&Body());
    else
        SetCameraTarget(Position());
    SetPlayerAndMapCameraActive(true);
    FieldMapUISetController::I()->SetActive(true);

    ScpLabel script = ScpLabel::NONE;
    if (Field::IsScriptRunning()) {
        SetEventFlag(true);
        SetObstacleQuality(Avoidance::None);
    } else {
        script = PlaceAtArrival();
        if (script == ScpLabel::NONE && Game().activeSceneLabel != SceneFileLabel::NONE &&
            Game().dungeonLabel != DungeonLabel::NONE)
            co_await LoadBattleAssets();
    }
    Game().playerPosition = nowhere;
    FieldPosNameManager::I()->ShowCurrentPlace();
    ForgetMotion();
    if (m_WarpPosition == nowhere) m_Collider->SetEnabled(true);
    m_Phase = ePhase::StartWait;
    if (script != ScpLabel::NONE) StartScript(script);
    UpdateStart = true;
}

// The bar outlives the map, so every visit binds it anew.
void MapPlayerController::_Initialize() {
    MFunc::SetUIEnable(false);
    SetWalkFlag(false);
    MapCommandButonController::I()->Initialize({this, &MapPlayerController::OnCommandTap});
    MapCommandButonController::I()->SetOKButtonInteractable(false);
    FieldMapUISetController::I()->SetFieldNameActive(false);
    m_Collider->SetEnabled(false);
    SetObstacleQuality(Avoidance::Low);
}

// Returns the script that the arrival starts, if any.
ScpLabel MapPlayerController::PlaceAtArrival() {
    GlobalParam& game = Game();
    ScpLabel script = MFunc::CheckEvent(std::exchange(game.endEventLabel, EventListLabel::NONE));
    if (script != ScpLabel::NONE) {
        MoveStop(true);
        return script;
    }
    script = MapController::I()->SetMapPointLinkToPlayer(game.mapStartPoint);
    if (script == ScpLabel::NONE && IsPosition(game.playerPosition)) {
        MapController::I()->SetStartPosition(game.playerPosition, {game.playerRotation[0], game.playerRotation[1]});
        // The game is saved when a monster touches the player, so they are still in contact after loading. Whoever has
        // just lost that battle needs the time to read the map and choose Town or Menu.
        constexpr float secondsToGetAway = 5;
        game.enemyEncountTime = secondsToGetAway;
    }
    return script;
}

void MapPlayerController::StartScript(ScpLabel script) {
    ScpController::I()->SetData(script, {this, &MapPlayerController::OnSetFreezeFlagEnd});
}

void MapPlayerController::SetFreezeFlag(bool flag, bool enemy_flag) {
    m_NavMeshAgent->stopped = m_FreezeFlag = flag;
    if (enemy_flag && MapController::Find()) MapController::I()->SetEnemyFreeze(flag);
}

void MapPlayerController::OnFishingEnd() {
    MapCommandButonController::I()->StartAnimation(true);
    SetFreezeFlag(false, true);
}

void MapPlayerController::Update() {
    if (!UpdateStart || m_Phase == ePhase::Initialize || m_HandedOver || Game().battleEnable ||
        GameSystem::I()->isTitleReturn() || !MapController::Find() || !WarpFunc())
        return;
    switch (m_Phase) {
        case ePhase::StartWait:
            return UpdateStartWait();
        case ePhase::DungeonStart:
            return UpdateDungeonStart();
        case ePhase::PlayerInputStart:
            if (Field::IsDialogOpen()) return;
            ForgetMotion();
            SetFreezeFlag(false, true);
            SetEscapeCallBack_to_Menu();
            m_Phase = ePhase::Active;
            if (std::exchange(m_SavesOnceFree, false)) Field::AutoSave();
            return;
        case ePhase::Active:
            return Walk();
        default:
            return;
    }
}

void MapPlayerController::UpdateStartWait() {
    if (SceneChangeManager::I()->isFade()) return;
    if (Field::IsScriptRunning()) return WalkForScript();
    if (const BGMLabel music = Excel::I()->GetData(Game().activeSceneLabel).BGM; music != BGMLabel::NONE)
        SoundManager::I()->PlayBGM(music, 0.5f);
    SceneChangeManager::I()->StartFadeIn();
    GameSystem::I()->SetEscapeCallback({this, [] {}});  // without any, the key would ask about the title
    m_Phase = ePhase::DungeonStart;
}

void MapPlayerController::UpdateDungeonStart() {
    if (SceneChangeManager::I()->isFade()) return;
    if (Field::IsScriptRunning()) return WalkForScript();
    FieldMapUISetController& hud = *FieldMapUISetController::I();
    if (std::exchange(Game().fieldNameView, false)) {
        SetFreezeFlag(true, true);  // the callback of an opening script has released them
        hud.SetActive(true);
        StartRoutine(hud.fieldNameView());
    }
    if (hud.GetFieldNameActive()) return;

    FieldPosNameManager::I()->ShowCurrentPlace();
    hud.SetActive(true);
    MFunc::SetUIEnable(true);
    MapPadButtonTapSetting();
    MQuest::Quest_CheckEnd();
    m_Phase = ePhase::PlayerInputStart;
}

void MapPlayerController::SetCameraActive(bool flag) { m_CameraObject->GetObject().SetActive(flag); }

void MapPlayerController::SetPlayerAndMapCameraActive(bool flag) {
    Body().SetActive(flag);
    SetCameraActive(flag);
    if (!flag) UpdateStart = false;
}

void MapPlayerController::SetCameraTarget(Object* object) {
    if (object) SetCameraTarget(object->WorldPosition());
    m_CameraTarget = object;
}

void MapPlayerController::SetCameraTarget(glm::vec3 point) {
    m_CameraTarget = nullptr;
    m_CameraTargetPosition = point;
    PlaceCamera();
}

glm::vec3 MapPlayerController::GetTargetForcasPosition() const { return -m_CameraFocus->place.position; }

void MapPlayerController::PlaceCamera() {
    m_CameraObject->GetObject().SetWorldPosition(m_CameraTargetPosition + GetTargetForcasPosition());
}

void MapPlayerController::LateUpdate() {
    if (UpdateStart && m_CameraTarget) SetCameraTarget(m_CameraTarget.Get());
}
