/*
 * Registers the field HUD's component types in a single call; the headers above supply their full
 * definitions, and a new component of this HUD has to be named in the list to be registered with
 * them.
 */
#include "field/hud/register.h"

#include "engine/base/templates/template_binder.h"
#include "field/figures/map_figure.h"
#include "field/hud/command_bar.h"
#include "field/hud/field_hud.h"
#include "field/hud/joystick.h"
#include "field/hud/minimap.h"
#include "field/hud/minimap_item.h"
#include "panels/members/ui_status_window.h"

void RegisterFieldHud() {
    RegisterComponents<FieldMapUISetController, FieldPosNameManager, FieldStatusWindowManager,
                       MapCommandButonController, JoystickManager, JoystickController_Normal, JoystickController_Free,
                       JoystickTouchEventHandler, JoystickMovingCube, qLib_MiniMap, qLib_MiniMapItem,
                       qLib_MiniMapScreenShot, qLib_MiniMapDebugButton>();
}
