#pragma once

#include <array>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/objects/callback.h"
#include "engine/base/templates/template.h"
#include "engine/base/text/fields.h"
#include "engine/base/text/text_values.h"

// Names the fields in which components have templates that they copy by themselves. A template that would copy itself
// that way, also through others, is refused.
void RegisterCopyFields(std::initializer_list<std::string_view> names);

// A visitor of a component's field list that fills the fields from the template's element.
class TemplateBinder {
public:
    TemplateBinder(const Template& source, const std::vector<Object*>& made, int node, const TemplateElement& element)
        : m_Source(source), m_Made(made), m_Node(node), m_Element(element) {}

    template <class T>
    void operator()(std::string_view name, T& value) {
        Bind(name, value, true);
    }
    template <class T>
    void operator()(std::string_view name, T& value, OptionalField) {
        Bind(name, value, false);
    }

    // False where a field was wrong or missing, or the element holds more than the component's fields. Both are logged.
    bool Finish();

private:
    template <class T>
    struct Kind {
        static constexpr bool isRef = false, isList = false;
    };
    template <class T>
    struct Kind<Ref<T>> {
        static constexpr bool isRef = true, isList = false;
        using Target = T;
    };
    template <class T>
    struct Kind<std::vector<T>> {
        static constexpr bool isRef = false, isList = true;
        using Item = T;
    };
    template <class T, std::size_t N>
    struct Kind<std::array<T, N>> {
        static constexpr bool isRef = false, isList = true;
        using Item = T;
    };

    template <class T>
    void Bind(std::string_view name, T& value, bool required) {
        if constexpr (Kind<T>::isRef) {
            BindRef(name, value, required);
        } else if constexpr (std::is_same_v<T, Callback<>> || std::is_same_v<T, Callback<int>>) {
            BindCallback(name, value);
        } else if constexpr (requires { typename T::Listener; }) {
            typename T::Listener listener;
            BindCallback(name, listener);
            if (listener) value.Add(listener);
        } else if constexpr (Record<T>) {
            const auto* child = TakeChild(name, 0);
            if (child || required) BindRecord(value, child ? *child : NoElement());
        } else if constexpr (Kind<T>::isList) {
            BindList(name, value, required);
        } else if (const auto* attribute = Take(name)) {
            if (!FromText(attribute->value, value)) Fail(name, "cannot read \"" + attribute->value + "\"");
        }
    }

    template <class T>
    void BindRef(std::string_view name, Ref<T>& value, bool required) {
        const auto targets = Targets(name, required);
        if (targets.size() > 1) return Fail(name, "names several objects");
        if (targets.empty() && required && !m_Failed) return Fail(name, "names no object");
        if (!targets.empty()) value = Pick<T>(name, targets[0]);
    }

    template <class List>
    void BindList(std::string_view name, List& list, bool required) {
        using Item = typename Kind<List>::Item;
        if constexpr (Record<Item>) {
            const int count = CountChildren(name);
            if (!SetCount(name, list, count, required)) return;
            for (int i = 0; i < count; ++i) BindRecord(list[i], *TakeChild(name, i));
        } else if constexpr (Kind<Item>::isRef) {
            const auto targets = Targets(name, required);
            if (!SetCount(name, list, static_cast<int>(targets.size()), required)) return;
            for (std::size_t i = 0; i < targets.size(); ++i)
                list[i] = Pick<typename Kind<Item>::Target>(name, targets[i]);
        } else if (const auto* attribute = Take(name)) {
            const auto words = ExpandNames(attribute->value);
            if (!SetCount(name, list, static_cast<int>(words.size()), true)) return;
            for (std::size_t i = 0; i < words.size(); ++i) {
                Item item{};
                if (!FromText(words[i], item)) Fail(name, "cannot read \"" + words[i] + "\"");
                list[i] = item;
            }
        }
    }

    // A vector takes any number, an array its own; an optional array may stay shorter.
    template <class List>
    bool SetCount(std::string_view name, List& list, int count, bool required) {
        if constexpr (requires { list.resize(0); }) {
            list.resize(count);
        } else {
            const int length = static_cast<int>(list.size());
            if (count > length || (required && count < length)) {
                Fail(name, "has " + std::to_string(count) + " entries instead of " + std::to_string(length));
                return false;
            }
        }
        return true;
    }

    template <class T>
    void BindRecord(T& record, const TemplateElement& element) {
        TemplateBinder inner(m_Source, m_Made, m_Node, element);
        record.Fields(inner);
        m_Failed = !inner.Finish() || m_Failed;
    }

    template <class T>
    T* Pick(std::string_view name, int node) {
        if constexpr (std::is_same_v<T, Object>) {
            return m_Made[node];
        } else {
            T* component = m_Made[node]->GetComponent<T>();
            if (!component) Fail(name, "\"" + m_Made[node]->Name() + "\" has no " + std::string(TypeName<T>()));
            return component;
        }
    }

    template <class... Args>
    void BindCallback(std::string_view name, Callback<Args...>& value) {
        Component* target = nullptr;
        const auto function = FindHandler(name, sizeof...(Args) > 0, target);
        if (!function) return;
        if constexpr (sizeof...(Args) > 0)
            value = Callback<int>(target, function);
        else
            value = Callback<>(target, [function] { function(0); });
    }

    static const TemplateElement& NoElement();
    const TemplateElement::Attribute* Take(std::string_view name);
    const TemplateElement* TakeChild(std::string_view name, int index);
    int CountChildren(std::string_view name) const;
    std::vector<int> Targets(std::string_view name, bool required);
    std::function<void(int)> FindHandler(std::string_view name, bool callerGivesNumber, Component*& target);
    void Fail(std::string_view field, const std::string& why);

    const Template& m_Source;
    const std::vector<Object*>& m_Made;
    int m_Node;
    const TemplateElement& m_Element;
    std::uint64_t m_TakenAttributes = 0, m_TakenChildren = 0;  // a bit each
    bool m_Failed = false;
};
