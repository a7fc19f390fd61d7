#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "engine/base/objects/object.h"

// Leaves a puff behind at every stride of its object. The puffs are children that play once when they are switched on.
class DustTrail final : public Component {
public:
    void LateUpdate() override;

    void Fields(auto& f) {
        f("puffs", m_Puffs);
        f("stride", m_Stride);
    }

private:
    std::vector<Ref<Object>> m_Puffs;
    float m_Stride = 1;  // map units

    std::vector<glm::vec3> m_Places;  // of the puffs, in the world
    glm::vec3 m_LastStep{0};
    std::size_t m_Next = 0;
};
