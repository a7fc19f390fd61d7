#include "pilot/battles.h"

#include <algorithm>

#include "battle/flow/battle_manager.h"
#include "core/scenes/mmenu.h"
#include "rules/game.h"
#include "tables/EnemyEncount.h"

namespace {

std::string BackgroundOf(EnemyUnitLabel unit) {
    std::string name;
    Rules::ForEachLabel<EnemyEncountLabel>([&](EnemyEncountLabel encounter) {
        const db::EnemyEncount& row = Rules::Row(encounter);
        if (name.empty() && std::ranges::count(row.Unit, unit) > 0)
            name = row.BattleBGName[Rules::Game().mapMode == MAP_MODE::HARD ? 1 : 0];
    });
    return name;
}

BattleState StateOfBattle() { return BattleManager::Find() ? Battle().GetState() : BattleState::MAX; }

}  // namespace

bool StartBattle(Pilot& pilot, EnemyUnitLabel unit) {
    Rules::Game().enemyUnitLabel = unit;
    Rules::Game().enemyUnitBGName = BackgroundOf(unit);
    MMenu::StartBattle(false, nullptr, nullptr, nullptr);
    return pilot.WaitUntil([] { return StateOfBattle() == BattleState::TURN; }, "the first round");
}

bool AwaitCommandInput(Pilot& pilot) {
    const auto isAsked = [] { return StateOfBattle() == BattleState::PLAYER && Battle().activeChara; };
    return pilot.WaitUntil(isAsked, "the command input", 120) && pilot.Settle();
}

bool FightAutomatically(Pilot& pilot, double seconds) {
    const auto hasEnded = [] { return StateOfBattle() == BattleState::RESULT || StateOfBattle() == BattleState::LOSE; };
    if (!Battle().autoAtkFlag) Battle().AutoAtk(false);
    return pilot.WaitUntil(hasEnded, "the end of the battle", seconds);
}

bool LeaveResults(Pilot& pilot) {
    constexpr int mostTaps = 600;
    for (int taps = 0; taps < mostTaps && BattleManager::Find(); ++taps) pilot.TapAt({0, -320});
    return pilot.WaitUntil([] { return !BattleManager::Find(); }, "the battle to close", 1) && pilot.Settle();
}
