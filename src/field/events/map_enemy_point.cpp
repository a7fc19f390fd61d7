/*
 * Runs a roaming monster from its table row and from a record in the global list that keeps its
 * group, place and whether it is alive. Refresh loads the figure, creates or restores the record
 * and sets m_Init, without which Update does nothing. Update then either counts down to a defeated
 * monster's return or lets it chase, rest and patrol, depending on whether colliderObject is
 * active. A contact leads into a battle, while taps wear the monster down until DeadEnemy and the
 * drops.
 */
#include "field/events/map_enemy_point.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>
#include <random>

#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "engine/walk/walk_space.h"
#include "field/events/map_drop_item.h"
#include "field/game_access.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "rules/drops.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "tables/Enemy.h"
#include "tables/EnemyEncount.h"
#include "tables/EnemyPoint.h"
#include "tables/EnemyUnit.h"

using Field::Game;

namespace {

// Patrols must not use up the saved random numbers.
float RandomAngle() {
    // Default-seeded and shared by all points, so each run of the program yields the same sequence
    // of whole degrees from 0 to 359.
    static std::minstd_rand generator;
    return glm::radians(static_cast<float>(generator() % 360));
}

bool HasBoss(EnemyUnitLabel unit) {
    return std::ranges::any_of(Excel::I()->GetData(unit).Enemy,
                               [](EnemyLabel enemy) { return Excel::I()->GetData(enemy).BossFlag; });
}

// Each slot is rolled on its own, so one enemy can give several drops. The chances are in tenths
// of a percent: 250 with a bonus of 50 becomes a check for 30 percent. The bonus also lifts slots
// without a drop, which the test of label_id then filters out.
void GetDrop(EnemyLabel label, std::vector<DropItemInfo>& drops) {
    const db::Enemy& enemy = Excel::I()->GetData(label);
    const int bonus = Field::IsHardMode() ? GlobalDefine::BATTLE_HARD_MODE_DROP : 0;
    for (std::size_t i = 0; i < enemy.DropPar.size(); ++i) {
        if (!RandomTableManager::I()->CheckRandomPercent((enemy.DropPar[i] + bonus) / 10)) continue;
        if (const DropItemInfo drop = Rules::DropOf(enemy, i); drop.label_id != 0) Rules::AddTo(drops, drop);
    }
}

// A drop has to pass two rolls: first the member's own SetPar, then the chance of the slot in
// GetDrop. The test for NONE comes first so that an empty place uses up no random number.
std::vector<DropItemInfo> RollDrops(EnemyUnitLabel label) {
    const db::EnemyUnit& unit = Excel::I()->GetData(label);
    std::vector<DropItemInfo> drops;
    for (std::size_t i = 0; i < unit.Enemy.size(); ++i)
        if (unit.Enemy[i] != EnemyLabel::NONE && RandomTableManager::I()->CheckRandomPercent(unit.SetPar[i]))
            GetDrop(unit.Enemy[i], drops);
    return drops;
}

}  // namespace

void MapEnemyPoint::LookUpRow() {
    // This place is the centre for patrols and for the chase limits, and the origin of the
    // positions kept in the record.
    m_StartPosition = GetObject().WorldPosition();
    m_EnemyPoint = Expect(Excel::I()->GetDataEnemyPoint(RowName(), true), "MapEnemyPoint", "EnemyPoint");
}

// The pointer leads into mapEnemyList itself, so writing through it changes the saved state. Do
// not hold it across anything that adds to the list or replaces it.
MapEnemyInfo* MapEnemyPoint::Record() const {
    if (!m_EnemyPoint) return nullptr;
    auto& records = Game().mapEnemyList;
    const auto found = std::ranges::find(records, m_EnemyPoint->EnemyPointLabel, &MapEnemyInfo::label);
    return found == records.end() ? nullptr : &*found;
}

