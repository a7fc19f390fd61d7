#include "blacksmith/rules/calendar.h"

#include "rules/game.h"

void Calendar::Advance() {
    constexpr int lastWeek = 5;
    GameState& game = Rules::Game();
    if (++game.CalendarDay <= lastDayOfWeek) return;
    game.CalendarDay = 0;
    if (++game.CalendarWeek > lastWeek) game.CalendarWeek = 1;
}

void Calendar::ResetDailyLimits() {
    GameState& game = Rules::Game();
    game.worldmapSkipFlag = game.dungeonFlag = false;
    game.arenaNum = 0;
}
