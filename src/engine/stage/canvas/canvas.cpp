#include "engine/stage/canvas/canvas.h"

#include <algorithm>

#include "engine/base/objects/object.h"
#include "engine/stage/canvas/canvas_walk.h"
#include "engine/stage/input/pointer_events.h"
#include "engine/stage/view/map_camera.h"

namespace {

std::vector<Canvas*> g_Canvases;  // the younger ones behind
ScreenSize g_Screen;

constexpr float height = 720, leastWidth = 1280;

}  // namespace

void Canvas::OnAwake() {
    g_Canvases.push_back(this);
    FitWindow();
}

void Canvas::OnDestroy() { std::erase(g_Canvases, this); }

void Canvas::FitWindow() {
    Place& place = GetObject().place;
    if (!GetObject().Parent()->GetComponentInParent<Canvas>()) {
        place = {};
        place.size = g_Screen.Units();
    } else if (coversBars) {
        place.size.y = g_Screen.UnitsWithBars().y - g_Screen.Units().y;
    }
}

std::vector<Canvas*> Canvas::BackToFront() {
    std::vector<Canvas*> shown;
    std::copy_if(g_Canvases.begin(), g_Canvases.end(), std::back_inserter(shown),
                 [](const Canvas* canvas) { return canvas->IsRunning() && canvas->visible; });
    std::stable_sort(shown.begin(), shown.end(), [](const Canvas* a, const Canvas* b) { return a->order < b->order; });
    return shown;
}

ScreenSize ScreenSize::OfWindow(glm::ivec2 window, float scale) {
    ScreenSize screen;
    screen.window = glm::max(window, glm::ivec2(1));
    glm::ivec2 size = screen.window;
    size.y = std::clamp(static_cast<int>(static_cast<float>(size.x) * height / leastWidth), 1, size.y);
    if ((screen.window.y - size.y) % 2 != 0 && size.y > 1) --size.y;  // both bars are of the same height
    screen.inWindow = {(screen.window - size) / 2, size};
    screen.pixels = glm::max(glm::ivec2(glm::vec2(size) * scale), glm::ivec2(1));
    screen.bar = static_cast<int>(std::lround(static_cast<float>(screen.inWindow.y) * scale));
    screen.safeArea = {0, 0, screen.pixels};
    return screen;
}

glm::vec2 ScreenSize::ToCanvas(glm::vec2 windowPixel) const {
    const glm::vec2 corner(inWindow.x, inWindow.y), size(inWindow.z, inWindow.w);
    const glm::vec2 share = (windowPixel - corner) / size - 0.5f;
    return glm::vec2(share.x, -share.y) * Units();
}

const ScreenSize& CurrentScreen() { return g_Screen; }

void SetCurrentScreen(const ScreenSize& screen) {
    g_Screen = screen;
    for (Canvas* canvas : g_Canvases) canvas->FitWindow();
}

glm::vec2 ToLocal(const Object& object, glm::vec2 canvasPoint) { return object.ToWorld().Inverse()(canvasPoint); }
glm::vec2 FromLocal(const Object& object, glm::vec2 localPoint) { return object.ToWorld()(localPoint); }

void CanvasView::Narrow(const Mask& mask) {
    const Rect area = Area();
    Rect seen{glm::vec2(1e9f), glm::vec2(-1e9f)};
    for (const glm::vec2 corner : {area.min, area.max, {area.min.x, area.max.y}, {area.max.x, area.min.y}}) {
        seen.min = glm::min(seen.min, space(corner));
        seen.max = glm::max(seen.max, space(corner));
    }
    opening.area = opening.area.Common(seen);
    if (!mask.outline || area.IsEmpty()) return;
    opening.outline = mask.outline.get();
    Transform toArea;
    toArea.x = {1 / size.x, 0};
    toArea.y = {0, 1 / size.y};
    toArea.origin = {pivot, 0};
    opening.toOutline = toArea * space.Inverse();
}

