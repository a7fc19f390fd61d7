#pragma once

#include "core/common/singleton_component.h"
#include "field/figures/map_figure.h"
#include "tables/EnemyEncountLabel.h"
#include "tables/EnemyUnitLabel.h"
#include "tables/EventListLabel.h"
#include "tables/MapPointLinkLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/ScpLabel.h"

class MapCamera;
class MapEnemyPoint;
class MapPartsSearchPoint;
enum class eMenuState;

// The player on a map: the body and the camera, the phases of the visit, the commands of the bar, and the hand-over to
// the menu, to battles and to other maps. One per map scene.
class MapPlayerController final : public SingletonComponent<MapPlayerController, MapFigure> {
public:
    enum class ePhase {
        None,
        Initialize,
        StartWait,     // for an opening script; then music and the fade-in
        DungeonStart,  // for the fade and the banner; then the controls
        PlayerInputStart,
        Active
    };

    // The visit: map_player_controller.cpp.
    bool AwakeEnd() const { return m_AwakeEnd; }
    bool StartEnd() const { return m_StartEnd; }
    void IInitializeStart(glm::vec2 area_pos, glm::vec2 dungeon_pos);
    ePhase GetPhase() const { return m_Phase; }
    void SetPhase(ePhase phase) { m_Phase = phase; }
    bool GetInit() const { return UpdateStart && m_WarpPosition == nowhere; }

    // A frozen player ignores the stick, taps and buttons, but still follows waypoints.
    bool IsFrozen() const { return m_FreezeFlag; }
    void SetFreezeFlag(bool flag, bool enemy_flag);
    void OnSetFreezeFlagEnd() { SetFreezeFlag(false, true); }
    void OnFishingEnd();
    void StartScript(ScpLabel script);  // releases the player at its end

    Object& GetPlayerObject() const { return Body(); }
    Object* GetNpcObjectParent() const { return m_NpcParent; }
    void SetMapCursorActive(bool flag) { m_MapCursor->SetActive(flag); }

    void SetCameraActive(bool flag);
    void SetPlayerAndMapCameraActive(bool flag);
    void SetCameraTarget(Object* object);
    void SetCameraTarget(glm::vec3 point);
    glm::vec3 GetCameraPosition() const { return m_CameraTargetPosition; }
    glm::vec3 GetTargetForcasPosition() const;  // from the point it looks at to the camera

    // Walking: movement.cpp.
    void Arrive(glm::vec3 position, glm::vec2 direct);  // a warp that falls back on the map's start
    void SetWarp(glm::vec3 position) override;          // is dropped if there is no ground near it
    void AddMoveTarget(glm::vec3 position) override;
    void MoveStop(bool set_freeze);
    void SetEventFlag(bool flag) { animator->SetBool("isEvent", flag); }
    void SetMiningTrigger(MapPartsSearchPoint* point);
    void SetMiningMode(int mode);

    // The command bar, the menu and the recovery: commands.cpp.
    void OnCommandTap(int id);
    void OnMapMenuButtonTap();
    void SetEscapeCallBack_to_Menu();
    void OnMapPadButtonTap();
    void MapPadButtonTapSetting();
    void OnDebug();
    void GiveControlBack();  // releases player and monsters, unlocks the facing, and binds the back key to the menu

    // Battles and other maps: departures.cpp. StartBattle returns false, and changes nothing, without a unit or while
    // the screen fades.
    static EnemyUnitLabel GetEncountUnitLabel(EnemyEncountLabel encount_label);
    bool StartBattle(bool auto_save, EnemyEncountLabel enemyEncountLabel, EnemyUnitLabel enemyUnitLabel,
                     MapEnemyPoint* enemyPoint, EventListLabel endEvent);
    bool StartBattle(bool auto_save, EnemyEncountLabel enemyEncountLabel, MapEnemyPoint* enemyPoint,
                     EventListLabel endEvent);
    void MapJump(MapPointLinkLabel mapPointLinkLabel);
    void ReturnJump();
    void OnWorldMapDialog(bool flag);
    bool IsHandedOver() const { return m_HandedOver; }  // from the launch of an overlay scene until it has gone

    void OnAwake() override;
    void Start() override { StartRoutine(FinishStart()); }
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

    void Fields(auto& f) {
        MapFigure::Fields(f);
        f("m_CameraObject", m_CameraObject);
        f("m_CameraFocus", m_CameraFocus);
        f("m_MapCursor", m_MapCursor);
        f("m_NpcParent", m_NpcParent);
    }

    bool UpdateStart = false;

private:
    Routine FinishStart();
    Routine IInitialize(glm::vec2 area_pos, glm::vec2 dungeon_pos);
    void _Initialize();
    ScpLabel PlaceAtArrival();
    void UpdateStartWait();
    void UpdateDungeonStart();
    void PlaceCamera();

    bool WarpFunc();
    void WalkForScript();
    void Walk();
    bool CanSteer() const;
    bool WalkByStick();
    bool WalkByTap();
    void OnAnimationState(const AnimationState& state);
    Routine Gather();

    void PadStateReset();
    void _OnMapOKButtonTap();
    void _OnMapSaveTap();
    void _OnMapRecoveryTap();
    void HandOver();
    void OpenMenu(eMenuState page);
    Routine _MenuStartEnumerator();
    Routine _MenuDestroyEnumerator();
    void _MenuEnd();

    Routine _BattleStartEnumerator();
    Routine _BattleDestroyEnumerator();
    void _BattleEnd();
    void OnExitButtonTap();
    void _ReturnDialogView();

    Ref<MapCamera> m_CameraObject;
    Ref<Object> m_CameraFocus;  // a child of the camera: the point that is kept on the target
    Ref<Object> m_MapCursor, m_NpcParent;

    Ref<Object> m_CameraTarget;
    glm::vec3 m_CameraTargetPosition{0};
    ePhase m_Phase = ePhase::None;
    glm::vec2 m_JoystickPosition{0};  // of the last stick step
    float m_MoveCount = 0;            // seconds until the marker of a tap is hidden
    bool m_FingerSteers = false;      // it touched the screen while the player could walk
    int m_MiningMode = 0;
    Ref<MapPartsSearchPoint> m_SearchPoint;
    MapPointLinkLabel m_NextMapStartPoint = MapPointLinkLabel::NONE;  // kept while the way to town is offered
    SceneFileLabel m_NextMapLabel = SceneFileLabel::NONE;
    bool m_AwakeEnd = false, m_StartEnd = false;
    bool m_FreezeFlag = true;
    bool m_HandedOver = false;
    bool m_WarpFallsBack = false;
    bool m_SavesOnceFree = false;  // a fight and its scene are over
};
