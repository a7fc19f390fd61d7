#include "engine/stage/image.h"

#include "engine/base/object.h"
#include "engine/stage/painter.h"

void Image::SetNativeSize() {
    if (sprite) GetObject().SetSize(sprite->size);
}

void Image::Draw(Painter& painter, const Rect& area) {
    const Paint paint{color * shade, cover, adds};
    if (!sprite) {
        if (filled) painter.Fill(area, paint);
        return;
    }
    if (part == glm::vec4(0, 0, 1, 1)) return painter.Picture(*sprite, area, paint);
    const glm::vec2 uvSize = sprite->uvMax - sprite->uvMin;
    const glm::vec2 topLeft = sprite->uvMin + glm::vec2(part.x, 1 - part.y - part.w) * uvSize;
    painter.Quad(sprite->page.get(), area, topLeft, topLeft + glm::vec2(part.z, part.w) * uvSize, paint);
}
