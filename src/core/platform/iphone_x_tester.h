#pragma once

#include "engine/base/objects/component.h"

namespace iPhoneXTester {

// Placed in a development scene for screens with a cut-out. It outlives that scene, which is unloaded as soon as this
// starts.
class Controller final : public Component {
public:
    static constexpr const char* SCENE_NAME = "iPhoneX_Tester";

    void Start() override;
};

}  // namespace iPhoneXTester
