#include "engine/base/objects/object.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/base/objects/world.h"

Object::~Object() {
    // Parts first: a component may look at its object until it is gone.
    m_Components.clear();
    m_Children.clear();
}

Object& Object::Scene() {
    Object* object = this;
    while (object->m_Parent) object = object->m_Parent;
    return *object;
}

Object& Object::AddChild(std::string name) {
    auto child = std::make_unique<Object>(std::move(name));
    Object& result = *child;
    result.m_Parent = this;
    result.m_Awake = m_Awake;
    result.m_Layer = m_Layer;
    result.m_ActiveInHierarchy = m_ActiveInHierarchy;
    m_Children.push_back(std::move(child));
    return result;
}

std::unique_ptr<Object> Object::Detach() {
    auto& siblings = m_Parent->m_Children;
    const auto own = siblings.begin() + SiblingIndex();
    auto self = std::move(*own);
    siblings.erase(own);
    m_Parent = nullptr;
    return self;
}

void Object::SetParent(Object* parent, bool keepWorldPlace) {
    if (!parent) parent = &World::Current().ActiveScene();
    if (!m_Parent || parent->IsInside(*this)) return;  // a scene's root stays, and nobody moves into himself
    const glm::vec2 worldScale =
        keepWorldPlace ? glm::vec2(glm::length(ToWorld().x), glm::length(ToWorld().y)) : glm::vec2(1);
    const glm::vec3 worldPosition = WorldPosition();

    auto self = Detach();
    m_Parent = parent;
    parent->m_Children.push_back(std::move(self));
    if (keepWorldPlace) {
        const Transform outer = parent->ToWorld();
        const auto ratio = [](float world, float parentScale) { return parentScale == 0 ? 1 : world / parentScale; };
        place.scale.x = std::copysign(ratio(worldScale.x, glm::length(outer.x)), place.scale.x);
        place.scale.y = std::copysign(ratio(worldScale.y, glm::length(outer.y)), place.scale.y);
        SetWorldPosition(worldPosition);
    }
    if (m_Dying && !parent->m_Dying) Spare();
    RefreshActive();
}

void Object::Spare() {
    m_Dying = false;
    for (const auto& child : m_Children) child->Spare();
}

int Object::SiblingIndex() const {
    const auto& siblings = m_Parent->m_Children;
    for (std::size_t i = siblings.size(); i-- > 0;)
        if (siblings[i].get() == this) return static_cast<int>(i);
    return -1;
}

void Object::SetSiblingIndex(int index) {
    auto& siblings = m_Parent->m_Children;
    const int last = static_cast<int>(siblings.size()) - 1;
    const auto from = siblings.begin() + SiblingIndex();
    const auto to = siblings.begin() + std::clamp(index, 0, last);
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

bool Object::IsInside(const Object& tree) const {
    for (const Object* object = this; object; object = object->m_Parent)
        if (object == &tree) return true;
    return false;
}

void Object::SetActive(bool active) {
    if (m_Active == active) return;
    m_Active = active;
    RefreshActive();
}

void Object::MarkActive(std::vector<Ref<Component>>& changed) {
    const bool active = m_Active && (!m_Parent || m_Parent->m_ActiveInHierarchy);
    if (active == m_ActiveInHierarchy) return;
    m_ActiveInHierarchy = active;
    m_TimesSwitchedOff += !active;
    for (const auto& component : m_Components) changed.emplace_back(component.get());
    for (const auto& child : m_Children) child->MarkActive(changed);
}

void Object::RefreshActive() {
    if (!m_Awake) return;  // still being made
    std::vector<Ref<Component>> changed;
    MarkActive(changed);
    for (const auto& component : changed)
        if (component) component->SetRunning(component->m_Enabled && component->m_Object->m_ActiveInHierarchy);
}

void Object::Attach(std::unique_ptr<Component> component, std::uint8_t hooks) {
    component->m_Object = this;
    component->m_Hooks = hooks;
    Component& added = *component;
    m_Components.push_back(std::move(component));
    if (m_Awake) World::Current().WakeComponent(added);
}

Object* Object::Find(std::string_view path) const {
    const auto end = std::min(path.find('/'), path.size());
    for (const auto& child : m_Children) {
        if (child->m_Name != path.substr(0, end)) continue;
        if (end == path.size()) return child.get();
        if (Object* found = child->Find(path.substr(end + 1))) return found;
    }
    return nullptr;
}

glm::vec2 Object::Size() const {
    return m_Parent && place.anchorMin != place.anchorMax ? place.SizeIn(m_Parent->Size()) : place.size;
}

void Object::SetSize(glm::vec2 size) {
    const glm::vec2 span = place.anchorMax - place.anchorMin;
    place.size = m_Parent ? size - m_Parent->Size() * span : size;
}

namespace {

// Where the pivot is in the parent's space while the position is zero.
glm::vec2 AnchorPoint(const Object& object) {
    const Object* parent = object.Parent();
    if (!parent) return {0, 0};
    const glm::vec2 anchor = object.place.Anchor();
    return anchor == parent->place.pivot ? glm::vec2(0) : (anchor - parent->place.pivot) * parent->Size();
}

}  // namespace

Transform Object::ToParent() const { return place.ToParent(AnchorPoint(*this)); }

Transform Object::ToWorld() const { return m_Parent ? m_Parent->ToWorld() * ToParent() : ToParent(); }

void Object::SetWorldPosition(glm::vec3 position) {
    const glm::vec3 local = m_Parent ? m_Parent->ToWorld().Inverse()(position) : position;
    place.position = local - glm::vec3(AnchorPoint(*this), 0);
}

void Object::SetLayer(int layer) {
    m_Layer = layer;
    for (const auto& child : m_Children) child->SetLayer(layer);
}

void Component::SetEnabled(bool enabled) {
    m_Enabled = enabled;
    SetRunning(enabled && m_Object->IsActiveInHierarchy());
}

void Component::SetRunning(bool running) {
    if (running == m_Running || !m_Awake) return;
    m_Running = running;
    if (running && !m_Started && (m_Hooks & HookStart)) World::Current().m_Starts.push_back(this);
    running ? OnEnable() : OnDisable();
}

RoutineHandle Component::StartRoutine(Routine routine) const {
    return World::Current().routines.Start(this, std::move(routine));
}
