#pragma once

#include <functional>
#include <utility>

// A function that another layer provides. Until it is set, a call does nothing and returns a neutral value.
template <class Signature>
class Port;

template <class R, class... Args>
class Port<R(Args...)> {
public:
    Port& operator=(std::function<R(Args...)> function) {
        m_Function = std::move(function);
        return *this;
    }
    explicit operator bool() const { return m_Function != nullptr; }
    R operator()(Args... args) const { return m_Function ? m_Function(std::move(args)...) : R(); }

private:
    std::function<R(Args...)> m_Function;
};
