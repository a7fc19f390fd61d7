#pragma once

#include <glm/vec3.hpp>
#include <string_view>

#include "maps/bake/random.h"

// A place that may take a decoration. Its grid counts x and z in markers, and the height y in half units.
struct Marker {
    glm::ivec3 gridPosition{0};
};

// How a decoration differs from its marker.
struct DecorationTransform {
    glm::vec3 offset{0};
    glm::vec3 rotation{0};  // Euler angles in degrees; y is the vertical axis
    glm::vec3 scale{1};
};

struct DecorationRandom {
    Random& seeded;  // started from the map's seed
    Random& global;  // independent of that seed
};

using TransformRule = DecorationTransform (*)(const Marker& marker, DecorationRandom random);
using SelectionRule = bool (*)(const Marker& marker);

// By their full name, such as "TransformRule_RandomRotate". Null for an unknown one.
TransformRule FindTransformRule(std::string_view name);
SelectionRule FindSelectionRule(std::string_view name);
