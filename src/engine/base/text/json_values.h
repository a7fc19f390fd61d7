/*
 * Turns C++ values into JSON and back by choosing a branch from each value's type at compile time.
 * Writer and Reader are both function objects handed to a record's field list: the list calls them
 * back with a name and a field, and they descend into that field the same way. Writer appends to
 * one buffer as it goes, while Reader makes a new Reader for each nested node and passes the first
 * problem outwards. Nodes point into a Document, which has to outlive them.
 */
#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/text/fields.h"

namespace Json {

// Points of two or three floats are objects with the keys x, y and z.
template <class T>
concept Point = !Record<T> && requires(T& point) {
    point.x;
    point.y;
};

template <Point T>
void PointFields(T& point, auto& f) {
    f("x", point.x);
    f("y", point.y);
    if constexpr (requires { point.z; }) f("z", point.z);
}

// The size is in bytes, 16777216 by default. The depth counts open objects and lists, so [[1]] has
// depth 2; it also bounds how deep Reader's own calls go for records that contain their own kind.
struct Limits {
    std::size_t size = 16 << 20;
    int depth = 32;
};

// Writes values one after the other; the library behind it stays out of this header.
class Writer {
public:
    Writer();
    ~Writer();
    std::string Take();

    template <class T>
    void operator()(std::string_view name, T& value, auto&&...) {
        Key(name);
        Value(value);
    }

    // The order of the branches matters: bool also counts as an integral type, and a string also
    // has a size and an index, so both are caught before the broader branch that would write them
    // as a number or a list.
    template <class T>
    void Value(T& value) {
        if constexpr (Record<T>) {
            BeginObject();
            value.Fields(*this);
            EndObject();
        } else if constexpr (Point<T>) {
            BeginObject();
            PointFields(value, *this);
            EndObject();
        } else if constexpr (SharedEntry<T>) {
            Value(*value);
        } else if constexpr (std::is_enum_v<T>) {
            Number(static_cast<int>(value));
        } else if constexpr (std::is_same_v<T, bool>) {
            Bool(value);
        } else if constexpr (std::is_floating_point_v<T>) {
            Number(value);
        } else if constexpr (std::is_integral_v<T>) {
            Number(static_cast<long long>(value));
        } else if constexpr (std::convertible_to<T, std::string_view>) {
            String(value);
        } else {
            BeginArray();
            for (std::size_t i = 0; i < value.size(); ++i) {
                // Indexing a vector<bool> yields a temporary proxy, which cannot bind to the T&
                // that Value takes.
                if constexpr (std::is_same_v<T, std::vector<bool>>)
                    Bool(value[i]);
                else
                    Value(value[i]);
            }
            EndArray();
        }
    }

private:
    void Key(std::string_view name);
    void String(std::string_view text);
    void Bool(bool value);
    void Number(long long value);
    // Without this overload an int would convert equally well to long long, float and double, and
    // the call would be ambiguous.
    void Number(int value) { Number(static_cast<long long>(value)); }
    // Kept apart from double so that 0.1f is written as 0.1 and not with the digits of its widened
    // value.
    void Number(float value);
    void Number(double value);
    void BeginObject();
    void EndObject();
    void BeginArray();
    void EndArray();

    struct Impl;
    std::unique_ptr<Impl> m_Impl;
};

// A value in a parsed text, valid as long as its document. One that is absent or null matches no type.
class Node {
public:
    Node() = default;
    explicit Node(const void* value) : m_Value(value) {}
    explicit operator bool() const;  // present and not null

    Node Member(std::string_view name) const;
    std::size_t Count() const;  // of an array
    Node At(std::size_t index) const;
    bool IsObject() const;
    bool IsArray() const;