void MapEnemyPoint::Refresh() {
    // LoadCharacter stands last so that a figure is loaded only for a point that passes the other
    // tests. If loading fails, the point is switched off like an absent one.
    const bool present = m_EnemyPoint && m_EnemyPoint->EnemyPointLabel != EnemyPointLabel::NONE &&
                         (!m_EnemyPoint->HardFlag || Field::IsHardMode()) && LoadCharacter();
    SetPresent(present);
    if (!present) return;
    SetCharaEnable(true);
    m_CharaController->SetDirect(initDirect);
    // This comes after SetPresent and SetCharaEnable, because Restore may have to switch a
    // defeated monster off again. Without a record the monster is new: its group is chosen here
    // and kept for later visits.
    if (MapEnemyInfo* record = Record())
        Restore(*record);
    else
        Game().mapEnemyList.push_back({m_EnemyPoint->EnemyPointLabel,
                                       MapPlayerController::GetEncountUnitLabel(m_EnemyPoint->Encount),
                                       m_CharaController->GetPosition(), m_CharaController->GetDirect(), true});
    m_CharaController->SetSpeed(m_EnemyPoint->MoveSpeed[0], m_EnemyPoint->MoveSpeed[1]);
    ShowUnit();
    // Also set for a defeated monster, since Update must run for its countdown.
    m_Init = true;
}

bool MapEnemyPoint::LoadCharacter() {
    // Refresh runs again after battles and menus, so the figure is loaded once and its start
    // position is not overwritten by a later one.
    if (m_CharaController) return true;
    m_CharaController = MapCharacterController::Load(m_EnemyPoint->FieldTemplatePath, &GetObject());
    if (!m_CharaController) return false;
    m_StartCharaPosition = m_CharaController->GetPosition();
    m_CharaController->SetPriority(GlobalDefine::ENEMY_PRIORITY_NORMAL);
    // The icon and the contact area hang on the body from now on, so they follow the monster
    // instead of staying at the point.
    if (m_MiniMapIcon) m_MiniMapIcon->GetObject().SetParent(&m_CharaController->Body());
    colliderObject->SetParent(&m_CharaController->Body());
    return true;
}

// A save may be damaged, or older than the map and its monsters.
void MapEnemyPoint::Restore(MapEnemyInfo& record) {
    // A group that the encounter no longer lists is replaced by a newly chosen one.
    if (!std::ranges::count(Excel::I()->GetData(m_EnemyPoint->Encount).Unit, record.unit))
        record.unit = MapPlayerController::GetEncountUnitLabel(m_EnemyPoint->Encount);
    if (!record.active) {
        SetEnable(eMapEventState::DISABLE);
        return SetCharaEnable(false);
    }
    const WalkMesh* mesh = WalkSpace::CurrentMesh();
    // The record holds a place relative to the point, but the mesh is asked in world coordinates.
    // With the point at (10, 0, 5) and a record of (2, 0, 1), the search is around (12, 0, 6), and
    // the point is subtracted again from the result. Without a mesh, or with no ground within
    // walkerRadius, the monster goes back to its start.
    const auto ground = mesh ? mesh->Nearest(m_StartPosition + record.position, walkerRadius) : std::nullopt;
    m_CharaController->SetPosition(ground ? *ground - m_StartPosition : m_StartCharaPosition);
    m_CharaController->SetDirect(record.direct);
}

// Call this whenever the record's group has changed, since the size, the icon and the quest mark
// all follow from it.
void MapEnemyPoint::ShowUnit() {
    const bool isBoss = Record() && HasBoss(Record()->unit);
    m_CharaController->SetLarge(isBoss);
    if (m_MiniMapIcon) m_MiniMapIcon->SetKind(isBoss ? "boss" : "enemy");
    CheckQuest();
}

void MapEnemyPoint::CheckQuest() {
    if (!m_CharaController || !m_CharaController->questIcon) return;
    const MapEnemyInfo* record = Record();
    m_CharaController->questIcon->SetActive(record && record->unit != EnemyUnitLabel::NONE &&
                                            MQuest::Quest_CheckGet(record->unit));
}

