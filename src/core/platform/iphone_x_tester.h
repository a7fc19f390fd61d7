#pragma once

#include "engine/base/component.h"

namespace iPhoneXTester {

// Stands in a development scene for screens with a cut-out, and outlives it: the scene goes as soon as this starts.
class Controller final : public Component {
public:
    static constexpr const char* SCENE_NAME = "iPhoneX_Tester";

    void Start() override;
};

}  // namespace iPhoneXTester
