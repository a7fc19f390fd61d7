#pragma once

#include "engine/base/objects/routine.h"

// Prepares everything that the screens rely on, in a fixed order, in slices of about 0.3 s a frame: settings,
// publisher's services, tables, effects, sounds, pictures, the objects that all screens share. It reports its progress
// to the first scene.
Routine LoadGame();
