#include "start/install.h"

#include "core/packages/asset_bundle_system_manager.h"
#include "engine/base/templates/template_binder.h"
#include "ports/system.h"
#include "start/loading_sequence.h"
#include "start/start_manager.h"

void InstallStart() {
    RegisterComponents<AssetBundleSystemManager, StartManager>();
    Ports::System::LoadGame = LoadGame;
}
