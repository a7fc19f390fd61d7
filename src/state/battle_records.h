#pragma once

#include <array>
#include <string>

#include "tables/ItemLabel.h"
#include "tables/SkillLabel.h"
#include "tables/all_tables.h"

// What a combatant carries through a battle.

enum class eBattleFuncType { NONE, ATK, SKILL, ITEM, GARD, ESC, BOST, AI, AI_ATK, NOT };

// The command that a combatant carries out this round.
struct BattleFuncParam {
    bool Enable = false;  // takes a turn in the action order
    eBattleFuncType Type = eBattleFuncType::NONE;
    int ID = -1;               // of the skill or item
    std::array<int, 2> Pos{};  // column and row of the cell aimed at

    void Initialize() { *this = {}; }
    void SetAtk(int x, int y) { *this = {true, eBattleFuncType::ATK, -1, {x, y}}; }
    void SetSkill(SkillLabel label, int x, int y) {
        *this = {true, eBattleFuncType::SKILL, static_cast<int>(label), {x, y}};
    }
    void SetItem(ItemLabel label, int x, int y) {
        *this = {true, eBattleFuncType::ITEM, static_cast<int>(label), {x, y}};
    }
    void SetGuard() { *this = {false, eBattleFuncType::GARD}; }
    void SetEscape() { *this = {true, eBattleFuncType::ESC}; }
    void SetAI() { *this = {true, eBattleFuncType::AI}; }
    void SetAIAtk() { *this = {true, eBattleFuncType::AI_ATK}; }
    void SetNot() { *this = {false, eBattleFuncType::NOT}; }
};

enum class DamageColorType {
    HpDmg,
    HpHeal,
    MpDmg,
    MpHeal,
    Abnormal,
    Buff,
    DeBuff,
    Miss,
    Guard,
    Guts,
    KnockBack,
    Other
};

// A number or short text that waits to rise over a combatant.
struct DamageViewParam {
    std::string message;
    DamageColorType colorType = DamageColorType::HpDmg;
    std::string animationName;  // "red", "blue", "state_up" or "state_dw"
    bool useCritical = false;
    float waitTime = 0;             // seconds from its start until the next one may follow
    SystemStringLabel add_label{};  // a smaller text below
};
