#include "engine/stage/canvas/row.h"

#include "engine/base/objects/object.h"

void Row::Arrange() {
    Object& row = GetObject();
    const int axis = direction == RowDirection::Right ? 0 : 1;
    float needed = 2 * margin - gap;
    for (const auto& child : row.Children())
        if (child->IsActive()) needed += child->Size()[axis] * child->place.scale[axis] + gap;
    if (needed < 2 * margin) needed = 2 * margin;  // no children

    glm::vec2 size = row.Size();
    if (fits && size[axis] != needed) {
        size[axis] = needed;
        row.SetSize(size);
    }
    float from = margin + (size[axis] - needed) * align;  // from the left or the top
    for (const auto& child : row.Children()) {
        if (!child->IsActive()) continue;
        Place& place = child->place;
        const float length = child->Size()[axis] * place.scale[axis], pivot = place.pivot[axis];
        const float start = axis == 0 ? from : size.y - from - length;
        place.position[axis] = start + length * pivot - size[axis] * place.Anchor()[axis];
        from += length + gap;
    }
}
