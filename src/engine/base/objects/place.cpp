#include "engine/base/objects/place.h"

#include <cmath>
#include <glm/trigonometric.hpp>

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

Transform Place::ToParent(glm::vec2 anchorPoint) const {
    Transform result;
    result.origin = position + glm::vec3(anchorPoint, 0);
    result.depthScale = scale.z;
    if (rotation == 0) {
        result.x = {scale.x, 0};
        result.y = {0, scale.y};
    } else {
        const float angle = glm::radians(rotation), cosine = std::cos(angle), sine = std::sin(angle);
        result.x = glm::vec2(cosine, sine) * scale.x;
        result.y = glm::vec2(-sine, cosine) * scale.y;
    }
    return result;
}
