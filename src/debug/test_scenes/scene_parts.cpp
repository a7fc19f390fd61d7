/*
 * Holds small components for trying out scenes: one starts a fade-in, two change the scene by
 * name, on contact or on request, and one displays frame rate and memory use. They work
 * independently, except that the contact trigger uses LoadUIScene_Test to change the scene.
 */
#include "debug/test_scenes/scene_parts.h"

#include <algorithm>
#include <fmt/format.h>
#include <fstream>
#include <unistd.h>

#include "core/scenes/scene_change_manager.h"
#include "engine/base/text/log.h"
#include "engine/walk/contacts.h"

namespace {

long ResidentBytes() {
    long total = 0, resident = 0;
    // The second field of statm counts resident pages, hence the multiplication by the page size.
    // If the file can't be read, the result is 0.
    std::ifstream("/proc/self/statm") >> total >> resident;
    return resident * sysconf(_SC_PAGESIZE);
}

}  // namespace

void FadeIn_Test::Start() { SceneChangeManager::I()->StartFadeIn(); }

void LoadColliderScene_Test::OnAwake() {
    // Without a ContactArea on the same object, the component stays idle.
    if (auto* area = GetComponent<ContactArea>()) area->onEnter.Add({this, &LoadColliderScene_Test::OnEnter});
}

void LoadColliderScene_Test::OnEnter(Object& body) {
    if (body.tag != "Player") return;
    Log::Notice("{}", SceneName);
    LoadUIScene_Test::LoadScene(SceneName);
}

void LoadUIScene_Test::LoadScene(const std::string& SceneName) {
    SceneChangeManager::I()->SceneChange(SceneName, false);
}

void AllocMem_Test::Update() {
    box->SetActive(show);
    if (!show) return;
    const Clock& clock = World::Current().clock;
    const long allocMem = ResidentBytes();
    peakAlloc = std::max(peakAlloc, allocMem);
    // The peak is followed on every update while shown, but the current figure changes only after
    // more than 0.3 seconds.
    if (clock.RealTime() - lastAllocSet > 0.3) {
        lastAllocMemory = allocMem;
        lastAllocSet = clock.RealTime();
    }
    // The check of Delta avoids a division by zero. A frame of 0.02 seconds shows as 50.0 fps.
    text->SetText(showFPS && clock.Delta() > 0 ? fmt::format("{:.1f} fps", 1 / clock.Delta()) : "");
    if (memoryText)
        memoryText->SetText(
            fmt::format("{} MB, peak {} MB, {} collections", lastAllocMemory >> 20, peakAlloc >> 20, lastCollectNum));
}
