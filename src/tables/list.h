#pragma once

#include <initializer_list>
#include <utility>
#include <vector>

namespace db {

// A column with as many entries as its row needs, for instance one a skill level. Outside there is a neutral entry: a
// level below 1 reads as 0.
template <class T>
class List {
public:
    List() = default;
    List(std::initializer_list<T> entries) : m_Entries(entries) {}

    const T& operator[](int index) const {
        static const T neutral{};
        return index >= 0 && index < size() ? m_Entries[static_cast<std::size_t>(index)] : neutral;
    }
    int size() const { return static_cast<int>(m_Entries.size()); }
    bool empty() const { return m_Entries.empty(); }
    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }

    void push_back(T entry) { m_Entries.push_back(std::move(entry)); }
    bool operator==(const List&) const = default;

private:
    std::vector<T> m_Entries;
};

}  // namespace db
