#include "engine/stage/canvas/image.h"

#include <algorithm>

#include "engine/base/objects/object.h"
#include "engine/stage/render/painter.h"

void Image::SetNativeSize() {
    if (sprite) GetObject().SetSize(sprite->size);
}

glm::vec4 Image::ShownPart(glm::vec2 area) const {
    if (!crops) return part;
    const glm::vec2 fit = area / (sprite->size * glm::vec2(part.z, part.w));
    const glm::vec2 shown = fit / std::max(fit.x, fit.y) * glm::vec2(part.z, part.w);
    return {glm::vec2(part) + (glm::vec2(part.z, part.w) - shown) * 0.5f, shown};
}

void Image::Draw(Painter& painter, const Rect& area) {
    const Paint paint{color * shade, cover, adds};
    if (!sprite) {
        if (!filled) return;
        if (gradient == Gradient()) return painter.Fill(area, paint);
        return painter.FillGradient(area, {gradient.top * paint.color, gradient.bottom * paint.color});
    }
    const glm::vec4 shown = ShownPart(area.Size());
    if (shown == glm::vec4(0, 0, 1, 1)) return painter.Picture(*sprite, area, paint);
    const glm::vec2 uvSize = sprite->uvMax - sprite->uvMin;
    const glm::vec2 topLeft = sprite->uvMin + glm::vec2(shown.x, 1 - shown.y - shown.w) * uvSize;
    painter.Quad(sprite->page.get(), area, topLeft, topLeft + glm::vec2(shown.z, shown.w) * uvSize, paint);
}
