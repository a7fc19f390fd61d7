#pragma once

#include <vector>

#include "engine/base/component.h"
#include "engine/base/place.h"

// The root of a 2D screen. It covers the whole window, 720 units high and never narrower than 1280; in squarer windows
// bars lie above and below. Canvases lie on one another by their order; within one the tree decides.
class Canvas final : public Component {
public:
    int order = 0;         // higher lies in front
    bool visible = true;   // off: neither drawn nor hit

    void OnAwake() override;
    void OnDestroy() override;
    void LateUpdate() override;  // follows the window's size

    void Fields(auto& f) {
        f("order", order);
        f("visible", visible);
    }

    static std::vector<Canvas*> BackToFront();  // the running, visible ones
};

// The window as the canvases see it.
struct ScreenSize {
    glm::ivec2 window{1280, 720};  // pixels
    glm::ivec4 safeArea{0, 0, 1280, 720};  // pixels: x, y, width, height
    glm::vec2 Units() const;       // of a canvas
    float PixelsPerUnit() const;
};
ScreenSize& CurrentScreen();
