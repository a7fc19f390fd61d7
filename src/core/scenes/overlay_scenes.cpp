#include "core/scenes/overlay_scenes.h"

#include <algorithm>

bool IsOverlayLoaded(eSceneType scene) { return World::Current().IsSceneLoaded(NameOf(scene)); }

Routine LoadOverlay(eSceneType scene) {
    co_await WaitUntil{[load = World::Current().LoadScene(NameOf(scene))] { return load.IsDone(); }};
    co_await NextFrame();
}

Routine UnloadOverlay(eSceneType scene) { return UnloadIfThere(std::string(NameOf(scene))); }

Routine UnloadIfThere(std::string scene) {
    const auto scenes = World::Current().LoadedScenes();
    if (std::ranges::find(scenes, scene) == scenes.end()) co_return;
    co_await WaitUntil{[unload = World::Current().UnloadScene(scene)] { return unload.IsDone(); }};
}
