#pragma once

#include <tuple>

#include "rules/m_chara_param.h"
#include "state/game_state.h"

namespace MenuRules {

inline constexpr int partySize = std::tuple_size_v<decltype(GameState::playerInfo)>;

// The member at a party position (`fID`). Every position is always taken.
inline CharacterInfo& Member(int position) { return *MCharaParam::GetForceCharaInfo(position); }

}  // namespace MenuRules
