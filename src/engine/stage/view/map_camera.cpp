/*
 * Shows the scene that its object is in. Projecting, picking and drawing each build a lens from
 * the object's position and the screen as they are at that moment, so nothing has to be updated
 * when the camera moves.
 */
#include "engine/stage/view/map_camera.h"

#include "engine/base/objects/world.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/view/billboard.h"
#include "engine/stage/view/landscape.h"
#include "engine/stage/view/terrain.h"
#include "engine/stage/view/view_painter.h"

namespace {

// Null without a terrain, while the one found is switched off, or if its data failed to load; a
// raycast then meets nothing.
Landscape* LandscapeOf(const Object& scene) {
    auto* terrain = scene.GetComponentInChildren<Terrain>();
    return terrain && terrain->IsRunning() ? terrain->LitLandscape() : nullptr;
}

}  // namespace

MapCamera* MapCamera::Main() { return AllRunning().empty() ? nullptr : AllRunning().back(); }

Lens MapCamera::CurrentLens() const {
    Lens lens(GetObject().WorldPosition(), pitch, fieldOfView, CurrentScreen().Units());
    // The scale was set by the screen without its bars. Widening afterwards adds what the bars
    // would hide and leaves that scale alone.
    lens.Widen(CurrentScreen().UnitsWithBars());
    return lens;
}

// The distance runs along the ray, so away from the screen's centre it is more than the depth.
glm::vec3 MapCamera::ScreenToWorld(glm::vec3 point) const { return ScreenPointToRay(point).At(point.z); }

std::optional<glm::vec3> MapCamera::Raycast(const Ray& ray, float maxDistance) const {
    const Landscape* landscape = LandscapeOf(GetObject().Scene());
    return landscape ? landscape->Data().Raycast(ray, maxDistance) : std::nullopt;
}

void MapCamera::Draw(Painter& painter) const {
    const Object& scene = GetObject().Scene();
    std::vector<const Billboard*> billboards;
    for (const Billboard* billboard : Billboard::AllRunning())
        if (billboard->GetObject().IsInside(scene)) billboards.push_back(billboard);
    PaintView(painter, CurrentLens(), LandscapeOf(scene), billboards, World::Current().clock.Time());
}
