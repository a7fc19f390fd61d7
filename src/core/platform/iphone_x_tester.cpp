#include "core/platform/iphone_x_tester.h"

#include "engine/base/objects/world.h"

void iPhoneXTester::Controller::Start() {
    GetObject().SetName(SCENE_NAME);
    GetObject().SetParent(World::Current().FindScene(""));  // the one that is never unloaded
    World::Current().UnloadScene(SCENE_NAME);
}
