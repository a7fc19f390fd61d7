#include "ui/buttons/ui_button_sync_blocker.h"

#include <algorithm>
#include <vector>

#include "engine/base/objects/world.h"
#include "engine/stage/canvas/button.h"

namespace {

std::vector<UIButtonSyncBlocker*> g_Blockers;
double g_BlockedUntil = 0;  // real time
RoutineHandle g_Release;

Routine ReleaseWhenOver() {
    co_await WaitUntil{[] { return World::Current().clock.RealTime() >= g_BlockedUntil; }};
    for (auto* blocker : g_Blockers) blocker->Block(false);
}

}  // namespace

void UIButtonSyncBlocker::OnAwake() {
    _PanelGroup = GetComponent<AlphaGroup>();
    if (!_PanelGroup) _PanelGroup = &GetObject().AddComponent<AlphaGroup>();
    if (auto* button = GetComponent<Button>()) button->onTap.Add({this, &UIButtonSyncBlocker::OnTap});
    g_Blockers.push_back(this);
}

void UIButtonSyncBlocker::OnDestroy() { std::erase(g_Blockers, this); }

// A hidden button is not blocked, even if it appears before the block ends.
void UIButtonSyncBlocker::Block(bool flag) { _PanelGroup->blocked = flag && IsShown(); }

bool UIButtonSyncBlocker::IsShown() const {
    return _PanelGroup->takesTouches && _PanelGroup->alpha != 0 && GetObject().IsActiveInHierarchy();
}

void UIButtonSyncBlocker::OnTap() {
    if (!IsShown()) return;
    for (auto* blocker : g_Blockers) blocker->Block(true);
    g_BlockedUntil = World::Current().clock.RealTime() + (_blockingTime > 0 ? _blockingTime : 100) / 1000.0;
    if (!g_Release.IsRunning()) g_Release = World::Current().routines.Start(nullptr, ReleaseWhenOver());
}
