#pragma once

#include <tuple>

#include "rules/m_chara_param.h"
#include "state/game_state.h"

namespace Rules {

inline constexpr int partySize = std::tuple_size_v<decltype(GameState::playerInfo)>;

// The member at a party position (`fID`). Every position is always taken.
inline CharacterInfo& Member(int position) { return *MCharaParam::GetForceCharaInfo(position); }

// Call it after experience was gained: updates the flag and the trophy that follow the party's highest level.
void RecordPartyLevel();

}  // namespace Rules
