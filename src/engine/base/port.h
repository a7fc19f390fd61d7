#pragma once

#include <functional>
#include <utility>

// A service of a folder built on top of this one. That folder sets it when it registers its components; until then a
// call does nothing and answers a neutral value.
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
