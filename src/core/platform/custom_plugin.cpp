#include "core/platform/custom_plugin.h"

#include "core/common/system_define.h"
#include "engine/base/text/log.h"

void CustomPlugin::Vibrate(long milliseconds) {
    if (SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) Log::Notice("Vibrates for {} ms", milliseconds);
}
