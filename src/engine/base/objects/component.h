#pragma once

#include <cstdint>
#include <type_traits>

#include "engine/base/objects/life.h"
#include "engine/base/objects/routine.h"

class Object;

// A part of an object with behaviour. The engine calls the hooks that a class overrides; the others cost nothing.
class Component : public Living {
public:
    Object& GetObject() const { return *m_Object; }

    bool IsEnabled() const { return m_Enabled; }
    void SetEnabled(bool enabled);
    bool IsRunning() const { return m_Running; }           // enabled, and its object active in the hierarchy
    std::uint8_t Marks() const { return m_Hooks & 0xf0; }  // of its class: see HooksOf

    // Runs its first step at once, then one step a frame, until this component's object is destroyed or switched off.
    RoutineHandle StartRoutine(Routine routine) const;

    template <class T>
    T* GetComponent() const;

    // All hooks run on the one thread of the frame loop.
    virtual void OnAwake() {}  // within creation, all fields bound, also when inactive
    virtual void Start() {}    // before the first update in which it runs
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    virtual void FixedUpdate() {}  // every 0.02 s of game time
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDestroy() {}  // references inside the destroyed tree are still valid
    virtual void OnPause(bool paused) {}
    virtual void OnFocus(bool focused) {}
    virtual void OnQuit() {}

protected:
    // Called on all components of a tree before the first OnAwake, and again right before each one's own. A component
    // that returns false is removed instead.
    virtual bool MayWake() { return true; }

private:
    friend class Object;
    friend class World;

    void SetRunning(bool running);

    Object* m_Object = nullptr;
    std::uint8_t m_Hooks = 0;
    bool m_Enabled = true;
    bool m_Running = false;
    bool m_Awake = false;
    bool m_Started = false;
};

enum ComponentHook : std::uint8_t { HookStart = 1, HookFixedUpdate = 2, HookUpdate = 4, HookLateUpdate = 8 };

// Which per-frame hooks T overrides. One that cannot be inspected (private, overloaded) counts as overridden. The upper
// four bits are free for `T::marks`, by which other layers find their components without a dynamic cast.
template <class T>
constexpr std::uint8_t HooksOf() {
    using Hook = void (Component::*)();
    std::uint8_t hooks = HookStart | HookFixedUpdate | HookUpdate | HookLateUpdate;
    if constexpr (requires { requires std::is_same_v<decltype(&T::Start), Hook>; }) hooks &= ~HookStart;
    if constexpr (requires { requires std::is_same_v<decltype(&T::FixedUpdate), Hook>; }) hooks &= ~HookFixedUpdate;
    if constexpr (requires { requires std::is_same_v<decltype(&T::Update), Hook>; }) hooks &= ~HookUpdate;
    if constexpr (requires { requires std::is_same_v<decltype(&T::LateUpdate), Hook>; }) hooks &= ~HookLateUpdate;
    if constexpr (requires { T::marks; }) hooks |= T::marks;
    return hooks;
}
