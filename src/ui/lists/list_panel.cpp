#include "ui/lists/list_panel.h"

#include <algorithm>

#include "engine/base/objects/object.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/canvas/rect.h"

void ListPanel::LateUpdate() {
    const Object& frame = *GetObject().Parent();
    float height = frame.Size().y;
    if (const float rowsHeight = rows->Size().y; rowsHeight < window->Size().y) {
        const float top = Rect::Around(window->place.pivot, window->Size()).max.y;
        const glm::vec2 windowTop = ToLocal(frame, FromLocal(*window, {0, top}));
        const float above = Rect::Around(frame.place.pivot, frame.Size()).max.y - windowTop.y;
        height = std::clamp(above + rowsHeight + margin, std::min(minHeight, height), height);
    }
    if (GetObject().Size().y != height) GetObject().SetSize({GetObject().Size().x, height});
}

void ListDialogPanel::LateUpdate() {
    const float most = GetObject().Parent()->Size().y, now = GetObject().Size().y;
    const float height = std::clamp(now + rows->Size().y - window->Size().y, std::min(minHeight, most), most);
    if (height != now) GetObject().SetSize({GetObject().Size().x, height});
}
