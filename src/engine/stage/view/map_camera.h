#pragma once

#include <optional>

#include "engine/base/objects/listed.h"
#include "engine/stage/view/camera_view.h"
#include "engine/stage/view/lens.h"

class Painter;

// Draws the Terrain and the Billboards of its own scene behind all canvases. Its object's world position is the eye;
// it never turns. While it is switched off the map costs nothing.
class MapCamera final : public Listed<MapCamera>, public CameraView {
public:
    // Maps are baked for this view: the eye is at `usualOffset` from a point `usualFocusHeight` above the feet.
    static constexpr glm::vec3 usualOffset{0, 17, -17};
    static constexpr float usualFocusHeight = 0.8f;

    float pitch = 45, fieldOfView = 30;  // degrees

    static MapCamera* Main();  // the running camera that was switched on last; null if there is none

    Lens CurrentLens() const;
    glm::vec2 WorldToCanvas(glm::vec3 point) const { return CurrentLens().Project(point).point; }
    Ray ScreenPointToRay(glm::vec2 canvasPoint) const { return CurrentLens().RayThrough(canvasPoint); }
    glm::vec3 ScreenToWorld(glm::vec3 point) const override;

    // The first point at which the ray meets the terrain of the camera's scene.
    std::optional<glm::vec3> Raycast(const Ray& ray, float maxDistance = 100) const;

    // Whether the camera is running and draws any part of that sphere. Needs no window.
    bool Sees(glm::vec3 centre, float radius) const { return IsRunning() && CurrentLens().Sees(centre, radius); }

    void Draw(Painter& painter) const;

    void Fields(auto& f) {
        f("pitch", pitch);
        f("fieldOfView", fieldOfView);
    }
};
