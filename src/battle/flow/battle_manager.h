#pragma once

#include <array>
#include <map>

#include "battle/flow/view/battle_cursor_points.h"
#include "battle/flow/view/battle_damage_pool_manager.h"
#include "battle/flow/view/screen_shake.h"
#include "battle/rules/battle_field.h"
#include "core/scenes/screen_owner.h"
#include "tables/EnemyUnitLabel.h"
#include "ui/dialog/ui_func_window.h"

enum class BattleState {
    INIT,
    TURN,
    PLAYER,
    PLAYER_ATK,  // reserved
    PLAYER_SKILL,
    PLAYER_ITEM,
    ACT_START,
    ACT_ATK,
    ACT_SKILL,
    ACT_ITEM,
    ACT_ESC,
    ACT_BOOST,  // reserved
    ACT_AI,
    ACT_END,
    RESULT,
    LOSE,
    PLAYER_AI,
    MAX
};

class BattleCharacterController;

// What shows a combatant.
struct CombatantFigure {
    BattleGridSet battleGridObject;
    Ref<BattleCharacterController> battleCharacterController;
};

// The controller of the scene "Battle": its states, its two grids and the battle that the rules work on.
class BattleManager final : public ScreenOwner<BattleManager, BattleState>, public BattleField {
public:
    using ScreenOwner::I;
    BattleManager();

    EnemyUnitLabel GetEnemyUnitLabel() const { return m_EnemyUnit; }
    void PlayBGM() const;
    bool HasSnapshot() const { return m_HasSnapshot; }  // the retry slot holds the start of this battle
    void RestoreTimeScale() const;

    // The automatic modes. Each call toggles one.
    void OnAllAtk() { AllAtk(true); }
    void OnAutoAtk() { AutoAtk(true); }
    void AllAtk(bool useSE);
    void AutoAtk(bool useSE);
    bool IsAutomatic() const { return allAtkFlag || autoAtkFlag; }

    // Cell (x, y) of the party's grid for Player, else of the enemies'. Null outside the grid.
    const BattleGridSet* FindCell(eCharacterType side, int x, int y) const;
    void SetCursorTarget(eCharacterType side, int x, int y, bool animation);
    void SetCursorStolen(int x, int y);
    void SetCursorPanel(eCharacterType side, int x, int y, PanelColor color);
    void SetCursorPanel(const CharacterInfo& chara, PanelColor color);
    void DelAllCursorPanel();
    void MarkActor();  // clears both grids, then colours the cell of activeChara red
    void SetHpGauge(const CharacterInfo& chara, int now, int max);  // shows the bar, without animation
    void DelHpGauge(const CharacterInfo& chara);

    Object* CreateEffect(EffectLabel label, eCharacterType userSide, eCharacterType targetSide, int x, int y,
                         bool isHeard = true);
    // True for the first request of a sound in a frame. A spell on nine targets must not be nine times as loud.
    bool ClaimSound(SELabel sound);
    void SetVibration(float seconds);
    void ShowNotice(SystemStringLabel text, const CharacterInfo* about = nullptr);
    WaitUntil PopUpsEnd() const;
    // The back key may have opened the question about returning to the title. If the answer is yes, this never ends.
    static WaitUntil DialogCloses();

    void OnTargetCursolClick(int pos) { setBlueCursorPosCallback(pos); }
    void OnNameWindowCursorClick(int step);

    void OnAwake() override;
    void Update() override;
    void OnDestroy() override;

    void Fields(auto& f) {
        ScreenOwner::Fields(f);
        f("backGroundImage", backGroundImage);
        f("enemyGridObject", m_EnemyCells);
        f("playerGridObject", m_PlayerCells);
        f("uiFuncWindowManager", uiFuncWindowManager);
        f("battleDamagePoolManager", battleDamagePoolManager);
        f("vibrationObject", vibrationObject);
    }
    static void Handlers(auto& h) { h("OnNameWindowCursorClick", &BattleManager::OnNameWindowCursorClick); }

    Ref<Image> backGroundImage;
    std::array<BattleGridSet, 9> enemyGridObject, playerGridObject;  // cell x + 3 * y; row 0 is the front
    Ref<UIFuncWindowManager> uiFuncWindowManager;
    Ref<BattleDamagePoolManager> battleDamagePoolManager;
    Ref<Object> vibrationObject;

    // The command input. -1 means none.
    std::vector<CharacterInfo*> backCharaList;       // commanded in this round, in order
    int targetNo = -1;                               // index into targetList
    int targetPosX = -1, targetPosY = -1;            // the cell aimed at
    int targetPosEnemyX = -1, targetPosEnemyY = -1;  // the enemy last chosen for an attack in this round
    Callback<int> setBlueCursorPosCallback;          // of the current input state; takes a cell number

    bool resultEscape = false;
    bool allAtkFlag = false, autoAtkFlag = false;
    std::map<const CharacterInfo*, CombatantFigure> figures;

private:
    void OnGameLoaded() override;
    void TurnStatePages();

    std::array<Ref<BattleCursorPoint2D>, 9> m_EnemyCells, m_PlayerCells;
    EnemyUnitLabel m_EnemyUnit = EnemyUnitLabel::NONE;
    bool m_HasSnapshot = false;
    float timeScale = 1;  // before the battle
    ScreenShake m_Shake;
    std::vector<SELabel> m_SoundsOfFrame;
    float m_StatePageTime = 0;  // real seconds since the status icons turned their page
    int m_StatePage = 0;
};

inline BattleManager& Battle() { return *BattleManager::I(); }

// Empty before the combatant has come and after the battle.
inline CombatantFigure& FigureOf(const CharacterInfo& chara) { return Battle().figures[&chara]; }
