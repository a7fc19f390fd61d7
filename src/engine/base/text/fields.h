#pragma once

#include <array>
#include <concepts>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <vector>

// One field list a record:
//
//     struct Stack {
//         int label = 0, have = 0;
//         void Fields(auto& f) { f("label", label); f("have", have); }
//     };
//
// It serves JSON, templates, equality and debug screens alike: each of them is a function object that is shown every
// field with its name, in the declared order.

namespace fields_detail {
struct Probe {
    template <class T>
    void operator()(std::string_view, T&&, auto&&...) {}
};
}  // namespace fields_detail

template <class T>
concept Record = std::is_class_v<std::remove_const_t<T>> &&
                 requires(std::remove_const_t<T>& record, fields_detail::Probe& probe) { record.Fields(probe); };

// Given as third argument, f("text", text, Optional): a template may leave it out, and each use tests it.
struct OptionalField {};
inline constexpr OptionalField Optional;

// Enums know their names at run time through an overload beside them, found by the enum's type:
//
//     ENUM_NAMES(eUIAnimationPlayType, "START", "IDLE", "END")
//
// Value and place in the list are equal; an enum that begins elsewhere adds EnumFirst(E) beside it.
#define ENUM_NAMES(Enum, ...)                                                         \
    inline std::span<const std::string_view> EnumNames(Enum) {                        \
        static constexpr auto names = std::to_array<std::string_view>({__VA_ARGS__}); \
        return names;                                                                 \
    }

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) {
    { EnumNames(value) } -> std::convertible_to<std::span<const std::string_view>>;
};

template <class E>
constexpr int FirstOf() {
    if constexpr (requires(E value) { EnumFirst(value); })
        return EnumFirst(E{});
    else
        return 0;
}

// The value's name, empty for a value outside the enum.
template <NamedEnum E>
std::string_view NameOf(E value) {
    const auto names = EnumNames(value);
    const auto index = static_cast<std::size_t>(static_cast<int>(value) - FirstOf<E>());
    return index < names.size() ? names[index] : std::string_view{};
}

template <NamedEnum E>
std::optional<E> EnumFromName(std::string_view name) {
    const auto names = EnumNames(E{});
    for (std::size_t i = 0; i < names.size(); ++i)
        if (names[i] == name) return static_cast<E>(static_cast<int>(i) + FirstOf<E>());
    return std::nullopt;
}

// A list may share its entries with another one. They are never null.
template <class T>
concept SharedEntry = requires(T& entry) {
    typename T::element_type;
    *entry;
};

namespace fields_detail {

template <class T>
bool Same(T& a, T& b);

struct Collector {
    std::vector<void*> list;
    template <class T>
    void operator()(std::string_view, T& value, auto&&...) {
        list.push_back(&value);
    }
};

struct Comparer {
    const std::vector<void*>& others;
    std::size_t next = 0;
    bool same = true;
    template <class T>
    void operator()(std::string_view, T& value, auto&&...) {
        same = same && Same(value, *static_cast<T*>(others[next]));
        ++next;
    }
};

template <class T>
bool Same(T& a, T& b) {
    if constexpr (Record<T>) {
        Collector collector;
        b.Fields(collector);
        Comparer comparer{collector.list};
        a.Fields(comparer);
        return comparer.same;
    } else if constexpr (SharedEntry<T>) {
        return Same(*a, *b);
    } else if constexpr (requires {
                             a.begin();
                             a.size();
                         } && !std::convertible_to<T, std::string_view>) {
        if (a.size() != b.size()) return false;
        if constexpr (std::is_same_v<T, std::vector<bool>>) {
            return a == b;
        } else {
            for (std::size_t i = 0; i < a.size(); ++i)
                if (!Same(a[i], b[i])) return false;
            return true;
        }
    } else {
        return a == b;
    }
}

}  // namespace fields_detail

// Two records are equal when all their listed fields are.
template <Record T>
bool SameFields(const T& a, const T& b) {
    return fields_detail::Same(const_cast<T&>(a), const_cast<T&>(b));
}
