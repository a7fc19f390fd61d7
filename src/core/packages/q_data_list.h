#pragma once

#include <algorithm>
#include <memory>
#include <span>
#include <vector>

// A list that is indexed by the labels of SIndex, which count as numbers. Copies share their items.
template <class T, class SIndex>
class qDataList {
public:
    qDataList() = default;
    explicit qDataList(std::shared_ptr<std::vector<T>> shared) {
        if (shared) list = std::move(shared);
    }
    explicit qDataList(std::span<const T> items) { list->assign(items.begin(), items.end()); }

    // Outside the list the nearest item; null for an empty list.
    const T* Get(int index) const { return list->empty() ? nullptr : &(*list)[std::clamp(index, 0, Count() - 1)]; }
    void Set(int index, T item) {  // outside the list nothing happens
        if (index >= 0 && index < Count()) (*list)[index] = std::move(item);
    }
    void Add(T item) { list->push_back(std::move(item)); }

    std::vector<T>& List() const { return *list; }
    int Count() const { return static_cast<int>(list->size()); }
    int Length() const { return Count(); }
    auto begin() const { return list->begin(); }
    auto end() const { return list->end(); }

private:
    std::shared_ptr<std::vector<T>> list = std::make_shared<std::vector<T>>();
};
