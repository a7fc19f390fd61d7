#include "town/install.h"

#include "engine/base/template_binder.h"
#include "town/frame/facility_init_state.h"
#include "town/frame/facility_top_state.h"

void InstallTown() { RegisterComponents<FacilityInitState, FacilityTopState>(); }
