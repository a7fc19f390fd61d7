#include "maps/bake/decoration_rules.h"

#include <cmath>
#include <map>

namespace {

// A point of the unit sphere, scaled along the three axes.
glm::vec3 SphereOffset(Random& seeded, glm::vec3 scale) {
    const float z = 2 * seeded.Unit() - 1;
    const float angle = 2 * 3.1415927f * seeded.Unit();
    const float radius = std::sqrt(1 - z * z);
    return glm::vec3(radius * std::cos(angle), radius * std::sin(angle), z) * scale;
}

// Each source is drawn from in the order of the initialisers, except where a rule takes its angle first.

DecorationTransform AbsPositionY_10(const Marker& marker, DecorationRandom) {
    return {.offset = {0, static_cast<float>(marker.gridPosition.y) * -0.5f - 10, 0}};
}

DecorationTransform AllRandom(const Marker&, DecorationRandom random) {
    const float yaw = random.seeded.Unit() * 360;
    return {
        SphereOffset(random.seeded, {0.3f, 0.05f, 0.3f}), {0, yaw, 0}, glm::vec3(random.global.Between(0.5f, 1.2f))};
}

DecorationTransform ForestMushroom(const Marker&, DecorationRandom random) {
    return {SphereOffset(random.seeded, {0.5f, 0, 0.5f}),
            {0, 0, random.global.Between(-1, 1) * 5},
            glm::vec3(random.global.Between(0.5f, 1))};
}

template <int X, int Y, int Z>  // in tenths
DecorationTransform RandomPosition(const Marker&, DecorationRandom random) {
    return {.offset = SphereOffset(random.seeded, glm::vec3(X, Y, Z) / 10.0f)};
}

DecorationTransform RandomRotate(const Marker&, DecorationRandom random) {
    return {.rotation = {0, random.seeded.Unit() * 360, 0}};
}

DecorationTransform RandomScale_07(const Marker&, DecorationRandom random) {
    return {.scale = glm::vec3(random.global.Between(0.7f, 1))};
}

DecorationTransform ValleyBush(const Marker&, DecorationRandom random) {
    const auto stretch = [&] { return random.global.Between(0.8f, 1.2f); };
    return {SphereOffset(random.seeded, {0.5f, 0, 0.5f}),
            {0, random.global.Between(-1, 1) * 20, 0},
            {stretch(), stretch(), stretch()}};
}

bool PutEven(const Marker& marker) { return (marker.gridPosition.x + marker.gridPosition.z) % 3 == 0; }

}  // namespace

TransformRule FindTransformRule(std::string_view name) {
    static const std::map<std::string_view, TransformRule> rules{
        {"TransformRule_AbsPositionY_10", AbsPositionY_10},
        {"TransformRule_AllRandom", AllRandom},
        {"TransformRule_Forest_mushroom", ForestMushroom},
        {"TransformRule_RandomPositionX", RandomPosition<3, 0, 0>},
        {"TransformRule_RandomPositionXZ", RandomPosition<3, 0, 3>},
        {"TransformRule_RandomPositionXZ_05", RandomPosition<5, 0, 5>},
        {"TransformRule_RandomPositionY", RandomPosition<0, 3, 0>},
        {"TransformRule_RandomRotate", RandomRotate},
        {"TransformRule_RandomScale_07", RandomScale_07},
        {"TransformRule_valley_bush", ValleyBush}};
    const auto found = rules.find(name);
    return found == rules.end() ? nullptr : found->second;
}

SelectionRule FindSelectionRule(std::string_view name) { return name == "SelectionRule_PutEven" ? PutEven : nullptr; }
