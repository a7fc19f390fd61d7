#pragma once

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <vector>

#include "engine/base/objects/component.h"
#include "engine/stage/canvas/graphic.h"

class Painter;

// The root of a 2D screen. It covers the whole window, 720 units high and never narrower than 1280. Squarer windows
// have bars above and below, where only the map and the backgrounds go on. Canvases are stacked by their order, the
// newer one in front among equals; within a canvas the tree decides. A canvas inside another one keeps its own
// placement and size.
class Canvas final : public Component {
public:
    static constexpr std::uint8_t marks = MarkCanvas;

    // Higher is in front: 0 main scene, 10 field controls, 20 overlay scenes, 30 script windows, 40 header, key
    // guide, dialog and notices, 50 fade, 60 loading overlay, 70 effects of touches.
    int order = 0;
    bool visible = true;  // off: neither drawn nor hit
    // For a canvas inside another one: it also covers the bars above and below, up to the window's edges.
    bool coversBars = false;

    void OnAwake() override;
    void OnDestroy() override;
    void FitWindow();

    void Fields(auto& f) {
        f("order", order);
        f("visible", visible);
        f("coversBars", coversBars);
    }

    static std::vector<Canvas*> BackToFront();  // the running, visible ones
};

void DrawCanvases(Painter& painter);  // over the view of the main MapCamera, if there is one

// The canvases' part of the picture that the program draws. Canvas units count from its centre, y up.
struct ScreenSize {
    glm::ivec2 pixels{1280, 720};
    glm::ivec4 safeArea{0, 0, 1280, 720};  // in its pixels, from the lower left corner: x, y, width, height
    glm::ivec2 window{1280, 720};          // the whole window; larger than the picture where that has fewer pixels
    glm::ivec4 inWindow{0, 0, 1280, 720};  // where the canvases are, from the window's top left
    int bar = 0;                           // rows of pixels above the canvases, and as many below, in squarer windows

    glm::vec2 Units() const { return glm::vec2(pixels) / PixelsPerUnit(); }
    float PixelsPerUnit() const { return static_cast<float>(pixels.y) / 720; }
    glm::ivec2 WithBars() const { return {pixels.x, pixels.y + 2 * bar}; }
    glm::vec2 UnitsWithBars() const { return glm::vec2(WithBars()) / PixelsPerUnit(); }
    glm::vec2 ToCanvas(glm::vec2 windowPixel) const;  // counted from the window's top left, as pointers are

    // All of it safe. The scale makes a picture of fewer pixels, for slow devices.
    static ScreenSize OfWindow(glm::ivec2 window, float scale = 1);
};
const ScreenSize& CurrentScreen();
void SetCurrentScreen(const ScreenSize& screen);  // every canvas follows at once

// From a point on the canvas to the object's own space, and back.
glm::vec2 ToLocal(const Object& object, glm::vec2 canvasPoint);
glm::vec2 FromLocal(const Object& object, glm::vec2 localPoint);
