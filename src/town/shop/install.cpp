#include "town/install.h"

#include "engine/base/templates/template_binder.h"
#include "town/shop/town_04_controller.h"
#include "town/shop/town_04_state_buy.h"

void InstallShop() {
    RegisterComponents<Town_04_Controller, Town_04_State_Top, Town_04_State_Buy, UIInfoBook, UINumberWindow_Buy>();
}
