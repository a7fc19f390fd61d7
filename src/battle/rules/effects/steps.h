#pragma once

#include <functional>
#include <vector>

#include "battle/rules/effects/skill_traits.h"

// The verbs from which the table of skill effects is written.
namespace BattleRules::Effects {

// One use of a skill on one target, with the skill's values at the user's level.
struct Cast {
    const db::Skill& skill;
    CharacterInfo& user;
    CharacterInfo& target;
    int damage;  // that the target took from the skill's own hit
    int valA, valB, valC, level;
};

// A number in the table: a constant, or one of the skill's values.
struct Amount {
    constexpr Amount(int number) : constant(number) {}
    constexpr Amount(SkillValue column) : value(column) {}

    int operator()(const Cast& cast) const;

    SkillValue value = SkillValue::None;
    int constant = 0;
};
inline constexpr Amount ValA = SkillValue::A, ValB = SkillValue::B, ValC = SkillValue::C;

// A chance before the target's resistance. A magic one scales with the user's Mat against the target's Mdf.
struct Chance {
    Amount value;
    bool magic;

    int Against(const Cast& cast, CharaParamType resistance) const;
};
constexpr Chance Fixed(Amount value) { return {value, false}; }
constexpr Chance Magic(Amount value) { return {value, true}; }

struct GivenState {
    StateLabel state;
    Amount strength = 0;
};

struct Step {
    std::function<bool(const Cast&)> run;  // returns false to skip the remaining steps of the effect

    // What `run` does, from which the traits of the skill follow.
    std::vector<GivenState> gives = {};
    Amount cureLevel = 0;
    bool heals = false;
    bool dispels = false;
    bool needsDamage = false;
};

Step Do(void (*action)(const Cast&), std::vector<GivenState> gives = {});
Step DoHeal(void (*action)(const Cast&));

// Conditions. The rolls are against the target's mind.
Step IfDamaged();
Step IfLevel(int level);
Step IfRolled(Chance chance);
Step IfRolledElseMiss(Chance chance);

// Gives a status and shows its text.
Step Grant(StateLabel state, Amount strength, Amount turns = GlobalDefine::BATTLE_BUFF_TURN);
Step GrantInColor(DamageColorType color, StateLabel state, Amount strength, Amount turns);
Step HealBy(Amount amount);
Step CureUpTo(Amount level);
Step Dispel();  // lifts the target's buffs

Step Inflict(StateLabel ailment, Chance chance);  // shows nothing when the roll fails
// Tries each ailment, and shows one miss when none was blocked or landed.
struct Affliction {
    StateLabel ailment;
    Chance chance;
};
Step InflictElseMiss(std::vector<Affliction> afflictions);
Step InflictElseMiss(StateLabel ailment, Chance chance);

// The same as plain functions, for the special skills.
void GrantNow(const Cast& cast, StateLabel state, int strength, int turns);
bool TryAfflictions(const Cast& cast, const std::vector<Affliction>& afflictions);

// Returns the steps of a skill's effect; none for a skill that only deals damage or whose effect takes time.
const std::vector<Step>& StepsOf(SkillLabel skill);

}  // namespace BattleRules::Effects
