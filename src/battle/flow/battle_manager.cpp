/*
 * Runs the battlefield around the battle's states: the two grids of cells, their cursors and
 * panels, effects with sound and shaking, and the speed of the clock. OnAwake collects the cells
 * and remembers the clock's speed, OnGameLoaded saves the game and enters the first state, Update
 * advances what changes by the frame, and OnDestroy undoes what would outlast the battle. Whatever
 * addresses a cell by coordinates goes through FindCell, which answers null outside the grid.
 */
#include "battle/flow/battle_manager.h"

#include <algorithm>

#include "battle/flow/battle_screen_view.h"
#include "battle/flow/hud/battle_command_buttons.h"
#include "battle/flow/hud/battle_name_window_manager.h"
#include "battle/flow/hud/battle_status_window_manager.h"
#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/game/global_param.h"
#include "core/scenes/scene_functions.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "saving/m_save_load.h"
#include "tables/Effect.h"
#include "tables/EnemyUnit.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

// The page number runs from 0 to 10 and then starts again at 0.
constexpr int statePages = 11;

// Flips the flag and derives the speed, the sound and the button from its new value. A caller that
// wants a certain mode has to look at the flag first, since a second call undoes the first.
void ToggleMode(bool& flag, eBattleSubCommandButton button, bool useSE) {
    flag = !flag;
    World::Current().clock.timeScale = flag ? GlobalDefine::BATTLE_AUTO_TIME_SCALE : GlobalDefine::BATTLE_TIME_SCALE;
    if (useSE) PlaySound(flag ? Sound::confirm : Sound::cancel);
    BattleSubCommandButtonManager::I()->ShowMode(button, flag);
}

}  // namespace

BattleManager::BattleManager() : BattleField(BattleScreenView()) {}

void BattleManager::OnAwake() {
    ScreenOwner::OnAwake();
    // Taken before a mode can change the speed, as RestoreTimeScale later puts this value back.
    timeScale = World::Current().clock.timeScale;
    for (std::size_t pos = 0; pos < enemyGridObject.size(); ++pos) {
        enemyGridObject[pos] = {m_EnemyCells[pos], m_EnemyCells[pos]->GetComponent<BattleCursorPoint3D>()};
        playerGridObject[pos] = {m_PlayerCells[pos], m_PlayerCells[pos]->GetComponent<BattleCursorPoint3D>()};
    }
}

void BattleManager::OnGameLoaded() {
    // Saved before battleEnable is set and the first state runs, so the slot holds the game as it
    // was before the battle. A failed save does not stop the battle; it is only remembered.
    m_HasSnapshot = MSaveLoad::Save(GlobalDefine::SAVE_BATTLE_SLOT, false, GlobalDefine::SAVE_BADGE_TOP);
    GlobalParam::I()->battleEnable = true;
    m_EnemyUnit = GlobalParam::I()->enemyUnitLabel;
    for (int pos = 0; pos < std::ssize(enemyGridObject); ++pos)
        for (const BattleGridSet& cell : {enemyGridObject[pos], playerGridObject[pos]})
            cell.point2D->Initialize({this, &BattleManager::OnTargetCursolClick}, pos);
    // Comes last, because the states may use the cells, which have to be initialized by then.
    ChangeState(BattleState::INIT);
}

void BattleManager::Update() {
    // Cleared before the states run, so that a sound claimed during this update stays claimed
    // until the next one.
    m_SoundsOfFrame.clear();
    ScreenOwner::Update();
    m_Shake.Step(*vibrationObject);
    TurnStatePages();
}

// Every way out of a battle ends here, the return to the title included.
void BattleManager::OnDestroy() {
    // Comes before the early return: the clock belongs to the world and needs its speed back even
    // when there is no GlobalParam any more.
    RestoreTimeScale();
    auto* game = GlobalParam::Find();
    if (!game) return;
    for (CharacterInfo& member : game->playerInfo) member.battleNo = -1;
}

void BattleManager::RestoreTimeScale() const { World::Current().clock.timeScale = timeScale; }

// Counts unscaled time, so the icons turn at the same pace whatever speed a mode sets. The
// members' windows are told the page while the name windows advance their own, so both have to be
// called together to stay in step.
void BattleManager::TurnStatePages() {
    m_StatePageTime += World::Current().clock.UnscaledDelta();
    if (m_StatePageTime <= GlobalDefine::BATTLE_STATE_ICON_PAGE) return;
    m_StatePageTime = 0;
    m_StatePage = (m_StatePage + 1) % statePages;
    for (int no = 0; no < std::ssize(playerList); ++no) BattleStatusWindowManager::I()->SetStatePage(no, m_StatePage);
    BattleNameWindowManager::I()->AddStatePage();
}

void BattleManager::PlayBGM() const {
    // A label of zero starts nothing and leaves the current music alone. m_EnemyUnit is set in
    // OnGameLoaded, so this must not be called earlier.
    if (const BGMLabel music = Rules::Row(m_EnemyUnit).BGM) SoundManager::I()->PlayBGM(music, 0.5f, 1);
}

void BattleManager::AllAtk(bool useSE) { ToggleMode(allAtkFlag, eBattleSubCommandButton::ATTACK, useSE); }
void BattleManager::AutoAtk(bool useSE) { ToggleMode(autoAtkFlag, eBattleSubCommandButton::AUTO, useSE); }

