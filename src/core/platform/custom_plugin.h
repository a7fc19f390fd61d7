#pragma once

// The device's vibrator. This machine has none: debug builds log the call.
namespace CustomPlugin {

void Vibrate(long milliseconds);

}  // namespace CustomPlugin
