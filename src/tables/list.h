#pragma once

#include <initializer_list>
#include <span>
#include <utility>
#include <vector>

namespace db {

// A column with as many entries as its row needs, for instance one a skill level. Outside there is a neutral entry: a
// level below 1 reads as 0.
template <class T>
class List {
public:
    using value_type = T;

    List() = default;
    List(std::initializer_list<T> entries) : m_Entries(entries) {}

    const T& operator[](int index) const {
        static const T neutral{};
        const auto place = static_cast<std::size_t>(index);
        return place < size() ? m_Entries[place] : neutral;
    }
    std::size_t size() const { return m_Entries.size(); }
    bool empty() const { return m_Entries.empty(); }
    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }

    void push_back(T entry) { m_Entries.push_back(std::move(entry)); }
    void Resize(std::size_t count) { m_Entries.resize(count); }
    std::span<T> Entries() { return m_Entries; }
    bool operator==(const List&) const = default;

private:
    std::vector<T> m_Entries;
};

}  // namespace db
