/*
 * Answers both ports by looking up the battle on each call, with false and 0 when there is none.
 */
#include "battle/rules/install.h"

#include "battle/rules/battle_field.h"
#include "ports/battle.h"

void InstallBattleRules() {
    Ports::Battle::battleIsOn = [] { return BattleField::I() != nullptr; };
    Ports::Battle::standing = [](eCharacterType side) {
        return BattleField::I() ? BattleField::I()->CountStanding(side) : 0;
    };
}
