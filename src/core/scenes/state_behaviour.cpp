#include "core/scenes/state_behaviour.h"

#include "engine/base/objects/world.h"

Routine StateBehaviour::Initialize() {
    IEnumeratorWait = false;
    co_return;
}

Routine StateBehaviour::DestroyState() {
    SetActive(false);
    IEnumeratorWait = false;
    co_return;
}

void StateBehaviour::DestroyCreateObject() {
    World::Current().Destroy(m_CreateObject.Get());
    m_CreateObject = nullptr;
}

void StateBehaviour::SetActive(bool flag) {
    if (!hideCanvas) return;
    hideCanvas->alpha = flag ? 1 : 0;
    hideCanvas->takesTouches = flag;
    hideCanvas->GetObject().SetActive(flag);
}

void StateBehaviour::SetAlpha(float alpha) {
    if (hideCanvas) hideCanvas->alpha = alpha;
}
