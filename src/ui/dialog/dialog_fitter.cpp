#include "ui/dialog/dialog_fitter.h"

#include <algorithm>
#include <limits>

#include "engine/stage/text/label.h"
#include "ui/dialog/dialog_parts.h"

namespace {

// A text is centred in a box that may be much higher than its lines.
float ShownHeight(const Object& part) {
    if (!part.GetComponent<DialogMessage_Text>()) return part.Size().y;
    return std::min(part.Size().y, part.GetComponentInChildren<Label>()->PreferredHeight());
}

}  // namespace

void DialogFitter::LateUpdate() {
    float bottom = std::numeric_limits<float>::max(), top = -bottom;
    for (const auto& part : parts->Children()) {
        if (!part->IsActive()) continue;
        const float middle = part->ToParent()((0.5f - part->place.pivot) * part->Size()).y;
        const float half = ShownHeight(*part) / 2;
        bottom = std::min(bottom, middle - half);
        top = std::max(top, middle + half);
    }
    if (top < bottom) return;
    frame->SetSize({frame->Size().x, above + std::max(minHeight, top - bottom) + below});
    parts->place.position.y = (below - above - top - bottom) / 2;
}
