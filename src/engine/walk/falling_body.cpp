#include "engine/walk/falling_body.h"

#include "engine/base/objects/object.h"
#include "engine/walk/walk_space.h"

void FallingBody::FixedUpdate() {
    constexpr float step = 0.02f, gravity = 9.81f, bounce = 0.35f, slowestBounce = 1, groundSearch = 4;
    if (useGravity) m_Velocity.y -= gravity * step;
    if (m_Velocity == glm::vec3(0)) return;

    glm::vec3 position = GetObject().WorldPosition() + m_Velocity * step;
    const WalkMesh* mesh = WalkSpace::CurrentMesh();
    const auto ground = mesh ? mesh->Nearest(position, groundSearch) : std::nullopt;
    if (ground && position.y < ground->y + radius) {
        position.y = ground->y + radius;
        m_Velocity = m_Velocity.y < -slowestBounce ? m_Velocity * glm::vec3(bounce, -bounce, bounce) : glm::vec3(0);
    }
    GetObject().SetWorldPosition(position);
}
