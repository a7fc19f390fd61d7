#include "core/global_static_param.h"

::OptionData& GlobalStaticParam::OptionData() {
    static ::OptionData data;
    return data;
}
