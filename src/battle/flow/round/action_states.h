#pragma once

#include "battle/flow/battle_state_base.h"
#include "battle/flow/view/action_presentation.h"

// A normal attack, with the pursuit and the counter-attack that may follow it.
class Battle_State_ActAtk final : public BattleStateBase {
    Routine Open() override;
    Routine Run() override;
};

// A member's attempt to lead the party out of the battle.
class Battle_State_ActEsc final : public BattleStateBase {
    Routine Run() override;
};

// The turn of an enemy, or of a member in an automatic mode: asks the AI and carries its decision out.
class Battle_State_ActAI final : public BattleStateBase {
    Routine Open() override;
    Routine Run() override;
};

// The stage for an action of a combatant. If `target` is an opponent, close-range motions run up to it.
ActionStage StageOf(const CharacterInfo& user, const CharacterInfo* target);
// Once an action is over, a standing member returns to its waiting pose.
void ReturnToWaiting(CharacterInfo& chara);
// Ends the battle as an escape.
void LetPartyEscape();
