#include "core/register.h"

#include "core/fade.h"
#include "core/gesture_detectors.h"
#include "core/long_press.h"
#include "core/tulvik_touch_manager.h"
#include "engine/base/template_binder.h"

void RegisterCoreComponents() {
    RegisterComponents<DragDetector, Fade, FadeImageCustom, FlickDetector, TouchDetector, UIButtonLongPress,
                       UILongPress, UILongPressEvent, tulvikTouchManager>();
}
