#include "engine/walk/contacts.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/base/objects/object.h"

void ContactBody::OnEnable() {
    Listed::OnEnable();
    ++m_TimesEnabled;
}

void ContactArea::OnEnable() {
    Listed::OnEnable();
    ++m_TimesEnabled;
}

bool ContactArea::Overlaps(const ContactBody& body) const {
    const glm::vec3 offset = body.GetObject().WorldPosition() - GetObject().WorldPosition();
    if (offset.y > height / 2 || offset.y + body.height < -height / 2) return false;
    if (size == glm::vec2(0)) return glm::length(Flat(offset)) <= radius + body.radius;
    return glm::length(glm::max(glm::abs(Flat(offset)) - size / 2.0f, 0.0f)) <= body.radius;
}

void ContactPass::Run() {
    std::swap(m_Pairs, m_Before);
    m_Pairs.clear();
    for (ContactBody* body : ContactBody::AllRunning())
        for (ContactArea* area : ContactArea::AllRunning())
            if (!area->solid && area->Overlaps(*body))
                m_Pairs.push_back({area, body, area->m_TimesEnabled, body->m_TimesEnabled});

    const auto isIn = [](const Pair& pair, const std::vector<Pair>& list) {
        return std::find(list.begin(), list.end(), pair) != list.end();
    };
    for (const Pair& pair : m_Before)
        if (pair.area && pair.body && !isIn(pair, m_Pairs)) pair.area->onLeave(pair.body->GetObject());
    for (const Pair& pair : m_Pairs)
        if (pair.IsRunning() && !isIn(pair, m_Before)) pair.area->onEnter(pair.body->GetObject());
    for (const Pair& pair : m_Pairs)
        if (pair.IsRunning()) pair.area->onStay(pair.body->GetObject());
}
