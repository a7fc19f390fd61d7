#pragma once

#include <array>
#include <functional>

#include "battle/flow/view/battle_character_controller.h"
#include "tables/EffectLabel.h"

// Where an effect of a skill or item is shown: the values of their EffectTarget column.
enum class EffectPlace { Nowhere, User, EveryTarget, CentreCell };

// How a skill or an item is presented: three phases, each with an effect, and the user's motion after the first.
struct ActionScript {
    std::array<EffectLabel, 3> EffectFunc;
    std::array<int, 3> EffectTarget;
    std::array<float, 3> WaitTime;    // after effect 1, after the motion, after the first damage step
    std::array<float, 3> DamageTime;  // from a phase's effect to its damage step; negative for none
    int Motion;

    static ActionScript Of(const auto& row) {
        return {row.EffectFunc, row.EffectTarget, row.WaitTime, row.DamageTime, row.Motion};
    }
    static ActionScript OfSkill(SkillLabel label);
};

// Who performs an action, and what the presentation leaves to its caller.
struct ActionStage {
    Ref<BattleCharacterController> user;
    eCharacterType side = eCharacterType::Player;
    EquipLabel weapon = EquipLabel::EQUIP_NOWEAPON;
    Ref<BattleCharacterController> opponent;  // whom a close-range motion runs up to; may be empty

    std::function<void(EffectLabel, EffectPlace)> showEffect;
    std::function<bool()> strike;      // starts a damage step; false ends the presentation
    std::function<bool()> isStriking;  // the damage step still runs
};

// Runs from the first effect until the last effect and damage step have ended. It needs no battle.
Routine PresentAction(ActionScript script, ActionStage stage);

// Plays the user's normal attack, timed so that it lands after `hitTime` seconds.
void SwingWeapon(const ActionStage& stage, float hitTime);
