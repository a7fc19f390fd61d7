#pragma once

#include "core/common/singleton_component.h"

// The publisher's news pop-up, which this edition does not show.
class Vorna_News final : public SingletonComponent<Vorna_News> {
public:
    void Initialize() {}
    void NewsView() {}
    void NewsOff() {}
    void NewsViewChange() {}
    bool NewsIsView() const { return false; }
};
