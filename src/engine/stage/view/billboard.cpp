/*
 * Draws an object's tree as a picture on a map, and tells whether the main camera, which has to be
 * in the same scene, has it in view.
 */
#include "engine/stage/view/billboard.h"

#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/stage/canvas/canvas_walk.h"
#include "engine/stage/view/map_camera.h"

bool Billboard::WasDrawn() const {
    const MapCamera* camera = MapCamera::Main();
    return IsRunning() && camera && &camera->GetObject().Scene() == &GetObject().Scene() &&
           camera->Sees(GetObject().WorldPosition(), radius);
}

void Billboard::Draw(Painter& painter, const Transform& toCanvas, float alpha) const {
    CanvasView view = ViewOf(GetObject());
    view.space.origin = glm::vec3(0);  // only the scale and the rotation of the objects above it apply
    // Applied from right to left: the object's own scale and rotation, then the lean, then the way
    // to the screen. A lean of 60 degrees halves the height.
    view.space = toCanvas * Transform{.y = {0, std::cos(glm::radians(lean))}} * view.space;
    view.alpha *= alpha;
    DrawTree(painter, GetObject(), view);
}
