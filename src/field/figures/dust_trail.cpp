#include "field/figures/dust_trail.h"

#include <glm/geometric.hpp>

void DustTrail::LateUpdate() {
    m_Places.resize(m_Puffs.size());
    const glm::vec3 feet = GetObject().WorldPosition();
    if (const float way = glm::distance(feet, m_LastStep); way >= m_Stride && !m_Puffs.empty()) {
        const bool warped = way > 2 * m_Stride;
        m_LastStep = feet;
        if (!warped) {
            m_Next = (m_Next + 1) % m_Puffs.size();
            m_Places[m_Next] = feet;
            m_Puffs[m_Next]->SetActive(false);
            m_Puffs[m_Next]->SetActive(true);
        }
    }
    for (std::size_t i = 0; i < m_Puffs.size(); ++i) m_Puffs[i]->place.position = m_Places[i] - feet;
}
