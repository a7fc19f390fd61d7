#include "engine/stage/input/controls.h"

#include "engine/base/objects/world.h"

Controls::Controls(World& world) {
    world.OnPhase(Phase::Input, [this] {
        input.BeginFrame();
        m_Pointers.Step();
    });
}
