/*
 * Builds the steps that skill effects are made of. Each factory returns a Step whose closure does
 * the work at cast time and whose other fields tell DeriveTraits what that work is, so the two
 * must be kept in agreement. Conditions return false to end the effect, while steps built with
 * Always go on whatever happened. Amounts stay unresolved inside the closures until a Cast
 * supplies the skill's values.
 */
#include "battle/rules/effects/steps.h"

#include "battle/rules/common/ailments.h"
#include "battle/rules/common/healing.h"

namespace BattleRules::Effects {
namespace {

// A status that is not listed is given without a text.
constexpr std::pair<StateLabel, SystemStringLabel> stateTexts[] = {
    {BUFF_ATK_P_UP, TEXT_BATTLE_ATK_UP},
    {BUFF_DEF_P_UP, TEXT_BATTLE_DEF_UP},
    {BUFF_MAT_P_UP, TEXT_BATTLE_MAT_UP},
    {BUFF_MDF_P_UP, TEXT_BATTLE_MDF_UP},
    {BUFF_HIT_P_UP, TEXT_BATTLE_HIT_UP},
    {BUFF_AVD_P_UP, TEXT_BATTLE_AVD_UP},
    {BUFF_SPD_P_UP, TEXT_BATTLE_SPD_UP},
    {BUFF_LUK_P_UP, TEXT_BATTLE_LUK_UP},
    {BUFF_CRT_UP, TEXT_BATTLE_CRITICAL_UP},
    {BUFF_TAR_UP, TEXT_BATTLE_TARGET_UP},
    {BUFF_TAR_DW, TEXT_BATTLE_TARGET_DW},
    {BUFF_ALL_P_UP, TEXT_BATTLE_PARAM_UP},
    {BUFF_REGI_FIRE_UP, TEXT_BATTLE_FIRE_RESIST_UP},
    {BUFF_REGI_WATER_UP, TEXT_BATTLE_WATER_RESIST_UP},
    {BUFF_REGI_WIND_UP, TEXT_BATTLE_LIGHTNING_RESIST_UP},
    {BUFF_REGI_DARK_UP, TEXT_BATTLE_DARKNESS_RESIST_UP},
    {BUFF_REGI_SIRN_UP, TEXT_BATTLE_SILENCE_RESIST_UP},
    {BUFF_REGI_POIZ_UP, TEXT_BATTLE_POISON_RESIST_UP},
    {BUFF_REGI_PARA_UP, TEXT_BATTLE_PARALYZE_RESIST_UP},
    {BUFF_REGI_DEAD_UP, TEXT_BATTLE_DEATH_RESIST_UP},
    {BUFF_REF_UP, TEXT_BATTLE_COUNTER_UP},
    {BUFF_REF_MAGIC, TEXT_BATTLE_MAGIC_REFLECTION},
    {BUFF_REF_PYH, TEXT_BATTLE_PHYSICAL_REFLECTION},
    {BUFF_WP_FIRE, TEXT_BATTLE_FIREWEAPON},
    {BUFF_WP_WATER, TEXT_BATTLE_WATERWEPON},
    {BUFF_WP_WIND, TEXT_BATTLE_LIGHTNINGWEAPON},
    {BUFF_GUTS_UP, TEXT_BATTLE_GUTS_UP},
    {BUFF_TURN_HP_HEAL, TEXT_BATTLE_TURN_HP_HEAL},
    {BUFF_TURN_MP_HEAL, TEXT_BATTLE_TURN_MP_HEAL},
    {BUFF_ADD_DMG, TEXT_BATTLE_MAGICWEAPON},
    {DEBUFF_ATK_P_DW, TEXT_BATTLE_ATK_DW},
    {DEBUFF_DEF_P_DW, TEXT_BATTLE_DEF_DW},
    {DEBUFF_MAT_P_DW, TEXT_BATTLE_MAT_DW},
    {DEBUFF_MDF_P_DW, TEXT_BATTLE_MDF_DW},
    {DEBUFF_HIT_P_DW, TEXT_BATTLE_HIT_DW},
    {DEBUFF_AVD_P_DW, TEXT_BATTLE_AVD_DW},
    {DEBUFF_SPD_P_DW, TEXT_BATTLE_SPD_DW},
    {DEBUFF_ALL_P_DW, TEXT_BATTLE_PARAM_DW},
    {DEBUFF_REGI_FIRE_DW, TEXT_BATTLE_FIRE_RESIST_DW},
    {DEBUFF_REGI_WATER_DW, TEXT_BATTLE_WATER_RESIST_DW},
    {DEBUFF_REGI_WIND_DW, TEXT_BATTLE_LIGHTNING_RESIST_DW},
    {DEBUFF_REGI_DARK_DW, TEXT_BATTLE_DARKNESS_RESIST_DW},
    {DEBUFF_REGI_SIRN_DW, TEXT_BATTLE_SILENCE_RESIST_DW},
    {DEBUFF_REGI_POIZ_DW, TEXT_BATTLE_POISON_RESIST_DW},
    {DEBUFF_REGI_PARA_DW, TEXT_BATTLE_PARALYZE_RESIST_DW},
    {DEBUFF_HEAL_LOCK, TEXT_BATTLE_NO_HEAL},
};

void ShowAndGrant(const Cast& cast, DamageColorType color, StateLabel state, int strength, int turns) {
    // The animation follows Lowers and not the colour, so BUFF_TAR_DW plays the downward one even
    // when it is shown in the colour of a buff.
    const char* animation = Lowers(Row(state)) ? "state_dw" : "state_up";
    for (const auto& [listed, text] : stateTexts)
        if (listed == state) MBattle::DmgView(cast.target, text, color, animation, textGap);
    // Runs whether or not a text was found; an unlisted status such as BUFF_ATK_BOOST is granted
    // silently.
    MCharaParam::SetState(&cast.user, cast.target, state, strength, turns);
}

// Makes a step that never stops the effect.
template <class Action>
Step Always(Action action, std::vector<GivenState> gives = {}) {
    // The action is captured by copy, because the step outlives the factory call that made it.
    return {[action](const Cast& cast) {
                action(cast);
                return true;
            },
            std::move(gives)};
}

std::vector<GivenState> StatesOf(const std::vector<Affliction>& afflictions) {
    std::vector<GivenState> states;
    // Strength keeps its default of 0, since an affliction carries a chance but no strength.
    for (const Affliction& affliction : afflictions) states.push_back({affliction.ailment});
    return states;
}

}  // namespace

int Amount::operator()(const Cast& cast) const {
    switch (value) {
        case SkillValue::A:
            return cast.valA;
        case SkillValue::B:
            return cast.valB;
        case SkillValue::C:
            return cast.valC;
        default:
            // Reached when the amount was built from a plain number, as value is then None.
            return constant;
    }
}

int Chance::Against(const Cast& cast, CharaParamType resistance) const {
    // Both functions take the same arguments, so the flag only picks the formula. The result is
    // still a chance, which the caller has to roll.
    return (magic ? MBattle::GetHitType2 : MBattle::GetHitType3)(cast.user, cast.target, resistance, value(cast));
}

// A plain function can't be inspected, so any status it grants must be passed in gives, or the
// traits will not know of it.
Step Do(void (*action)(const Cast&), std::vector<GivenState> gives) { return Always(action, std::move(gives)); }

Step DoHeal(void (*action)(const Cast&)) {
    Step step = Always(action);
    step.heals = true;
    return step;
}

Step IfDamaged() {
    // The flag makes DeriveTraits treat all later steps as side effects of an attack.
    return {.run = [](const Cast& cast) { return cast.damage >= 1; }, .needsDamage = true};
}

Step IfLevel(int level) {
    // A level that is too low ends the whole effect and not just the next step, so several of
    // these in one row must ascend.
    return {[=](const Cast& cast) { return cast.level >= level; }};
}

Step IfRolled(Chance chance) {
    // Fails without a sign, unlike IfRolledElseMiss; it suits effects that follow a hit or another
    // step.
    return {[=](const Cast& cast) { return Roll(chance.Against(cast, RegiMind)); }};
}

Step IfRolledElseMiss(Chance chance) {
    return {[=](const Cast& cast) {
        if (Roll(chance.Against(cast, RegiMind))) return true;
        MBattle::ShowMiss(cast.target);
        return false;
    }};
}

void GrantNow(const Cast& cast, StateLabel state, int strength, int turns) {
    const bool isDebuff = Row(state).StateType == StateTypeLabel::DEBUFF;
    // The colour comes from the type in the status's row, whatever the sign of the strength.
    ShowAndGrant(cast, isDebuff ? DamageColorType::DeBuff : DamageColorType::Buff, state, strength, turns);
}

Step Grant(StateLabel state, Amount strength, Amount turns) {
    // Strength and turns are resolved at each cast, but the declared strength stays an Amount, so
    // it can be read without a user or target.
    return Always([=](const Cast& cast) { GrantNow(cast, state, strength(cast), turns(cast)); }, {{state, strength}});
}

Step GrantInColor(DamageColorType color, StateLabel state, Amount strength, Amount turns) {
    // For a status whose colour should differ from its type. The traits still go by the type, so a
    // debuff shown as a buff is not counted among the buffs.
    return Always([=](const Cast& cast) { ShowAndGrant(cast, color, state, strength(cast), turns(cast)); },
                  {{state, strength}});
}

Step HealBy(Amount amount) {
    Step step = Always([=](const Cast& cast) { Heal(cast.target, amount(cast)); });
    step.heals = true;
    return step;
}

Step CureUpTo(Amount level) {
    Step step = Always([=](const Cast& cast) { Cure(cast.target, level(cast)); });
    // Kept as an Amount and not a number, so that CureLevel can later look up the value for any
    // user.
    step.cureLevel = level;
    return step;
}

Step Dispel() {
    // Clears by type, so statuses of type DEBUFF stay on the target.
    Step step = Always([](const Cast& cast) { ClearStates(cast.target, StateTypeLabel::BUFF); });
    step.dispels = true;
    return step;
}

bool TryAfflictions(const Cast& cast, const std::vector<Affliction>& afflictions) {
    bool shown = false;
    for (const auto& [ailment, chance] : afflictions) {
        // The |= does not short-circuit, so every ailment is tried even after one has landed. Each
        // uses its own duration on this target and its own resistance.
        shown |= TryInflict(cast.user, cast.target, ailment, AilmentTurns(cast.target, ailment),
                            chance.Against(cast, AilmentOf(ailment).resistance));
    }
    return shown;
}

Step Inflict(StateLabel ailment, Chance chance) {
    // The result is dropped on purpose: a failed roll shows nothing and the following steps still
    // run.
    return Always([one = std::vector<Affliction>{{ailment, chance}}](const Cast& cast) { TryAfflictions(cast, one); },
                  {{ailment}});
}

Step InflictElseMiss(std::vector<Affliction> afflictions) {
    // Must be copied out before the list is moved into the closure below, which leaves the
    // parameter without its contents.
    std::vector<GivenState> states = StatesOf(afflictions);
    return Always(
        [all = std::move(afflictions)](const Cast& cast) {
            // One miss stands for the whole list: if one of two ailments lands and the other
            // fails, none is shown.
            if (!TryAfflictions(cast, all)) MBattle::ShowMiss(cast.target);
        },
        std::move(states));
}

Step InflictElseMiss(StateLabel ailment, Chance chance) { return InflictElseMiss({{ailment, chance}}); }

}  // namespace BattleRules::Effects
