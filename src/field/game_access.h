#pragma once

enum class eDebugType;
class GlobalParam;

// Short forms of what all parts of the field ask of the rest of the game.
namespace Field {

GlobalParam& Game();
float FrameTime();
bool IsHardMode();
bool IsDebugSwitchOn(eDebugType type);

bool IsScriptRunning();
bool IsDialogOpen();
bool IsSceneIdle();  // no fade and no scene change

void AutoSave();  // unless the build keeps such saves to a minimum
void AutoSaveAlways();

}  // namespace Field
