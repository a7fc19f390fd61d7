#pragma once

#include "engine/stage/input/input.h"
#include "engine/stage/input/pointer_events.h"

class World;

// The input and its events, at their place in the frames of the world; it must be there as long as they run.
class Controls {
public:
    explicit Controls(World& world);

    Input input;

private:
    PointerDispatcher m_Pointers;
};
