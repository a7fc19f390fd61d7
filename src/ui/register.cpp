#include "ui/register.h"

#include "engine/base/template_binder.h"
#include "ui/ui_animation.h"

void RegisterUiComponents() { RegisterComponents<UIAnimation, UITapWaitManager>(); }
