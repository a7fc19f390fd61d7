#include "core/overlay_scenes.h"

bool IsOverlayLoaded(eSceneType scene) { return World::Current().IsSceneLoaded(NameOf(scene)); }

Routine LoadOverlay(eSceneType scene) {
    co_await WaitUntil{[load = World::Current().LoadScene(NameOf(scene))] { return load.IsDone(); }};
    co_await NextFrame();
}

Routine UnloadOverlay(eSceneType scene) {
    if (!IsOverlayLoaded(scene)) co_return;
    co_await WaitUntil{[unload = World::Current().UnloadScene(NameOf(scene))] { return unload.IsDone(); }};
}
