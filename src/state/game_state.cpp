/*
 * Registers a GameState as the current one if there is none, and resets its FreshState part at
 * most once between two calls of InitializeFlagReset.
 */
#include "state/game_state.h"

#include <algorithm>
#include <utility>

#include "state/current_options.h"

namespace {

GameState* g_Current = nullptr;

}  // namespace

GameState::GameState() {
    if (!g_Current) g_Current = this;
}

GameState::~GameState() {
    if (g_Current == this) g_Current = nullptr;
}

GameState* GameState::I() { return g_Current; }

void GameState::Initialize() {
    if (std::exchange(m_Initialized, true)) return;
    // Moved out first, as the assignment below overwrites every FreshState field; members of
    // GameState itself, such as random, stay.
    auto kept = std::move(kokoPartsList);
    static_cast<FreshState&>(*this) = FreshState();
    kokoPartsList = std::move(kept);
    arenaLeague = ArenaLeagueLabel::NONE;  // an arena fight may have been left for the title
    TakeSwitchesFromOptions();
}

void GameState::TakeSwitchesFromOptions() {
    const OptionData& options = GlobalStaticParam::OptionData();
    debugFlag = {};
    // With a list of another length all switches stay 0.
    if (options.debugFlag.size() == debugFlag.size()) std::ranges::copy(options.debugFlag, debugFlag.begin());
    recipeCookingFilter = options.recipeCookingFilter;
    cookingRegiFilter = options.cookingRegiFilter;
    kokoEatFilter = options.kokoEatFilter;
    cookingEatFilter = options.cookingEatFilter;
}
