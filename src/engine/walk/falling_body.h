#pragma once

#include <glm/vec3.hpp>

#include "engine/base/objects/component.h"

// A small thing of mass 1 that is thrown, bounces and comes to rest on the ground of the walk mesh.
class FallingBody final : public Component {
public:
    bool useGravity = true;
    float radius = 0.25f;  // its centre rests this far above the ground

    void AddImpulse(glm::vec3 impulse) { m_Velocity += impulse; }
    void Sleep() { m_Velocity = glm::vec3(0); }
    glm::vec3 Velocity() const { return m_Velocity; }

    void FixedUpdate() override;
    void Fields(auto& f) { f("radius", radius); }

private:
    glm::vec3 m_Velocity{0};
};
