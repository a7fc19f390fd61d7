#pragma once

#include "core/scenes/scene_change_manager.h"

// Scenes loaded on top of the main one.

Routine LoadOverlay(eSceneType scene);  // to its end, and a frame more
Routine UnloadOverlay(eSceneType scene);
Routine UnloadIfThere(std::string scene);  // also one that is still loading
bool IsOverlayLoaded(eSceneType scene);
