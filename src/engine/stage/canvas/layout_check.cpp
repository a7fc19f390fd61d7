#include "engine/stage/canvas/layout_check.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/canvas_walk.h"
#include "engine/stage/text/label.h"

namespace {

constexpr float tolerance = 1, smallestText = 20;  // canvas units

std::string PathOf(const Object& object) {
    const Object* parent = object.Parent();
    return parent && parent->Parent() ? PathOf(*parent) + "/" + object.Name() : object.Name();
}

Rect SafeArea(bool withBars) {
    const ScreenSize& screen = CurrentScreen();
    const glm::vec2 corner(screen.safeArea.x, screen.safeArea.y), size(screen.safeArea.z, screen.safeArea.w);
    const glm::vec2 lowest = corner / screen.PixelsPerUnit() - screen.Units() * 0.5f;
    const glm::vec2 bar(0, withBars ? static_cast<float>(screen.bar) / screen.PixelsPerUnit() : 0);
    return {lowest - bar, lowest + size / screen.PixelsPerUnit() + bar};
}

class Check {
public:
    void Enter(const Canvas& canvas) { m_Safe = SafeArea(canvas.coversBars); }

    void Look(const Object& object, Graphic& graphic, const CanvasView& view) {
        if (auto* label = dynamic_cast<Label*>(&graphic)) {
            if (!label->Text().empty()) LookAt(*label, view);
        } else if (object.GetComponent<Button>()) {
            LookAt(object, view.Area(), view, "the button");
        }
    }

    std::vector<std::string> faults;

private:
    // Clips that scale a text for a moment do not count.
    static bool IsReadable(Label& label, glm::vec2 room) {
        const float given = label.textSize;
        if (given < smallestText || !label.shrinks || room.x <= 0) return given >= smallestText;
        label.textSize = smallestText;
        const float oneLine = smallestText * 1.5f;  // may be higher than its box
        const bool fits = label.PreferredHeight() <= std::max(room.y, oneLine) &&
                          (label.wraps || label.PreferredWidth() <= room.x + tolerance);
        label.textSize = given;
        return fits;
    }

    void LookAt(Label& label, const CanvasView& view) {
        const glm::vec2 text = label.ShownSize(), box = view.size;
        const std::string shown = "\"" + label.Text() + "\"";
        // A label without a size of its own does not limit its text.
        const bool isTooTall = box.y > 0 && text.y > box.y + label.textSize / 4;
        if ((box.x > 0 && text.x > box.x + tolerance) || isTooTall)
            faults.push_back(fmt::format("{}: {} needs {:.0f} x {:.0f}, its box has {:.0f} x {:.0f}",
                                         PathOf(label.GetObject()), shown, text.x, text.y, box.x, box.y));
        if (!IsReadable(label, box))
            faults.push_back(
                fmt::format("{}: {} is smaller than {} units", PathOf(label.GetObject()), shown, smallestText));
        const glm::vec2 center = view.Area().Center();
        LookAt(label.GetObject(), {center - glm::min(text, box) / 2.0f, center + glm::min(text, box) / 2.0f}, view,
               shown);
    }

    void LookAt(const Object& object, const Rect& area, const CanvasView& view, const std::string& what) {
        const bool isInWindow =
            view.opening.area.Size().x < CurrentScreen().Units().x;  // of a list: it may scroll away
        const glm::vec2 a = view.space(area.min), b = view.space(area.max);
        const Rect seen{glm::min(a, b), glm::max(a, b)};
        const bool fillsScreen = seen.Common(m_Safe) == m_Safe;
        const glm::vec2 beyond = glm::max(m_Safe.min - seen.min, seen.max - m_Safe.max);
        if (!isInWindow && !fillsScreen && glm::max(beyond.x, beyond.y) > tolerance)
            faults.push_back(fmt::format("{}: {} lies beyond the safe area", PathOf(object), what));
    }

    Rect m_Safe;
};

}  // namespace

std::vector<std::string> FindLayoutFaults() {
    Check check;
    for (const Canvas* canvas : Canvas::BackToFront()) {
        check.Enter(*canvas);
        WalkTree<true>(canvas->GetObject(), ViewOf(canvas->GetObject()),
                       [&check](const Object& object, Graphic& graphic, const CanvasView& view) {
                           check.Look(object, graphic, view);
                       });
    }
    return std::move(check.faults);
}
