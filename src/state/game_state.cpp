#include "state/game_state.h"

#include <utility>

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
    auto kept = std::move(kokoPartsList);
    static_cast<FreshState&>(*this) = FreshState();
    kokoPartsList = std::move(kept);
}
