#pragma once

#include <glm/vec4.hpp>

class Object;

// The part of the screen that panels use: free of cut-outs and round corners, and never wider than 1560 by 720.
namespace MSafeArea {

glm::vec4 GetSafeArea();          // x, y, width, height in pixels, from the lower left corner
void ApplyLayout(Object& panel);  // anchors the panel to it

}  // namespace MSafeArea
