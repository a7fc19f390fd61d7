/*
 * Keeps one settings record, created with defaults on first use.
 */
#include "state/global_static_param.h"

::OptionData& GlobalStaticParam::OptionData() {
    static ::OptionData options;
    return options;
}