    // False, changing nothing, for a value of another kind. Whole numbers out of range are clamped.
    bool Get(bool& value) const;
    bool Get(long long& value) const;
    bool Get(double& value) const;
    bool Get(std::string& value) const;

private:
    const void* m_Value = nullptr;
};

class Document {
public:
    Document();
    ~Document();
    std::string Parse(std::string_view text, Limits limits);  // what is wrong, or empty
    Node Root() const;

private:
    struct Impl;
    std::unique_ptr<Impl> m_Impl;
};

class Reader {
public:
    explicit Reader(Node node) : m_Node(node) {}

    std::string problem;  // the first one

    // Looks the field up by name and reads it through an inner Reader. Once a problem is set the
    // remaining fields are skipped, so the first one stays. Each level puts its name in front: a
    // text in x of pos gives "pos: x: expected a number".
    template <class T>
    void operator()(std::string_view name, T& value, auto&&...) {
        const Node member = m_Node.Member(name);
        if (!member || !problem.empty()) return;
        Reader inner(member);
        inner.Value(value);
        if (!inner.problem.empty()) problem = std::string(name) + ": " + inner.problem;
    }

    template <class T>
    void Value(T& value) {
        if constexpr (Record<T>) {
            if (!m_Node.IsObject()) return Fail("an object");
            value.Fields(*this);
        } else if constexpr (Point<T>) {
            if (!m_Node.IsObject()) return Fail("a point");
            PointFields(value, *this);
        } else if constexpr (SharedEntry<T>) {
            Value(*value);
        } else if constexpr (std::is_same_v<T, bool>) {
            if (!m_Node.Get(value)) Fail("true or false");
        } else if constexpr (std::is_floating_point_v<T>) {
            double read = 0;
            if (!m_Node.Get(read)) return Fail("a number");
            value = static_cast<T>(read);
        } else if constexpr (std::is_enum_v<T> || std::is_integral_v<T>) {
            ReadWhole(value);
        } else if constexpr (std::convertible_to<T, std::string_view>) {
            if (!m_Node.Get(value)) Fail("a text");
        } else {
            ReadList(value);
        }
    }

private:
    // Reads through long long and clamps to the target's own range, so for an unsigned 8-bit field
    // 300 becomes 255 and -5 becomes 0. The underlying type is asked for only after the choice
    // between the two traits, since a plain integer has none.
    template <class T>
    void ReadWhole(T& value) {
        using Whole =
            typename std::conditional_t<std::is_enum_v<T>, std::underlying_type<T>, std::type_identity<T>>::type;
        long long read = 0;
        if (!m_Node.Get(read)) return Fail("a number");
        constexpr auto least = static_cast<long long>(std::numeric_limits<Whole>::min());
        constexpr auto most = static_cast<long long>(std::numeric_limits<Whole>::max());
        value = static_cast<T>(static_cast<Whole>(read < least ? least : read > most ? most : read));
        if constexpr (NamedEnum<T>)
            if (NameOf(value).empty()) value = T{};  // a label that its table no longer has
    }

    // A fixed array takes what fits and keeps the rest as it is.
    template <class List>
    void ReadList(List& list) {
        if (!m_Node.IsArray()) return Fail("a list");
        const std::size_t count = m_Node.Count();
        if constexpr (requires { list.resize(count); }) {
            // Clearing first makes resize build fresh items; otherwise keys missing from the text
            // would keep values of the old items.
            list.clear();
            list.resize(count);
        }
        for (std::size_t i = 0; i < count && i < list.size() && problem.empty(); ++i) {
            Reader inner(m_Node.At(i));
            // A null item still takes its place: [1,null,3] read into a vector of int gives 1, 0,
            // 3.
            if (!inner.m_Node) continue;
            if constexpr (std::is_same_v<List, std::vector<bool>>) {
                bool item = false;
                inner.Value(item);
                list[i] = item;
            } else {
                inner.Value(list[i]);
            }
            // The item's index is not added, so the message names the list's field but not the
            // position.
            problem = std::move(inner.problem);
        }
    }

    void Fail(std::string_view wanted) { problem = "expected " + std::string(wanted); }

    Node m_Node;
};

}  // namespace Json
