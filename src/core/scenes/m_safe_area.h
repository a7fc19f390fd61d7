#pragma once

#include <glm/vec4.hpp>

#include "engine/base/objects/component.h"

class CameraView;
class Object;

// The part of the screen that panels use: free of cut-outs and round corners, and never wider than 1560 by 720.
namespace MSafeArea {

glm::vec4 GetSafeArea();          // x, y, width, height in pixels, from the lower left corner
void ApplyLayout(Object& panel);  // anchors the panel to it
void ApplyLayout(CameraView& camera);

}  // namespace MSafeArea

// Keeps the viewport of the camera on its object within the usable part of the screen.
class CameraSetSafeArea final : public Component {
public:
    void OnAwake() override { Update(); }
    void Update() override;

private:
    glm::vec4 m_SafeArea{0};  // the last one applied
};
