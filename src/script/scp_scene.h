#pragma once

#include <string_view>

// Changes to the scene of a SceneFile row in the middle of a script. The new scene stays dark until the script fades
// in. Returns false, after logging, for a name that the table lacks.
bool ScpChangeScene(std::string_view rowName);

// True once no scene change is running; the screen may still be dark.
bool ScpIsSceneReady();
