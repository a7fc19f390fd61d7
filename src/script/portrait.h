#pragma once

#include "engine/base/objects/object.h"
#include "tables/BustupLabel.h"

class CharaBustupController;

// A portrait that a screen shows: borrowed from the object pool where the pool has it, otherwise made from its package.
// The screen calls Release when it closes and in its OnDestroy.
class Portrait {
public:
    // Replaces the one shown. A row without a picture shows nothing.
    void Show(BustupLabel label, int faceNo, Object& parent);
    void MoveTo(Object& parent);  // only while Get() returns one
    void Release();
    // Null if it shows nothing, or if somebody else has borrowed the same portrait since.
    CharaBustupController* Get() const;

private:
    Ref<Object> m_Object, m_Parent;
    bool m_IsBorrowed = false;
};
