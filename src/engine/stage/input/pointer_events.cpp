#include "engine/stage/input/pointer_events.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/input/input.h"

namespace {

bool IsBlocked(const Object& element) {
    for (const Object* object = &element; object; object = object->Parent())
        if (const auto* group = object->GetComponent<AlphaGroup>(); group && group->blocked) return true;
    return false;
}

// The one in front; none where it is blocked.
Object* ElementAt(glm::vec2 position) {
    const auto hits = HitList(position);
    return hits.empty() || IsBlocked(*hits.front()) ? nullptr : hits.front();
}

}  // namespace

PointerDispatcher::Listeners PointerDispatcher::Listeners::On(Object& object, Wish wish) {
    Listeners result;
    for (const auto& component : object.Components()) {
        const auto* target = dynamic_cast<PointerTarget*>(component.get());
        if (target && component->IsRunning() && (target->*wish)()) result.list.emplace_back(component.get());
    }
    if (!result.list.empty()) result.object = &object;
    return result;
}

PointerDispatcher::Listeners PointerDispatcher::Listeners::Nearest(Object* element, Wish wish) {
    for (; element; element = element->Parent())
        if (auto listeners = On(*element, wish); listeners.object) return listeners;
    return {};
}

bool PointerDispatcher::Listeners::Prefer(glm::vec2 way) const {
    return std::any_of(list.begin(), list.end(), [way](const Ref<Component>& component) {
        return dynamic_cast<PointerTarget*>(component.Get())->PrefersDrag(way);
    });
}

bool PointerDispatcher::Listeners::PassGate() const {
    return Input::Current().IsGateOpen() || std::ranges::any_of(list, [](const Ref<Component>& component) {
               return component && dynamic_cast<PointerTarget*>(component.Get())->IgnoresGate();
           });
}

// A slider in a list takes the drags along it and leaves the others to the list.
PointerDispatcher::Listeners PointerDispatcher::ChooseDrag(Object* element, glm::vec2 way) {
    Listeners nearest = Listeners::Nearest(element, &PointerTarget::WantsDrag);
    for (Listeners other = nearest; other.object;
         other = Listeners::Nearest(other.object->Parent(), &PointerTarget::WantsDrag))
        if (other.Prefer(way)) return other;
    return nearest;
}

void PointerDispatcher::Step() {
    const auto touches = Input::Current().Touches();
    for (const Touch touch : std::vector<Touch>(touches.begin(), touches.end())) {
        if (touch.phase == TouchPhase::Began) Begin(touch.id, touch.position);
        const auto held =
            std::find_if(m_Held.begin(), m_Held.end(), [&](const Held& h) { return h.event.id == touch.id; });
        if (held == m_Held.end()) continue;
        if (touch.position != held->event.position) Move(*held, touch.position);  // a flick may end in the same frame
        if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled) continue;
        const Held ended = std::move(*held);
        m_Held.erase(held);
        End(ended, touch.position, touch.phase == TouchPhase::Canceled);
    }
    StepMouse();
}

void PointerDispatcher::Begin(int id, glm::vec2 position) {
    Held held;
    held.event = {id, position, {0, 0}, position};
    held.element = ElementAt(position);
    held.press = Listeners::Nearest(held.element, &PointerTarget::WantsPress);
    if (!held.press.PassGate()) return;
    for (Object* object = held.element; object; object = object->Parent())
        for (const auto& component : Listeners::On(*object, &PointerTarget::WantsDrag).list)
            if (dynamic_cast<PointerTarget*>(component.Get())->OnPressInside()) held.press = {};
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

    const glm::vec2 way = position - event.pressedAt;
    if (!event.dragging && glm::length(way) > dragThreshold) held.drag = ChooseDrag(held.element, way);
    if (!event.dragging && held.drag.object) {
        event.dragging = true;
        event.delta = way - glm::normalize(way) * dragThreshold;
        if (held.press.object != held.drag.object)
            std::exchange(held.press, {}).Tell(&PointerTarget::OnPointerUp, event);
        held.drag.Tell(&PointerTarget::OnDragBegin, event);
    }
    if (event.dragging) return held.drag.Tell(&PointerTarget::OnDrag, event);

    const bool over = held.press.object &&
                      Listeners::Nearest(ElementAt(position), &PointerTarget::WantsPress).object == held.press.object;
    if (std::exchange(held.over, over) != over) held.press.Tell(&PointerTarget::OnHover, over);
}

void PointerDispatcher::End(Held held, glm::vec2 position, bool canceled) {
    PointerEvent& event = held.event;
    event.delta = position - event.position;
    event.position = position;
    const bool taps = !canceled && !event.dragging && held.press.object && held.press.PassGate() &&
                      Listeners::Nearest(ElementAt(position), &PointerTarget::WantsPress).object == held.press.object;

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
        Listeners::Nearest(ElementAt(*mouse), &PointerTarget::WantsWheel).Tell(&PointerTarget::OnWheel, input.Wheel());
    if (mouse == m_MouseAt) return;
    m_MouseAt = mouse;
    Listeners hovered = Listeners::Nearest(ElementAt(*mouse), &PointerTarget::WantsPress);
    if (hovered.object == m_Hovered.object) return;
    std::exchange(m_Hovered, hovered).Tell(&PointerTarget::OnHover, false);
    hovered.Tell(&PointerTarget::OnHover, true);
}
