// The ways off the map: into a battle and back, to another map, and to town.

#include <algorithm>

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "core/scenes/scene_functions.h"
#include "field/events/map_enemy_point.h"
#include "field/game_access.h"
#include "field/hud/field_hud.h"
#include "field/hud/minimap.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "rules/m_func.h"
#include "rules/m_quest.h"
#include "tables/EnemyEncount.h"
#include "tables/MapPointLink.h"
#include "tables/SceneFile.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"

using Field::Game;

namespace {

void LeaveFor(SceneFileLabel scene) {
    PlaySound(SELabel::SE_SYSTEM_012);
    Game().activeEvent.clear();
    SceneChangeManager::I()->SceneChange(Excel::I()->GetData(scene).SceneName, false);
}

}  // namespace

EnemyUnitLabel MapPlayerController::GetEncountUnitLabel(EnemyEncountLabel encount_label) {
    const auto& row = Excel::I()->GetData(encount_label);
    if (encount_label == EnemyEncountLabel::NONE || row.Unit.empty()) return EnemyUnitLabel::NONE;
    const auto weight = [&](std::size_t i) { return std::max(0, row.Par[i]); };
    int sum = 0;
    for (std::size_t i = 0; i < row.Unit.size(); ++i) sum += weight(i);
    int roll = RandomTableManager::I()->GetRange(0, sum);
    for (std::size_t i = 0; i < row.Unit.size(); ++i)
        if ((roll -= weight(i)) < 0) return row.Unit[i];
    return row.Unit[0];
}

bool MapPlayerController::StartBattle(bool auto_save, EnemyEncountLabel enemyEncountLabel, MapEnemyPoint* enemyPoint,
                                      EventListLabel endEvent) {
    return StartBattle(auto_save, enemyEncountLabel, GetEncountUnitLabel(enemyEncountLabel), enemyPoint, endEvent);
}

bool MapPlayerController::StartBattle(bool auto_save, EnemyEncountLabel enemyEncountLabel,
                                      EnemyUnitLabel enemyUnitLabel, MapEnemyPoint* enemyPoint,
                                      EventListLabel endEvent) {
    const bool canLaunch = Field::IsSceneIdle() || SceneChangeManager::I()->isFadeWait();
    if (enemyUnitLabel == EnemyUnitLabel::NONE || !canLaunch) return false;
    GlobalParam& game = Game();
    game.enemyUnitBGName = Excel::I()->GetData(enemyEncountLabel).BattleBGName[Field::IsHardMode() ? 1 : 0];
    game.enemyUnitLabel = enemyUnitLabel;
    game.mapEnemyPoint = enemyPoint;
    game.endEventLabel = endEvent;
    HandOver();
    MMenu::StartBattle(auto_save, {this, &MapPlayerController::_BattleStartEnumerator},
                       {this, &MapPlayerController::_BattleDestroyEnumerator},
                       {this, &MapPlayerController::_BattleEnd});
    return true;
}

Routine MapPlayerController::_BattleStartEnumerator() {
    co_await _MenuStartEnumerator();
    if (MapEnemyPoint* enemy = Game().mapEnemyPoint) enemy->DeadEnemy();
}

Routine MapPlayerController::_BattleDestroyEnumerator() {
    MapController::I()->CheckEnemyQuest();
    co_await _MenuDestroyEnumerator();
}

void MapPlayerController::_BattleEnd() {
    const ScpLabel script = MFunc::CheckEvent(std::exchange(Game().endEventLabel, EventListLabel::NONE));
    if (script != ScpLabel::NONE) {
        m_HandedOver = false;
        FieldMapUISetController::I()->SetActive(false);
        qLib_MiniMap::I()->CanvasDisable();
        MoveStop(true);
        m_Phase = ePhase::StartWait;
        m_SavesOnceFree = true;
        StartScript(script);
        UpdateStart = true;
        return;
    }
    _MenuEnd();
    if (MapEnemyPoint* enemy = std::exchange(Game().mapEnemyPoint, nullptr))
        enemy->InitSet();
    else
        MFunc::SetUIEnable(true);  // the script that began the battle has hidden the controls
    MQuest::Quest_CheckEnd();
}

void MapPlayerController::MapJump(MapPointLinkLabel mapPointLinkLabel) {
    if (m_Phase != ePhase::Active || m_FreezeFlag) return;
    const auto& link = Excel::I()->GetData(mapPointLinkLabel);
    const auto& dest = Excel::I()->GetData(link.ToMapPointLinkLabel);
    if (!Field::IsSceneIdle() || Excel::I()->GetData(dest.SceneFileLabel).SceneName.empty())
        return SetEscapeCallBack_to_Menu();
    if (link.MapPointLinkLabel == link.ToMapPointLinkLabel)
        Log::Error("マップポイントリンクシート の ラベル名 と 移動先 が同じです");

    if (dest.SceneFileLabel == SceneFileLabel::TOWN_TOP) {
        m_NextMapStartPoint = link.ToMapPointLinkLabel;
        m_NextMapLabel = SceneFileLabel::TOWN_TOP;
        GameSystem::I()->SetEscapeCallback(nullptr);
        return _ReturnDialogView();
    }
    GlobalParam& game = Game();
    game.mapStartPoint = link.ToMapPointLinkLabel;
    game.activeSceneLabel = dest.SceneFileLabel;
    const std::array<glm::vec2, 5> facings{{GetDirect(), {0, 1}, {1, 0}, {0, -1}, {-1, 0}}};
    if (const auto facing = static_cast<std::size_t>(dest.Direct); facing < facings.size())
        game.mapStartPointRotation = facings[facing];
    MapController::I()->SetEnemyInfo();
    LeaveFor(dest.SceneFileLabel);
    MoveStop(true);
}

void MapPlayerController::ReturnJump() {
    Game().worldMapPosition = MapPointLinkLabel::TOWN_TOP;
    MapJump(MapPointLinkLabel::TOWN_TOP);
}

// Unlike the other buttons, it also works while the player is mining.
void MapPlayerController::OnExitButtonTap() {
    const bool isFree = m_Phase == ePhase::Active && !m_HandedOver && (!m_FreezeFlag || m_MiningMode > 0);
    if (isFree && Field::IsSceneIdle() && !Field::IsScriptRunning() && !Field::IsDialogOpen()) _ReturnDialogView();
}

void MapPlayerController::_ReturnDialogView() {
    PlaySound(Sound::confirm);
    MoveStop(true);
    DialogMessageManager& dialog = *DialogMessageManager::I();
    dialog.buttonArea->InitializeYesNo();
    dialog.textMiddle->SetParam(SystemStringLabel::TEXT_DIALOG_CHECK_DUNGEON_EXIT);
    dialog.StartDialog(SystemStringLabel::LABEL_DIALOG_CHECK_TITLE, 0,
                       {this, [this](int answer) { OnWorldMapDialog(answer != 0); }}, true);
}

void MapPlayerController::OnWorldMapDialog(bool flag) {
    if (!flag) {
        PlaySound(Sound::cancel);
        DialogMessageManager::I()->EndDialog();
        SetFreezeFlag(false, true);
        return SetEscapeCallBack_to_Menu();
    }
    Field::AutoSave();
    Game().mapStartPoint = m_NextMapStartPoint;
    Game().activeSceneLabel = m_NextMapLabel;
    SoundManager::I()->StopBGM(0.2f);
    Game().mapEnemyList.clear();
    LeaveFor(SceneFileLabel::TOWN_TOP);
}