void MapEnemyPoint::SetFreezeFlag(bool flag) {
    // While the flag is set, Update and new contacts return at once, so the countdown to a return
    // stands still too.
    if (flag && m_CharaController) m_CharaController->MoveStop();
    m_FreezeFlag = flag;
}

void MapEnemyPoint::SetDirectFreezeFlag(bool flag) {
    if (m_CharaController) m_CharaController->SetDirectFreezeFlag(flag);
}

void MapEnemyPoint::SetCharaEnable(bool flag) {
    colliderObject->SetActive(flag);
    if (m_CharaController) m_CharaController->SetHide(!flag);
}

void MapEnemyPoint::SetEnemyInfo() {
    MapEnemyInfo* record = Record();
    if (!record || !m_CharaController) return;
    record->position = m_CharaController->GetPosition();
    record->direct = m_CharaController->GetDirect();
}

void MapEnemyPoint::DeadEnemy() {
    SetEnable(eMapEventState::DISABLE);
    SetCharaEnable(false);
    if (MapEnemyInfo* record = Record()) {
        record->active = false;
        // A RepopTime of 0 means that the monster does not come back, because CountDown works only
        // on values above zero.
        record->repopTime = m_EnemyPoint->RepopTime;
    }
    SetEnemyInfo();
}

float MapEnemyPoint::PlayerDistance() const {
    return glm::distance(MapPlayerController::I()->Position(), m_StartPosition);
}

void MapEnemyPoint::Update() {
    if (!m_Init || !m_CharaController || m_FreezeFlag) return;
    if (!colliderObject->IsActive()) CountDown();
    // Asked a second time because CountDown may just have brought the monster back, which then
    // roams in the same frame.
    if (!colliderObject->IsActive()) return;
    if (m_DamageTime > 0)
        m_DamageTime -= Field::FrameTime();
    else
        Roam();
}

void MapEnemyPoint::CountDown() {
    MapEnemyInfo* record = Record();
    if (!record || record->active || record->repopTime <= 0) return;
    record->repopTime -= Field::FrameTime();
    if (record->repopTime > 0) return;
    // The monster does not appear while the player is within its patrol radius. The time is set to
    // 0.1 and not left at zero or below, which would end the countdown for good; the test thus
    // repeats about every tenth of a second until the player has left.
    if (PlayerDistance() < m_EnemyPoint->MoveArea) {
        record->repopTime = 0.1f;
        return;
    }
    // The monster returns as a new one: its group is chosen again, its life is full and it stands
    // at its start. The group has to be in the record before ShowUnit reads it.
    record->active = true;
    record->unit = MapPlayerController::GetEncountUnitLabel(m_EnemyPoint->Encount);
    m_StopTime = 0;
    m_Life = fullLife;
    m_CharaController->MoveStop();
    m_CharaController->SetPosition(m_StartCharaPosition);
    m_CharaController->SetDirect(initDirect);
    m_CharaController->SetPriority(GlobalDefine::ENEMY_PRIORITY_NORMAL);
    SetEnable(eMapEventState::NON_ACTIVE);
    SetCharaEnable(true);
    ShowUnit();
}

void MapEnemyPoint::Roam() {
    MapCharacterController& monster = *m_CharaController;
    const db::EnemyPoint& row = *m_EnemyPoint;
    const float playerDistance = PlayerDistance();
    const bool coolsDown = Game().enemyEncountTime > 0;
    const auto homingRadius = [&] {
        // A stealth of 30 percent turns a HomingStart of 10 into 10 + 10 * 30 / -100 = 7. At 100
        // percent the radius is 0 and no chase can start.
        return row.HomingStart + row.HomingStart * static_cast<float>(MapController::I()->StealthPercent()) / -100;
    };
    if (!monster.SetPlayerTrackingFlag() && !coolsDown && playerDistance < homingRadius()) {
        monster.SetPlayerTrackingFlag(true);
        // Not counted down during the chase, so the monster rests this long after giving up before
        // it patrols again.
        m_StopTime = row.StopTime;
    }
    // The larger of the two distances decides, so both the player and the monster must stay near
    // the point. With a HomingMax of 12, a player at 8 and a monster at 13 end the chase.
    const bool inReach = std::max(playerDistance, monster.GetTargetDistance(m_StartPosition)) <= row.HomingMax;
    if (monster.SetPlayerTrackingFlag() && inReach && !coolsDown) return;

    monster.SetPlayerTrackingFlag(false);
    // A walk under way is finished first, so the rest is counted only while the monster stands.
    if (monster.IsMoveing()) return;
    if (m_StopTime > 0)
        m_StopTime -= Field::FrameTime();
    else
        Patrol();
}

