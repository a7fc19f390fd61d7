#pragma once

#include "battle/flow/battle_state_base.h"
#include "engine/stage/text/label.h"
#include "ui/animation/ui_animation.h"

// Creates the combatants and plays the opening.
class Battle_State_Init final : public BattleStateBase {
public:
    void Fields(auto& f) {
        StateBehaviour::Fields(f);
        f("uiAnime", uiAnime);
        f("textEffectText", textEffectText);
        f("ambushGradient", ambushGradient);
    }

private:
    Routine Open() override;
    Routine Run() override;
    Routine ShowFirstStrike();

    UIAnimationController uiAnime;  // the first-strike banner
    Ref<Label> textEffectText;
    Gradient ambushGradient;  // of the text when the enemies strike first
};

// Begins a round with everybody's upkeep, then asks for commands unless they are given automatically.
class Battle_State_Turn final : public BattleStateBase {
    Routine Open() override;
    Routine Run() override;
};

// Picks the fastest combatant who has yet to act and enters the state of its action.
class Battle_State_ActStart final : public BattleStateBase {
    Routine Open() override;
    Routine Run() override;
};

// After every action: the battle is lost, won, or goes on.
class Battle_State_ActEnd final : public BattleStateBase {
    Routine Run() override;
};
