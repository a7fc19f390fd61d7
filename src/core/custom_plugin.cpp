#include "core/custom_plugin.h"

#include "core/system_define.h"
#include "engine/base/log.h"

void CustomPlugin::Vibrate(long milliseconds) {
    if (SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) Log::Notice("Vibrates for {} ms", milliseconds);
}
