#include "town/install.h"

#include "engine/base/templates/template_binder.h"
#include "town/tavern/town_03_controller.h"
#include "town/tavern/town_03_state_cook.h"

void InstallTavern() {
    RegisterComponents<Town_03_Controller, Town_03_State_Cook, UIScrollListChild_Cook, UIInfoCook>();
}
