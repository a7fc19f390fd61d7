#pragma once

#include <cassert>
#include <concepts>
#include <cstddef>
#include <utility>

// A shared flag that outlives its object. References, callbacks and routines check it to see whether their target still
// exists. Everything runs on the one thread of the frame loop, so the count is a plain number.
class Life {
public:
    Life() = default;
    Life(const Life& other) : m_State(other.m_State) {
        if (m_State) ++m_State->users;
    }
    Life(Life&& other) noexcept : m_State(std::exchange(other.m_State, nullptr)) {}
    Life& operator=(Life other) noexcept {
        std::swap(m_State, other.m_State);
        return *this;
    }
    ~Life() {
        if (m_State && --m_State->users == 0) delete m_State;
    }

    static Life Begin() {
        Life life;
        life.m_State = new State;
        return life;
    }

    // An empty Life counts as dead.
    bool Alive() const { return m_State && m_State->alive; }
    bool Empty() const { return !m_State; }
    void End() {
        if (m_State) m_State->alive = false;
    }

private:
    struct State {
        int users = 1;
        bool alive = true;
    };
    State* m_State = nullptr;
};

// Base of everything that others may hold on to: objects, components, and plain helpers that own callbacks or routines.
class Living {
public:
    Living() : m_Life(Life::Begin()) {}
    Living(const Living&) = delete;
    Living& operator=(const Living&) = delete;
    virtual ~Living() { m_Life.End(); }

    const Life& GetLife() const { return m_Life; }

protected:
    void EndLife() { m_Life.End(); }

private:
    Life m_Life;
};

// A reference that reads as null once its target is destroyed. The pointer it gives is valid for the current call only.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_Target(target) {
        if (target) m_Life = target->GetLife();
    }
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return m_Life.Alive() ? m_Target : nullptr; }
    T* operator->() const {
        assert(Get() && "the target is missing or destroyed");
        return Get();
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return Get() == other.Get();
    }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return Get() == nullptr; }

private:
    T* m_Target = nullptr;
    Life m_Life;
};
