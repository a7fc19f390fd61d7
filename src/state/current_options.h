#pragma once

#include "state/options.h"

// The settings of the installation in use. The language is CurrentLanguage() of engine/base/text/language.h.
namespace GlobalStaticParam {

::OptionData& OptionData();

}  // namespace GlobalStaticParam
