#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/objects/component.h"
#include "engine/base/objects/life.h"
#include "engine/base/objects/place.h"

// A node of a scene's tree. Its parent owns it, it owns its components; everybody else holds a Ref.
// Children are drawn in their order, the last one in front.
class Object final : public Living {
public:
    explicit Object(std::string name) : m_Name(std::move(name)) {}
    ~Object() override;

    const std::string& Name() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }

    Object* Parent() const { return m_Parent; }
    Object& Scene();  // the root of the scene it belongs to
    std::span<const std::unique_ptr<Object>> Children() const { return m_Children; }
    std::span<const std::unique_ptr<Component>> Components() const { return m_Components; }

    // A new, empty child at the front.
    Object& AddChild(std::string name);

    // Makes this object the last child of another one (null: of the active scene), keeping its local placement or, if
    // asked, its world placement.
    void SetParent(Object* parent, bool keepWorldPlace = false);
    void MoveToFront() { SetSiblingIndex(static_cast<int>(m_Parent->m_Children.size()) - 1); }
    void SetSiblingIndex(int index);
    int SiblingIndex() const;
    bool IsInside(const Object& tree) const;  // true for the tree's root too

    bool IsActive() const { return m_Active; }
    bool IsActiveInHierarchy() const { return m_ActiveInHierarchy; }
    void SetActive(bool active);
    int TimesSwitchedOff() const { return m_TimesSwitchedOff; }

    template <class T, class... Args>
    T& AddComponent(Args&&... args) {
        auto component = std::make_unique<T>(std::forward<Args>(args)...);
        T& result = *component;
        Attach(std::move(component), HooksOf<T>());
        return result;
    }
    template <class T>
    T* GetComponent() const {
        for (const auto& component : m_Components)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    // On this object or below it, the inactive ones included.
    template <class T>
    T* GetComponentInChildren() const {
        if (auto* found = GetComponent<T>()) return found;
        for (const auto& child : m_Children)
            if (auto* found = child->GetComponentInChildren<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* GetComponentInParent() const {
        for (const Object* object = this; object; object = object->m_Parent)
            if (auto* found = object->GetComponent<T>()) return found;
        return nullptr;
    }

    // Finds a descendant by a path such as "Panel/Label"; returns null if there is none.
    Object* Find(std::string_view path) const;

    glm::vec2 Size() const;        // width and height of its rectangle
    void SetSize(glm::vec2 size);  // whatever its anchors are
    Transform ToParent() const;    // from its own space, whose origin is its pivot
    Transform ToWorld() const;
    glm::vec3 WorldPosition() const { return ToWorld().origin; }
    void SetWorldPosition(glm::vec3 position);

    int Layer() const { return m_Layer; }
    void SetLayer(int layer);  // on the whole tree

    Place place;
    std::string tag;

    // Lent from a pool: when a tree that holds it is destroyed, its own hooks run last, so that the borrower can still
    // return it untouched.
    bool lent = false;

private:
    friend class World;
    friend class TemplateInstance;
    friend class Component;

    void Attach(std::unique_ptr<Component> component, std::uint8_t hooks);
    std::unique_ptr<Object> Detach();
    void Spare();  // moved out of a tree that is being destroyed
    // Recomputes which of the tree's objects are active and calls their components' hooks.
    void RefreshActive();
    void MarkActive(std::vector<Ref<Component>>& changed);

    std::string m_Name;
    Object* m_Parent = nullptr;
    std::vector<std::unique_ptr<Object>> m_Children;
    std::vector<std::unique_ptr<Component>> m_Components;
    int m_Layer = 0;
    int m_TimesSwitchedOff = 0;
    bool m_Active = true;
    bool m_ActiveInHierarchy = false;
    bool m_Dying = false;
    bool m_Awake = false;  // its components' creation hooks have run; one added later wakes at once
};

template <class T>
T* Component::GetComponent() const {
    return m_Object->GetComponent<T>();
}
