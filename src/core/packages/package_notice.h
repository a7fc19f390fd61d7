#pragma once

#include "engine/base/objects/life.h"

// What the player is told about the packages during play.
class PackageNotice final : public Living {
public:
    enum class Kind { None, Damaged, Renewed };  // a shipped package is damaged; the server has a new list

    void Set(Kind kind) { m_Kind = kind; }
    void ShowWhenIdle();  // call it every frame

private:
    Kind m_Kind = Kind::None;
};
