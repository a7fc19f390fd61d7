#include "engine/stage/pointer_events.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/stage/alpha_group.h"
#include "engine/stage/input.h"

namespace {

bool IsBlocked(const Object& element) {
    for (const Object* object = &element; object; object = object->Parent())
        if (const auto* group = object->GetComponent<AlphaGroup>(); group && group->blocked) return true;
    return false;
}

}  // namespace

PointerDispatcher::Hearers PointerDispatcher::FindHearers(glm::vec2 position, bool (PointerTarget::*wants)() const) {
    Hearers result;
    const auto hits = HitList(position);
    if (hits.empty() || IsBlocked(*hits.front())) return result;
    for (Object* object = hits.front(); object && result.list.empty(); object = object->Parent()) {
        for (const auto& component : object->Components()) {
            const auto* target = dynamic_cast<PointerTarget*>(component.get());
            if (target && component->IsRunning() && (target->*wants)()) result.list.emplace_back(component.get());
        }
        if (!result.list.empty()) result.object = object;
    }
    return result;
}

void PointerDispatcher::Step() {
    const auto touches = Input::Current().Touches();
    for (const Touch touch : std::vector<Touch>(touches.begin(), touches.end())) {
        if (touch.phase == TouchPhase::Began) Begin(touch.id, touch.position);
        const auto held =
            std::find_if(m_Held.begin(), m_Held.end(), [&](const Held& h) { return h.event.id == touch.id; });
        if (held == m_Held.end()) continue;
        if (touch.phase == TouchPhase::Moved) Move(*held, touch.position);
        if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled) continue;
        const Held ended = std::move(*held);
        m_Held.erase(held);
        End(ended, touch.position, touch.phase == TouchPhase::Canceled);
    }
    StepMouse();
}

void PointerDispatcher::Begin(int id, glm::vec2 position) {
    if (!Input::Current().IsGateOpen()) return;
    Held held;
    held.event = {id, position, {0, 0}, position};
    held.press = FindHearers(position, &PointerTarget::WantsPress);
    held.drag = FindHearers(position, &PointerTarget::WantsDrag);
    for (const auto& component : held.drag.list)
        if (auto* target = dynamic_cast<PointerTarget*>(component.Get()); target && target->OnPressInside())
            held.press = {};
    m_Held.push_back(held);
    if (m_Hovered.object != held.press.object) m_Hovered.Tell(&PointerTarget::OnHover, false);
    m_Hovered = {};
    m_MouseAt.reset();
    held.press.Tell(&PointerTarget::OnPointerDown, held.event);
}

void PointerDispatcher::Move(Held& held, glm::vec2 position) {
    PointerEvent& event = held.event;
    event.delta = position - event.position;
    event.position = position;
    if (!Input::Current().IsGateOpen()) return;

    if (!event.dragging && !held.drag.list.empty() && glm::distance(position, event.pressedAt) > dragThreshold) {
        event.dragging = true;
        if (held.press.object != held.drag.object)
            std::exchange(held.press, {}).Tell(&PointerTarget::OnPointerUp, event);
        held.drag.Tell(&PointerTarget::OnDragBegin, event);
    }
    if (event.dragging) return held.drag.Tell(&PointerTarget::OnDrag, event);

    const bool over =
        held.press.object && FindHearers(position, &PointerTarget::WantsPress).object == held.press.object;
    if (std::exchange(held.over, over) != over) held.press.Tell(&PointerTarget::OnHover, over);
}

void PointerDispatcher::End(Held held, glm::vec2 position, bool canceled) {
    PointerEvent& event = held.event;
    event.delta = position - event.position;
    event.position = position;
    const bool taps = !canceled && !event.dragging && held.press.object && Input::Current().IsGateOpen() &&
                      FindHearers(position, &PointerTarget::WantsPress).object == held.press.object;

    held.press.Tell(&PointerTarget::OnPointerUp, event);
    held.press.Tell(&PointerTarget::OnHover, false);
    if (taps) held.press.Tell(&PointerTarget::OnPointerTap, event);
    if (event.dragging) held.drag.Tell(&PointerTarget::OnDragEnd, event);
}

void PointerDispatcher::StepMouse() {
    const Input& input = Input::Current();
    const auto mouse = input.Mouse();
    if (!mouse || !m_Held.empty() || !input.IsGateOpen()) return;
    if (input.Wheel() != 0)
        FindHearers(*mouse, &PointerTarget::WantsWheel).Tell(&PointerTarget::OnWheel, input.Wheel());
    if (mouse == m_MouseAt) return;
    m_MouseAt = mouse;
    Hearers hovered = FindHearers(*mouse, &PointerTarget::WantsPress);
    if (hovered.object == m_Hovered.object) return;
    std::exchange(m_Hovered, hovered).Tell(&PointerTarget::OnHover, false);
    hovered.Tell(&PointerTarget::OnHover, true);
}
