#pragma once

#include <array>

#include "tables/SystemStringLabel.h"

// The captions of the workshop's sort keys, in the order of the matching MCompare::orders array.
namespace SortCaptions {

using Text = SystemStringLabel;

inline constexpr std::array numberNameOwned{Text::BUTTON_SORT_ID_UP,    Text::BUTTON_SORT_ID_DOWN,
                                            Text::BUTTON_SORT_NAME_UP,  Text::BUTTON_SORT_NAME_DOWN,
                                            Text::BUTTON_SORT_OWNED_UP, Text::BUTTON_SORT_OWNED_DOWN};

inline constexpr std::array createEquip{Text::BUTTON_SORT_ID_UP,        Text::BUTTON_SORT_ID_DOWN,
                                        Text::BUTTON_SORT_RARE_UP,      Text::BUTTON_SORT_RARE_DOWN,
                                        Text::BUTTON_SORT_NAME_UP,      Text::BUTTON_SORT_NAME_DOWN,
                                        Text::BUTTON_SORT_PRICE_UP,     Text::BUTTON_SORT_PRICE_DOWN,
                                        Text::BUTTON_SORT_PROFICIER_UP, Text::BUTTON_SORT_PROFICIER_DOWN};

inline constexpr std::array storeEquip{
    Text::BUTTON_SORT_ID_UP,    Text::BUTTON_SORT_ID_DOWN,   Text::BUTTON_SORT_NAME_UP,  Text::BUTTON_SORT_NAME_DOWN,
    Text::BUTTON_SORT_NEED_UP,  Text::BUTTON_SORT_NEED_DOWN, Text::BUTTON_SORT_PRICE_UP, Text::BUTTON_SORT_PRICE_DOWN,
    Text::BUTTON_SORT_OWNED_UP, Text::BUTTON_SORT_OWNED_DOWN};

}  // namespace SortCaptions
