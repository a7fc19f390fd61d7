#include "town/install.h"

#include "engine/base/templates/template_binder.h"
#include "town/temple/town_05_controller.h"
#include "town/temple/town_05_state_faith.h"
#include "town/temple/town_05_state_heal.h"

void InstallTemple() { RegisterComponents<Town_05_Controller, Town_05_State_Heal, Town_05_State_Faith>(); }
