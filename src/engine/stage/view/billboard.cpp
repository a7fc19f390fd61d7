#include "engine/stage/view/billboard.h"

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
    view.space = toCanvas * view.space;
    view.alpha *= alpha;
    DrawTree(painter, GetObject(), view);
}