void MapEnemyPoint::Patrol() {
    constexpr float searchRadius = 10;
    const float angle = RandomAngle();
    // The goal lies on the edge of the patrol circle, not inside it: an angle of 90 degrees and a
    // MoveArea of 4 give a point 4 units along z.
    const glm::vec3 target = m_StartPosition + glm::vec3(std::cos(angle), 0, std::sin(angle)) * m_EnemyPoint->MoveArea;
    const WalkMesh* mesh = WalkSpace::CurrentMesh();
    const auto ground = mesh ? mesh->Nearest(target, searchRadius) : std::nullopt;
    // m_StopTime stays used up here, so the next frame tries another angle.
    if (!ground) return;
    m_CharaController->SetMoveTarget(*ground);
    m_StopTime = m_EnemyPoint->StopTime;
}

void MapEnemyPoint::OnPlayerTriggerEnter() {
    MapPlayerController& player = *MapPlayerController::I();
    // OnPlayerTriggerStay calls this too, so a contact refused here still leads to a battle if the
    // player is touching the monster when the obstacle is gone.
    if (m_FreezeFlag || Game().enemyEncountTime > 0 || player.GetPhase() != MapPlayerController::ePhase::Active ||
        !Field::IsSceneIdle() || !GameSystem::I()->GetEventsystemEnable() || Field::IsDialogOpen())
        return;
    MapEnemyInfo* record = Record();
    if (!record || record->unit == EnemyUnitLabel::NONE) return;
    m_CharaController->SetPriority(GlobalDefine::ENEMY_PRIORITY_ENCOUNT);
    m_CharaController->MoveStop();
    if (Field::IsDebugSwitchOn(eDebugType::EncountSkip)) return DeadEnemy();

    // Comes before the record is marked inactive, while the monster still counts as alive.
    Field::AutoSave();
    record->active = false;
    record->repopTime = m_EnemyPoint->RepopTime;
    SetEnable(eMapEventState::PLAY);
    // Stops Update during the battle; the Refresh that follows it sets the flag again and finds
    // the record inactive, so the countdown begins.
    m_Init = false;
    // The time is shared by all points: while it is above zero, no monster starts a battle or a
    // chase.
    Game().enemyEncountTime = GlobalDefine::ENEMY_ENCOUNT_TIME;
    Game().enemyPointLabel = m_EnemyPoint->EnemyPointLabel;
    player.StartBattle(false, m_EnemyPoint->Encount, record->unit, this, EventListLabel::NONE);
}

void MapEnemyPoint::OnForcusTap() {
    if (!m_CharaController || !colliderObject->IsActive()) return;
    if (m_Life >= 1) {
        --m_Life;
        m_CharaController->KnockBack();
        // Update uses up this second before it calls Roam again, so the monster does not set off
        // at once.
        m_DamageTime = 1;
        return;
    }
    DeadEnemy();
    for (const DropItemInfo& drop : RollDrops(MapPlayerController::GetEncountUnitLabel(m_EnemyPoint->Encount))) {
        // Only the animation depends on the template: if none can be created, the item is still
        // added below.
        if (auto* pickUp = MapDropItem::Create(dropItemTemplate, m_CharaController->Body())) pickUp->Initialize(drop);
        MItem::AddItem(drop.type, drop.label_id, drop.num);
    }
}
