#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/objects/life.h"

// A function bound to the object it works on: once that is gone the callback reads as empty and does nothing.
// It may replace itself while it runs: the running one goes on to its end.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    // Callback<int>(this, [this](int id) { ... })
    template <std::invocable<Args...> F>
    Callback(const Living* owner, F function)
        : m_Owner(owner->GetLife()), m_Function(std::make_shared<std::function<void(Args...)>>(std::move(function))) {}

    // Callback<int>(this, &Page::OnSelect)
    template <class T, class Base>
        requires std::derived_from<T, Base>
    Callback(T* owner, void (Base::*method)(Args...))
        : Callback(static_cast<const Living*>(owner), [owner, method](Args... args) { (owner->*method)(args...); }) {}

    explicit operator bool() const { return m_Function && m_Owner.Alive(); }

    void operator()(Args... args) const {
        if (!*this) return;
        const auto running = m_Function;
        (*running)(args...);
    }

    bool operator==(std::nullptr_t) const { return !*this; }
    bool operator==(const Callback& other) const { return m_Function == other.m_Function; }

private:
    Life m_Owner;
    std::shared_ptr<std::function<void(Args...)>> m_Function;
};

// Several listeners of one event. Those whose owner is gone are skipped and dropped.
template <class... Args>
class Subscribers {
public:
    using Listener = Callback<Args...>;

    void Add(Callback<Args...> callback) { m_List.push_back(std::move(callback)); }
    void Remove(const Callback<Args...>& callback) { std::erase(m_List, callback); }
    void Clear() { m_List.clear(); }

    void operator()(Args... args) {
        std::erase_if(m_List, [](const auto& callback) { return !callback; });
        const auto listeners = m_List;  // a listener may add or remove some
        for (const auto& callback : listeners) callback(args...);
    }

private:
    std::vector<Callback<Args...>> m_List;
};
