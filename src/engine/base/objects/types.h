#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/base/objects/component.h"

class TemplateBinder;

// A method that a template names for a callback field: `onTap="Page:OnJump(3)"`.
class HandlerSearch {
public:
    HandlerSearch(Component& target, std::string_view name, std::optional<int> argument)
        : m_Target(target), m_Name(name), m_Argument(argument) {}

    template <class T>
    void operator()(std::string_view name, void (T::*method)()) {
        if (name == m_Name) function = [target = static_cast<T*>(&m_Target), method](int) { (target->*method)(); };
    }
    template <class T>
    void operator()(std::string_view name, void (T::*method)(int)) {
        if (name != m_Name) return;
        needsNumber = !m_Argument;
        function = [target = static_cast<T*>(&m_Target), method, argument = m_Argument](int id) {
            (target->*method)(argument.value_or(id));
        };
    }

    std::function<void(int)> function;  // none where no handler has that name
    bool needsNumber = false;           // takes the caller's number, since the template gives none

private:
    Component& m_Target;
    std::string_view m_Name;
    std::optional<int> m_Argument;
};

// What templates need to know of a component class.
struct ComponentType {
    std::string_view name;
    std::uint8_t hooks;
    std::unique_ptr<Component> (*make)();
    void (*bind)(Component&, TemplateBinder&);
    void (*handlers)(Component&, HandlerSearch&);
};

// The class's own name, without namespaces.
template <class T>
constexpr std::string_view TypeName() {
    constexpr std::string_view text = __PRETTY_FUNCTION__;  // "... [T = UIButton]"
    constexpr auto name = text.substr(text.rfind("T = ") + 4);
    constexpr auto colons = name.rfind("::");
    return name.substr(colons == name.npos ? 0 : colons + 2, name.size() - (colons == name.npos ? 1 : colons + 3));
}

void RegisterComponentType(const ComponentType& type);
const ComponentType* FindComponentType(std::string_view name);

template <class T>
void BindComponent(Component& component, TemplateBinder& binder) {
    if constexpr (requires(T& target) { target.Fields(binder); }) static_cast<T&>(component).Fields(binder);
}

template <class T>
void SearchHandlers(Component& component, HandlerSearch& search) {
    if constexpr (requires { T::Handlers(search); }) T::Handlers(search);
}

// Makes component classes known to templates. Each folder registers its own in one function, which the program calls.
//
// A class lists what a template binds in `void Fields(auto& f)`, and the methods it may name for callbacks in
// `static void Handlers(auto& h) { h("OnTap", &Page::OnTap); }`.
template <class... T>
void RegisterComponents() {
    (RegisterComponentType({TypeName<T>(), HooksOf<T>(),
                            []() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, &BindComponent<T>,
                            &SearchHandlers<T>}),
     ...);
}
