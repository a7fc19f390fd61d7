#pragma once

#include "tables/ActionTypeLabel.h"

// What skills and items have in common. `Action` is a row of either table.
namespace Rules {

inline constexpr auto physicalAction = ActionTypeLabel::ACTION_TYPE_01;
inline constexpr auto magicAction = ActionTypeLabel::ACTION_TYPE_02;
inline constexpr auto passiveAction = ActionTypeLabel::ACTION_TYPE_08;

template <class Action>
bool IsAttack(const Action& action) {
    return action.ActionType == physicalAction || action.ActionType == magicAction;
}

template <class Action>
bool IsPassive(const Action& action) {
    return action.ActionType == passiveAction;
}

enum class eSkillUseType { Battle_Field, Battle, Field, None };  // None: nowhere

template <class Action>
eSkillUseType UseTypeOf(const Action& action) {
    return static_cast<eSkillUseType>(action.SkillUseType);
}

// Whether it can be used in a battle or, without `inBattle`, outside one.
template <class Action>
bool IsUsableHere(const Action& action, bool inBattle) {
    const auto here = inBattle ? eSkillUseType::Battle : eSkillUseType::Field;
    return !IsPassive(action) && (UseTypeOf(action) == eSkillUseType::Battle_Field || UseTypeOf(action) == here);
}

}  // namespace Rules
