#include "engine/base/place.h"

Transform Transform::Inverse() const {
    const float area = x.x * y.y - x.y * y.x;
    if (area == 0) return {{0, 0}, {0, 0}, {0, 0, 0}, 0};
    Transform back;
    back.x = glm::vec2(y.y, -x.y) / area;
    back.y = glm::vec2(-y.x, x.x) / area;
    back.depthScale = depthScale == 0 ? 0 : 1 / depthScale;
    back.origin = {0, 0, 0};
    back.origin = -back(origin);
    return back;
}
