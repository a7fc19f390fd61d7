#pragma once

#include <span>
#include <tuple>

#include "rules/m_chara_param.h"
#include "state/game_state.h"

namespace Rules {

inline constexpr int partySize = std::tuple_size_v<decltype(GameState::playerInfo)>;

// The member at a party position (`fID`). Every position is always taken.
inline CharacterInfo& Member(int position) { return *MCharaParam::GetForceCharaInfo(position); }

// Call it after experience was gained: updates the flag and the trophy that follow the party's highest level.
void RecordPartyLevel();

// Whether a living member has opened a sub job, or a passive slot, with the levels gained since `backLv`.
bool HasOpenedSubJob(std::span<CharacterInfo* const> members);
bool HasOpenedPassiveSlot(std::span<CharacterInfo* const> members);

}  // namespace Rules
