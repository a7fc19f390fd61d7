/*
 * Registers the component types of the town's shared frame and of the hub, then lets each facility
 * install its own.
 */
#include "town/install.h"

#include "engine/base/templates/template_binder.h"
#include "town/frame/facility_init_state.h"
#include "town/frame/facility_top_state.h"
#include "town/frame/ui_cook_down_price.h"
#include "town/hub/town_00_controller.h"
#include "town/hub/town_00_state_dungeon.h"
#include "town/hub/town_00_state_top.h"
#include "town/hub/ui_info_dungeon.h"

void InstallTown() {
    RegisterCopyFields({"preloadTemplates"});
    RegisterComponents<FacilityInitState, FacilityTopState, UICookDownPrice>();
    // The hub has no installer of its own, unlike the facilities called below, so its types are
    // listed here.
    RegisterComponents<Town_00_Controller, Town_00_State_Init, Town_00_State_Top, Town_Controller_TownPoint,
                       Town_00_State_Dungeon, UIInfoDungeon, UIScrollListChild_Dungeon, Town_07_Controller,
                       Town_07_State_Init>();
    InstallTemple();
    InstallShop();
    InstallGuild();
    InstallTavern();
    InstallArena();
}
