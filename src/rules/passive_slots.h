#pragma once

#include <array>

#include "state/constants.h"

namespace Rules {

// The level from which each of a member's six passive slots is open.
inline constexpr std::array passiveSlotLevels{0,
                                              0,
                                              GlobalDefine::PASSIVE_SLOT_3,
                                              GlobalDefine::PASSIVE_SLOT_4,
                                              GlobalDefine::PASSIVE_SLOT_5,
                                              GlobalDefine::PASSIVE_SLOT_6};

}  // namespace Rules
