#pragma once

#include <vector>

#include "engine/base/objects/component.h"

// Base of a component class whose running instances are listed, in the order in which they were switched on.
template <class T>
class Listed : public Component {
public:
    // Do not switch instances on or off while iterating.
    static const std::vector<T*>& AllRunning() { return m_Instances; }

    ~Listed() override { Unlist(); }
    void OnEnable() override {
        m_Listed = static_cast<T*>(this);
        m_Instances.push_back(m_Listed);
    }
    void OnDisable() override { Unlist(); }
    void OnDestroy() override { Unlist(); }

private:
    void Unlist() {
        if (m_Listed) std::erase(m_Instances, m_Listed);
        m_Listed = nullptr;
    }

    static inline std::vector<T*> m_Instances;
    T* m_Listed = nullptr;
};
