#pragma once

#include "engine/base/component.h"
#include "engine/stage/graphic.h"

#include <vector>

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>

class Painter;

// The root of a 2D screen. It covers the whole window, 720 units high and never narrower than 1280; in squarer windows
// bars lie above and below. Canvases lie on one another by their order, among equals the younger one in front; within
// one the tree decides. One that lies inside another canvas keeps its own place and size.
class Canvas final : public Component {
public:
    static constexpr std::uint8_t marks = MarkCanvas;

    int order = 0;        // higher lies in front
    bool visible = true;  // off: neither drawn nor hit

    void OnAwake() override;
    void OnDestroy() override;
    void FitWindow();

    void Fields(auto& f) {
        f("order", order);
        f("visible", visible);
    }

    static std::vector<Canvas*> BackToFront();  // the running, visible ones
};

void DrawCanvases(Painter& painter);

// The window as the program sees it: without the bars of a squarer one. Canvas units count from its centre, y up.
struct ScreenSize {
    glm::ivec2 pixels{1280, 720};
    glm::ivec4 safeArea{0, 0, 1280, 720};  // pixels from the lower left corner: x, y, width, height
    glm::ivec2 corner{0, 0};               // of the picture in the window: the bars' width and height

    glm::vec2 Units() const { return glm::vec2(pixels) / PixelsPerUnit(); }
    float PixelsPerUnit() const { return static_cast<float>(pixels.y) / 720; }
    glm::vec2 ToCanvas(glm::vec2 windowPixel) const;  // counted from the window's top left, as pointers are

    static ScreenSize OfWindow(glm::ivec2 window);  // all of it safe
};
const ScreenSize& CurrentScreen();
void SetCurrentScreen(const ScreenSize& screen);  // every canvas follows at once

// From a point on the canvas to the object's own space, and back.
glm::vec2 ToLocal(const Object& object, glm::vec2 canvasPoint);
glm::vec2 FromLocal(const Object& object, glm::vec2 localPoint);
