/*
 * Publishes the scene's walk space and its mesh through `current`, and hooks two steps into the
 * world's phases: one runs the contacts, the other moves the running walkers by the clock's delta.
 */
#include "engine/walk/walk_space.h"

#include "engine/base/objects/world.h"
#include "engine/base/storage/asset_source.h"
#include "engine/base/text/log.h"
#include "engine/walk/walker.h"

namespace {

Ref<WalkSpace> current;

}  // namespace

WalkSpace* WalkSpace::Current() { return current; }
const WalkMesh* WalkSpace::CurrentMesh() { return current ? current->m_Mesh.get() : nullptr; }

void WalkSpace::OnAwake() {
    current = this;
    World::Current().StepInPhase<&WalkSpace::StepContacts>(Phase::Contacts, *this);
    World::Current().StepInPhase<&WalkSpace::StepWalkers>(Phase::Animation, *this);
    // The steps are registered before this return, so contacts run without a mesh too, and SetMesh
    // can supply one later.
    if (m_MeshName.empty()) return;
    m_Mesh = WalkMesh::Load(ReadAsset(m_MeshName).value_or(""));
    if (!m_Mesh) Log::Error("The walk mesh {} is missing or damaged", m_MeshName);
}

bool WalkSpace::StepContacts() {
    m_Contacts.Run();
    return true;
}

bool WalkSpace::StepWalkers() {
    for (Walker* walker : Walker::AllRunning()) walker->Step(World::Current().clock.Delta());
    return true;
}
