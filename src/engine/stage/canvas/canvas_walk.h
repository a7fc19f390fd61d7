#pragma once

#include <algorithm>

#include "engine/base/objects/object.h"
#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/render/painter.h"

// An object as its canvas shows it: what it inherits from all above it.
struct CanvasView {
    Transform space;  // from its own space to the canvas
    glm::vec2 size{0}, pivot{0.5f};
    float alpha = 1;
    bool takesTouches = true;
    Painter::Opening opening;

    Rect Area() const { return Rect::Around(pivot, size); }
    bool Covers(const Rect& area, glm::vec2 canvasPoint) const;  // in its own space
    CanvasView Enter(const Object& object) const;

private:
    void Narrow(const Mask& mask);
};

inline CanvasView CanvasView::Enter(const Object& object) const {
    const Place& place = object.place;
    CanvasView view{space * place.ToParent((place.Anchor() - pivot) * size),
                    place.SizeIn(size),
                    place.pivot,
                    alpha,
                    takesTouches,
                    opening};
    for (const auto& component : object.Components()) {
        if (!(component->Marks() & (MarkAlphaGroup | MarkMask)) || !component->IsRunning()) continue;
        if (component->Marks() & MarkMask) {
            view.Narrow(static_cast<const Mask&>(*component));
            continue;
        }
        const auto& group = static_cast<const AlphaGroup&>(*component);
        view.alpha *= glm::clamp(group.alpha, 0.0f, 1.0f);
        view.takesTouches = view.takesTouches && group.takesTouches;
    }
    return view;
}

// Calls visit(object, graphic, view) for every graphic of the tree, back to front. Canvases inside it are left out:
// they have an order of their own. Drawing passes over what is invisible, touches do not.
template <bool OnlyVisible, class Visit>
void WalkTree(const Object& object, const CanvasView& view, const Visit& visit) {
    if (OnlyVisible && view.alpha <= 0) return;
    for (const auto& component : object.Components())
        if ((component->Marks() & MarkGraphic) && component->IsRunning())
            visit(object, static_cast<Graphic&>(*component), view);
    for (const auto& child : object.Children()) {
        if (!child->IsActive()) continue;
        const bool isCanvas = std::any_of(child->Components().begin(), child->Components().end(),
                                          [](const auto& component) { return component->Marks() & MarkCanvas; });
        if (!isCanvas) WalkTree<OnlyVisible>(*child, view.Enter(*child), visit);
    }
}

CanvasView ViewOf(const Object& object);
void DrawTree(Painter& painter, const Object& root, const CanvasView& rootView);
