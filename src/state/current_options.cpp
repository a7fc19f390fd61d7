/*
 * Holds one settings record, built with defaults on the first call.
 */
#include "state/current_options.h"

::OptionData& GlobalStaticParam::OptionData() {
    static ::OptionData options;
    return options;
}
