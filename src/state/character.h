#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "state/battle_records.h"
#include "state/inventory.h"
#include "state/label_array.h"
#include "tables/EnemyLabel.h"
#include "tables/EquipLabel.h"
#include "tables/GodLabel.h"
#include "tables/JobLabel.h"
#include "tables/SkillLabel.h"
#include "tables/StateLabel.h"

enum class eCharacterType { Player, Enemy, Npc, Object, Max };  // Max: not yet set

enum class EquipParts { RHnd, LHnd, Head, Body, Foot, Acce, Max };

struct SkillLvInfo {
    SkillLabel label = SkillLabel::NONE;
    int lv = 0;  // learned from 1 on

    void Fields(auto& f) {
        f("label", label);
        f("lv", lv);
    }
};

// Learned skills. A member's battle list holds these same entries, so that a new level shows in both; a copy of the
// whole list has entries of its own.
class SkillList : public std::vector<std::shared_ptr<SkillLvInfo>> {
public:
    SkillList() = default;
    SkillList(SkillList&&) = default;
    SkillList& operator=(SkillList&&) = default;
    SkillList(const SkillList& other);
    SkillList& operator=(const SkillList& other) { return *this = SkillList(other); }

    SkillLvInfo& Add(SkillLabel label, int lv);
    void resize(std::size_t count);  // with new entries, never null
};

// The part of a party member that is saved, under these keys in this order. An enemy uses its level, equipment and
// skills.
struct CharacterSaveParam {
    int fID = 0;        // party member 0 to 4; placed in the formation's cell numbered fID + 1
    std::string sName;  // empty: not yet created
    JobLabel mainJob = JobLabel::NONE;
    JobLabel subJob = JobLabel::NONE;
    GodLabel god = GodLabel::NONE;
    int gen = 0;  // gender: 0 male, 1 female
    int lv = 0;
    int exp = 0;  // toward the next level
    int hpNow = 0;
    int mpNow = 0;
    // By EquipParts. The right hand is never NONE: without a weapon it is bare.
    std::array<EquipInfo, 6> equip{EquipInfo{.label = EquipLabel::EQUIP_NOWEAPON}};
    int eatPar = 0;                      // 1: had a meal today
    std::array<int, 10> boostItemNum{};  // tomes used for HP, MP, ATK, DEF, MAT, MDF, HIT, AVD, SPD, LUK
    SkillList skillList;
    std::array<SkillLabel, 6> passiveSkill{};
    // The automatic battle modes may use the skill.
    PerLabel<bool, SkillLabel> aiUseSkill = Filled<PerLabel<bool, SkillLabel>>(true);

    void Fields(auto& f) {
        f("fID", fID);
        f("sName", sName);
        f("mainJob", mainJob);
        f("subJob", subJob);
        f("god", god);
        f("gen", gen);
        f("lv", lv);
        f("exp", exp);
        f("hpNow", hpNow);
        f("mpNow", mpNow);
        f("equip", equip);
        f("eatPar", eatPar);
        f("boostItemNum", boostItemNum);
        f("skillList", skillList);
        f("passiveSkill", passiveSkill);
        f("aiUseSkill", aiUseSkill);
    }
};

// A status effect; active while it has turns left.
struct CharacterStateInfo {
    int param = 0;  // its strength
    int turn = 0;
};

// A member of the party, or an enemy for the length of its battle.
struct CharacterInfo {
    eCharacterType characterType = eCharacterType::Max;
    int dID = -1;  // party member 0 to 4, or the enemy's cell
    CharacterSaveParam saveParam;
    EnemyLabel enemyLabel = EnemyLabel::NONE;
    float sortPoint = 0;  // speed, for the order of actions
    bool deadFlag = false;
    std::vector<SkillLabel> tempSkillList;  // usable on the field
    BattleFuncParam battleFuncParam;
    int battleSpeed = 0;        // percent, drawn for each battle
    bool stilItemHave = false;  // an enemy still holds what can be stolen from it
    bool guard = false;
    bool turnFunc = false;  // has acted this turn
    int boost = 0;
    int hpOver = 0;        // the last damage, less the HP left after it
    int BtlTargetPar = 0;  // weight in the search for a target
    int TargetSetPar = 0;  // a second weight, unused
    PerLabel<CharacterStateInfo, StateLabel> stateList{};
    int battleNo = -1;                                                // cell 0 to 8 of the battle grid, -1 outside
    int BtlPosX = 0;                                                  // its column
    int BtlPosY = 0;                                                  // its row, 0 in front
    std::vector<std::shared_ptr<SkillLvInfo>> battleActiveSkillList;  // usable in this battle
    bool cutOffDead = false;  // felled by the thief's finishing blow: more drops,
    int cutOffDeadVal = 0;    // by so many percent
    int suriParam = 0;        // money that it stole from the party
    int muscleCount = 0;
    int escapeCount = 0;
    bool setGuats = false;  // saved at 1 HP in this action
    std::vector<DamageViewParam> damageList;
    float damageListWait = 0;                   // seconds until the next of them
    bool gatsNG = false;                        // nothing saves it from this blow
    SkillLabel doubleSkill = SkillLabel::NONE;  // an enemy's previous skill
    int backLv = 0;                             // before the last experience

    bool StateCheck(StateLabel state) const;
    int StateGetParam(StateLabel state) const;  // 0 while it is not active
    int StateGetTurn(StateLabel state) const;
    void StateClear(StateLabel state);
    void StateClearAll();
    // Sets it as given; the rules apply resistances and limits.
    void StateSet(StateLabel state, int param, int turn);
};

// A planned heal of the field's automatic recovery.
struct CharacterHealInfo {
    CharacterInfo* pUseChara = nullptr;
    SkillLabel skillLabel = SkillLabel::NONE;
    CharacterInfo* pTargetChara = nullptr;
    float usePoint = 0;  // its rank among the plans
};
