#pragma once

#include "engine/stage/input/input.h"
#include "engine/stage/input/pointer_events.h"

class World;

// Hooks the input and its events into the world's frames. It must exist as long as they run.
class Controls {
public:
    explicit Controls(World& world);

    Input input;

private:
    PointerDispatcher m_Pointers;
};