// Cells lie row by row, three to a row: x = 2, y = 1 is index 5. Callers may pass coordinates
// beyond the edge, as an area around a target can, and do nothing on null.
const BattleGridSet* BattleManager::FindCell(eCharacterType side, int x, int y) const {
    if (x < 0 || x > 2 || y < 0 || y > 2) return nullptr;
    return &(side == eCharacterType::Player ? playerGridObject : enemyGridObject)[x + 3 * y];
}

void BattleManager::SetCursorTarget(eCharacterType side, int x, int y, bool animation) {
    if (const auto* cell = FindCell(side, x, y)) cell->point2D->SetCursor(true, animation);
}

void BattleManager::SetCursorStolen(int x, int y) {
    if (const auto* cell = FindCell(eCharacterType::Enemy, x, y)) cell->point2D->SetStolenImage();
}

void BattleManager::SetCursorPanel(eCharacterType side, int x, int y, PanelColor color) {
    if (const auto* cell = FindCell(side, x, y)) cell->point3D->SetCursorPanel(color);
}

void BattleManager::SetCursorPanel(const CharacterInfo& chara, PanelColor color) {
    SetCursorPanel(chara.characterType, chara.BtlPosX, chara.BtlPosY, color);
}

void BattleManager::DelAllCursorPanel() {
    for (const auto* grid : {&enemyGridObject, &playerGridObject})
        for (const BattleGridSet& cell : *grid) {
            // The panel's object is switched off whole, but of point2D only the cursor, since the
            // HP gauge hangs there too and is hidden by DelHpGauge.
            cell.point3D->SetActive(false);
            cell.point2D->SetCursor(false, false);
        }
}

// Clearing first leaves the actor's panel as the only one. There must be an active character.
void BattleManager::MarkActor() {
    DelAllCursorPanel();
    SetCursorPanel(*activeChara, PanelColor::Red);
}

// The gauge belongs to the cell and not to the character. DelHpGauge finds it through the figure's
// cell as well, so the figure must still have the same cell when it is hidden.
void BattleManager::SetHpGauge(const CharacterInfo& chara, int now, int max) {
    BattleHpGaugeController& gauge = *FigureOf(chara).battleGridObject.point2D->hpGuageCon;
    gauge.SetActive(true);
    gauge.SetHp(now, max, false);
}

void BattleManager::DelHpGauge(const CharacterInfo& chara) {
    FigureOf(chara).battleGridObject.point2D->hpGuageCon->SetActive(false);
}

// Effects are drawn as coming from the left, where the enemies stand.
Object* BattleManager::CreateEffect(EffectLabel label, eCharacterType userSide, eCharacterType targetSide, int x, int y,
                                    bool isHeard) {
    const auto* cell = FindCell(targetSide, x, y);
    if (!cell) return nullptr;
    // An effect that is silent anyway claims nothing, thanks to the order of the two conditions.
    // If one effect appears on three cells in a frame, the first is heard and the other two are
    // mute.
    isHeard = isHeard && ClaimSound(Rules::Row(label).SE[0]);
    Object* effect = MFunc::CreateEffect(label, userSide, cell->point3D->parentObject, isHeard);
    if (!effect) return nullptr;
    // Mirrored for the party, which acts from the other side; multiplying keeps the size, so 1.5
    // becomes -1.5.
    if (userSide == eCharacterType::Player) effect->place.scale.x *= -1;
    if (const db::Effect& row = Rules::Row(label); row.VibrationTime > 0)
        m_Shake.Start(row.VibrationTime, {row.VibrationWidth, row.VibrationHeight}, row.VibrationDelay);
    return effect;
}

// True only for the first request for a sound since the last Update began.
bool BattleManager::ClaimSound(SELabel sound) {
    if (std::ranges::find(m_SoundsOfFrame, sound) != m_SoundsOfFrame.end()) return false;
    m_SoundsOfFrame.push_back(sound);
    return true;
}

void BattleManager::SetVibration(float seconds) {
    m_Shake.Start(seconds, {GlobalDefine::BATTLE_QUAKE_X, GlobalDefine::BATTLE_QUAKE_Y});
}

void BattleManager::ShowNotice(SystemStringLabel text, const CharacterInfo* about) {
    uiFuncWindowManager->SetParam(text, std::string(about ? MCharaParam::GetBattleIconName(*about) : ""), -1);
}

WaitUntil BattleManager::PopUpsEnd() const {
    return {[this] { return battleDamagePoolManager->IsIdle(); }};
}

// Also holds while a return to the title is under way, so that the battle does not go on once the
// dialog has closed for that reason.
WaitUntil BattleManager::DialogCloses() {
    return {[] { return !DialogMessageManager::I()->isActive() && !GameSystem::I()->isTitleReturn(); }};
}

// Steps through the targets in a circle: with three of them, 2 + 1 leads to 0 and 0 - 1 to 2. The
// choice then takes the same path as a tap on the target's cell, and targetNo is not changed here.
void BattleManager::OnNameWindowCursorClick(int step) {
    const auto& targets = targetList.charaList;
    if (targets.empty()) return;
    int index = targetNo + step;
    if (index < 0) index = static_cast<int>(targets.size()) - 1;
    if (index >= std::ssize(targets)) index = 0;
    OnTargetCursolClick(targets[index]->battleNo);
}
