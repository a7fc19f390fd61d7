#pragma once

#include "engine/stage/input.h"
#include "engine/stage/pointer_events.h"

class World;

// Drives what players touch and see move: input and its events, scroll views, animation graphs, timelines. It takes its
// places in the frames of the world, and must be there as long as they run.
class Controls {
public:
    explicit Controls(World& world);

    Input input;

private:
    PointerDispatcher m_Pointers;
};
