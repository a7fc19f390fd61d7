#pragma once

#include <algorithm>
#include <vector>

// The running components of one kind, stepped in the order in which they were switched on. They may come and go during
// the step; those that come are stepped from the next one on.
template <class T>
class RunningList {
public:
    void Add(T* item) { m_List.push_back(item); }
    void Remove(T* item) { std::replace(m_List.begin(), m_List.end(), item, static_cast<T*>(nullptr)); }

    template <class F>
    void Each(const F& step) {
        std::erase(m_List, nullptr);
        for (std::size_t i = 0, count = m_List.size(); i < count; ++i)
            if (m_List[i]) step(*m_List[i]);
    }

private:
    std::vector<T*> m_List;
};
