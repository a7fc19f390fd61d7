#include "field/game_access.h"

#include "core/game/global_param.h"
#include "core/scenes/scene_change_manager.h"
#include "saving/m_save_load.h"
#include "script/scp_controller.h"
#include "ui/dialog/dialog_message_manager.h"

GlobalParam& Field::Game() { return *GlobalParam::I(); }
float Field::FrameTime() { return World::Current().clock.Delta(); }
bool Field::IsHardMode() { return Game().mapMode == MAP_MODE::HARD; }
bool Field::IsDebugSwitchOn(eDebugType type) { return Game().debugFlag[static_cast<std::size_t>(type)] == 1; }

bool Field::IsScriptRunning() { return ScpController::I()->isEnable(); }
bool Field::IsDialogOpen() { return DialogMessageManager::I()->isActive(); }
bool Field::IsSceneIdle() { return SceneChangeManager::I()->isIdle(); }

void Field::AutoSave() { MSaveLoad::AutoSave(GlobalDefine::SAVE_BADGE_TOP); }
void Field::AutoSaveAlways() { MSaveLoad::AutoSaveAlways(GlobalDefine::SAVE_BADGE_TOP); }
