#pragma once

#include <array>
#include <deque>
#include <vector>

#include "rules/list_rows.h"
#include "state/character.h"

class BattleView;

// Whom a skill or item aims at: the values of their Target column. As a side to search, ENEMY means the enemies and
// every other value the party.
enum class TARGET_TYPE { ENEMY, PLAYER, PLAYER_NOT_MY, PLAYER_ONLY_MY, NONE };

// The kind of action the AI chose. ESC_CHECK, BST_PWUP, BST_HEAL and END are the steps that carry it out.
enum class AI_FUNC { ATK, SKL, DEF, ESC, ESC_CHECK, BST, BST_PWUP, BST_HEAL, END };

// The categories between which the AI chooses.
enum class eAIFuncType {
    Heal,
    Resurrection,
    Attack,
    AttackSkill,
    MagicSkill,
    Buff,
    DeBuff,
    Summon,
    Defense,
    Escape,
    Kill,
    Max
};

// The combatants that a command can reach or is aimed at.
struct BattleTargetList {
    int x = 0, y = 0;  // the cell that the AI last aimed at
    std::vector<CharacterInfo*> charaList;
};

struct AITargetList {
    std::vector<AITargetInfo> list;
};

// A battle in progress, as plain data that the rules and the battle screen share. The rules work on the one that was
// created last. Pointers to combatants, fallen enemies included, stay valid for as long as it exists.
class BattleField {
public:
    BattleField();                            // shows nothing
    explicit BattleField(BattleView& shown);  // the view must outlive the battle
    ~BattleField();
    BattleField(const BattleField&) = delete;
    BattleField& operator=(const BattleField&) = delete;

    static BattleField* I();  // null outside a battle

    // Puts an enemy on a cell (x + 3 * y). Returns null and logs an error for NONE.
    CharacterInfo* CreateEnemy(EnemyLabel label, int pos, int lv);
    // Puts a member on its cell of the formation.
    void CreatePlayer(CharacterInfo& member);

    bool GetEscapeEnable() const;
    // The party for Player, the enemies for any other type.
    const std::vector<CharacterInfo*>& Side(eCharacterType side) const;
    int CountStanding(eCharacterType side) const;

    BattleView& view;

    std::vector<CharacterInfo*> playerList;       // standing or not
    std::vector<CharacterInfo*> enemyList;        // defeated enemies are removed
    std::vector<CharacterInfo*> activeCharaList;  // still to act in this round
    CharacterInfo* activeChara = nullptr;
    CharacterInfo* targetChara = nullptr;
    BattleTargetList targetList;

    bool bossBattle = false;
    bool haveAnalize = false;  // the enemies' details may be opened
    int recallNum = 0;         // enemies summoned so far
    // Who acts alone in the opening round. Object: nobody; Max: that round is over.
    eCharacterType firstAttackType = eCharacterType::Max;
    bool CounterFlag = false;  // the attack being resolved is a counter-attack

    std::vector<DropItemInfo> dropItemList;
    int dropExp = 0;
    bool enemyDeaded = false;  // at least one enemy was defeated

    // The AI's last decision.
    AI_FUNC AIFunc = AI_FUNC::ATK;
    int AITargetX = 0, AITargetY = 0;
    SkillLabel AISkillLabel = SkillLabel::NONE;

    // The AI's work area, rebuilt for each decision.
    std::vector<CharacterInfo*> aiPlayerList;  // the actor's own side
    std::vector<CharacterInfo*> aiEnemyList;   // its opponents
    std::array<int, static_cast<std::size_t>(eAIFuncType::Max)> aiFuncPar{};
    std::vector<SkillLabel> aiSkillList_Heal, aiSkillList_Resurrection, aiSkillList_Attack, aiSkillList_Magic,
        aiSkillList_Buff, aiSkillList_DeBuff, aiSkillList_Summon;
    // Cached answers about each status: 0 not asked yet, 1 yes, -1 no.
    PerLabel<int, StateLabel> aiStateChack_Player{}, aiStateChack_Enemy{};
    AITargetList aiTargetList;

    std::array<std::vector<SkillLabel>*, 7> SkillLists() {
        return {&aiSkillList_Heal, &aiSkillList_Resurrection, &aiSkillList_Attack, &aiSkillList_Magic,
                &aiSkillList_Buff, &aiSkillList_DeBuff,       &aiSkillList_Summon};
    }

private:
    std::deque<CharacterInfo> m_Enemies;
};
