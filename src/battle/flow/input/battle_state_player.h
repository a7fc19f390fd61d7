#pragma once

#include "battle/flow/battle_state_base.h"

// The command input of one member. The state restarts for each member and hands over once all have a command.
class Battle_State_Player final : public BattleStateBase {
private:
    Routine Open() override;
    Routine Run() override;
    Routine Close() override;

    void OfferCommands();
    void OnAttackButton();
    void OnDefendButton();
    void OnEscapeButton();
    void OnBackButton();
    void OnBlueCursorPosPlayer(int pos);
};