bool CanvasView::Covers(const Rect& area, glm::vec2 canvasPoint) const {
    const bool isFlat = space.x.x * space.y.y == space.x.y * space.y.x;  // scaled to nothing
    return !isFlat && opening.area.Contains(canvasPoint) && area.Contains(space.Inverse()(canvasPoint));
}

CanvasView ViewOf(const Object& object) {
    return object.Parent() ? ViewOf(*object.Parent()).Enter(object) : CanvasView().Enter(object);
}

namespace {

void DrawGraphic(Painter& painter, Graphic& graphic, const CanvasView& view, const Rect& area) {
    painter.SetSpace(view.space);
    painter.SetAlpha(view.alpha);
    painter.SetOpening(view.opening);
    graphic.Draw(painter, area);
}

// A backdrop or an effect as wide as the canvas goes on behind the bars that it touches.
void ExtendBehindBars(CanvasView& view, Rect& area) {
    const glm::vec2 half = g_Screen.Units() * 0.5f - 0.5f;  // rounding must not leave a gap
    const glm::vec2 a = view.space(area.min), b = view.space(area.max);
    const Rect seen = Rect{glm::min(a, b), glm::max(a, b)}.Common(view.opening.area);
    const bool isUpright = view.space.x.y == 0 && view.space.y.x == 0 && view.space.y.y > 0;
    if (!isUpright || seen.min.x > -half.x || seen.max.x < half.x) return;
    const float bar = static_cast<float>(g_Screen.bar) / g_Screen.PixelsPerUnit(), more = bar / view.space.y.y;
    if (seen.min.y <= -half.y) view.opening.area.min.y -= bar, area.min.y -= more;
    if (seen.max.y >= half.y) view.opening.area.max.y += bar, area.max.y += more;
    if (std::min(a.y, b.y) >= half.y) area.min.y += more;  // particles that fall in begin outside the window
}

// In a squarer window panels end at the bars, also those that slide in.
void DrawWithBars(Painter& painter, const Canvas& canvas) {
    CanvasView root = ViewOf(canvas.GetObject());
    root.opening.area = root.opening.area.Common(Rect::Around({0.5f, 0.5f}, g_Screen.Units()));
    WalkTree<true>(canvas.GetObject(), root, [&](const Object&, Graphic& graphic, const CanvasView& given) {
        CanvasView view = given;
        Rect area = view.Area();
        if (graphic.IsBackdrop()) ExtendBehindBars(view, area);
        DrawGraphic(painter, graphic, view, area);
    });
}

}  // namespace

void DrawTree(Painter& painter, const Object& root, const CanvasView& rootView) {
    WalkTree<true>(root, rootView, [&painter](const Object&, Graphic& graphic, const CanvasView& view) {
        DrawGraphic(painter, graphic, view, view.Area());
    });
}

void DrawCanvases(Painter& painter) {
    if (const MapCamera* camera = MapCamera::Main()) camera->Draw(painter);
    for (const Canvas* canvas : Canvas::BackToFront())
        if (g_Screen.bar > 0 && !canvas->coversBars)
            DrawWithBars(painter, *canvas);
        else
            DrawTree(painter, canvas->GetObject(), ViewOf(canvas->GetObject()));
}

std::vector<Object*> HitList(glm::vec2 position) {
    std::vector<Object*> hits;
    for (const Canvas* canvas : Canvas::BackToFront()) {
        const bool hasBars = g_Screen.bar > 0 && !canvas->coversBars;
        WalkTree<false>(canvas->GetObject(), ViewOf(canvas->GetObject()),
                        [&](const Object& object, const Graphic& graphic, CanvasView view) {
                            if (!graphic.takesTouches || !view.takesTouches) return;
                            Rect area = view.Area();
                            if (hasBars && graphic.IsBackdrop()) ExtendBehindBars(view, area);
                            if (!view.Covers(area, position)) return;
                            if (hits.empty() || hits.back() != &object) hits.push_back(&graphic.GetObject());
                        });
    }
    std::reverse(hits.begin(), hits.end());
    return hits;
}
