#pragma once

#include "state/options.h"

// What belongs to the installation, not to a save slot.
namespace GlobalStaticParam {

::OptionData& OptionData();  // the one record for the whole run; pages change it in place

}  // namespace GlobalStaticParam
