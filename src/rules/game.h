#pragma once

#include "data/excel.h"
#include "state/game_state.h"

// Where the rules meet the game in progress and the data tables. Their arithmetic takes values and needs neither.
namespace Rules {

inline GameState& Game() { return *GameState::I(); }

// Row(EquipLabel::EQUIP_BOW_01) always returns a row: the NONE row for a bad label.
template <class Label>
const auto& Row(Label label) {
    return Excel::I()->GetData(label);
}

// Every label of a table but NONE, in order.
template <class Label, class Visit>
void ForEachLabel(Visit visit) {
    for (int i = 1; i < static_cast<int>(Label::Num); ++i) visit(static_cast<Label>(i));
}

inline bool DebugSwitch(eDebugType type) { return Game().debugFlag[static_cast<std::size_t>(type)] == 1; }

}  // namespace Rules
