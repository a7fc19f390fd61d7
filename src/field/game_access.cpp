#include "field/game_access.h"

#include "core/common/system_define.h"
#include "core/game/global_param.h"
#include "core/scenes/scene_change_manager.h"
#include "ports/saving.h"
#include "ports/script.h"
#include "ports/ui.h"

GlobalParam& Field::Game() { return *GlobalParam::I(); }
float Field::FrameTime() { return World::Current().clock.Delta(); }
bool Field::IsHardMode() { return Game().mapMode == MAP_MODE::HARD; }
bool Field::IsDebugSwitchOn(eDebugType type) { return Game().debugFlag[static_cast<std::size_t>(type)] == 1; }

bool Field::IsScriptRunning() { return Ports::Script::isEnable(); }
bool Field::IsDialogOpen() { return Ports::Dialog::isActive(); }
bool Field::IsSceneIdle() { return SceneChangeManager::I()->isIdle(); }

namespace {

void Save(float badgeHeight) { Ports::Saving::Save(GlobalDefine::SAVE_AUTO_SLOT, false, badgeHeight); }

constexpr float badge = -64, noBadge = 0;

bool SavesOften() { return !SystemDefine::I().GetSystemDefineData("AUTO_SAVE_MINI"); }

}  // namespace

void Field::SaveToAutoSlot() { Save(badge); }

void Field::AutoSave() {
    if (SavesOften()) Save(badge);
}

void Field::AutoSaveQuietly() {
    if (SavesOften()) Save(noBadge);
}
