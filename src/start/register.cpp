#include "start/register.h"

#include "core/packages/asset_bundle_system_manager.h"
#include "engine/base/template_binder.h"
#include "start/start_manager.h"

void RegisterStartComponents() { RegisterComponents<AssetBundleSystemManager, StartManager>(); }
