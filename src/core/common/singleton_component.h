#pragma once

#include "engine/base/objects/types.h"
#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"

// A scene manager or global service, of which there is one at a time, reached by T::I(). The first instance to wake is
// registered, even on an inactive object; a later one removes itself before its OnAwake.
template <class T, class Base = Component>
class SingletonComponent : public Base {
public:
    // Null where there is none, with a warning at every call. Callers that can do without it use Find.
    static T* I() {
        if (!m_Instance) Log::Warning("{} SingletonComponent is not", TypeName<T>());
        return m_Instance;
    }
    static T* Find() { return m_Instance; }
    static bool IsActive(bool not_find) { return static_cast<bool>(m_Instance); }

protected:
    bool MayWake() final {
        if (!m_Instance) m_Instance = static_cast<T*>(this);
        return m_Instance.Get() == this;
    }

private:
    static inline Ref<T> m_Instance;
};
