#pragma once

#include <memory>
#include <string>

#include "engine/base/objects/component.h"
#include "engine/walk/contacts.h"
#include "engine/walk/walk_mesh.h"

// Gives a scene its walk mesh, and steps the walkers and contacts. One scene at a time has one.
//
//     <WalkSpace mesh="meadow/walk.data"/>
class WalkSpace final : public Component {
public:
    static WalkSpace* Current();           // null outside maps
    static const WalkMesh* CurrentMesh();  // null too if the mesh is missing or damaged

    void SetMesh(std::shared_ptr<const WalkMesh> mesh) { m_Mesh = std::move(mesh); }

    void OnAwake() override;
    void Fields(auto& f) { f("mesh", m_MeshName); }

private:
    bool StepContacts();
    bool StepWalkers();

    std::string m_MeshName;
    std::shared_ptr<const WalkMesh> m_Mesh;
    ContactPass m_Contacts;
};
