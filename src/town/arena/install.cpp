/*
 * Registers the arena's controller, its states and its panels as components, in one call for the
 * whole scene.
 */
#include "town/install.h"

#include "engine/base/templates/template_binder.h"
#include "town/arena/town_06_controller.h"
#include "town/arena/town_06_state_arena.h"
#include "town/arena/town_06_state_point.h"

void InstallArena() {
    RegisterComponents<Town_06_Controller, Town_06_State_Init, Town_06_State_Top, Town_06_State_Arena,
                       Town_06_State_Point, UILeftFuncWindow, UIInfoArena, UINumberWindow_ArenaShop>();
}
