#include "engine/walk/install.h"

#include "engine/base/templates/template_binder.h"
#include "engine/walk/falling_body.h"
#include "engine/walk/walk_space.h"
#include "engine/walk/walker.h"

void InstallWalk() { RegisterComponents<WalkSpace, Walker, Obstacle, ContactArea, ContactBody, FallingBody>(); }
