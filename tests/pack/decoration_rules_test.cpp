#include "maps/bake/decoration_rules.h"

#include <glm/glm.hpp>
#include <gtest/gtest.h>

namespace {

TEST(DecorationRules, PutEvenTakesEveryThirdDiagonal) {
    const SelectionRule takes = FindSelectionRule("SelectionRule_PutEven");
    for (const glm::ivec3 position : {glm::ivec3(0, 7, 0), {1, 0, 2}, {-1, 0, -2}, {3, 1, 0}})
        EXPECT_TRUE(takes({position}));
    for (const glm::ivec3 position : {glm::ivec3(1, 2, 0), {-1, 0, 0}}) EXPECT_FALSE(takes({position}));
}

TEST(DecorationRules, AbsPositionLowersByTheGridHeight) {
    Random seeded(1), global(2);
    for (const auto& [height, offset] : {std::pair(4, -12.0f), {0, -10.0f}, {-2, -9.0f}})
        EXPECT_EQ(FindTransformRule("TransformRule_AbsPositionY_10")({{5, height, 5}}, {seeded, global}).offset,
                  glm::vec3(0, offset, 0));
}

TEST(DecorationRules, EachDrawsItsNumbersFromTheRightSourceInTheRightOrder) {
    Random first(1), second(2);
    const std::array u{first.Unit(), first.Unit(), first.Unit(), first.Unit()};
    const std::array g{second.Unit(), second.Unit(), second.Unit(), second.Unit(), second.Unit()};
    const auto sphere = [&](int from, glm::vec3 scale) {
        const float z = 2 * u[from] - 1, angle = 2 * 3.1415927f * u[from + 1], radius = std::sqrt(1 - z * z);
        return glm::vec3(radius * std::cos(angle), radius * std::sin(angle), z) * scale;
    };
    const auto between = [&](int i, float low, float high) { return glm::mix(low, high, g[i]); };
    struct Case {
        std::string name;
        int seededDraws, globalDraws;
        DecorationTransform transform;
    };
    for (const Case& c : {
             Case{
                 "AllRandom", 3, 1, {sphere(1, {0.3, 0.05, 0.3}), {0, u[0] * 360, 0}, glm::vec3(between(0, 0.5, 1.2))}},
             Case{"Forest_mushroom",
                  2,
                  2,
                  {sphere(0, {0.5, 0, 0.5}), {0, 0, between(0, -5, 5)}, glm::vec3(between(1, 0.5, 1))}},
             Case{"RandomPositionX", 2, 0, {sphere(0, {0.3, 0, 0})}},
             Case{"RandomPositionXZ", 2, 0, {sphere(0, {0.3, 0, 0.3})}},
             Case{"RandomPositionXZ_05", 2, 0, {sphere(0, {0.5, 0, 0.5})}},
             Case{"RandomPositionY", 2, 0, {sphere(0, {0, 0.3, 0})}},
             Case{"RandomRotate", 1, 0, {.rotation = {0, u[0] * 360, 0}}},
             Case{"RandomScale_07", 0, 1, {.scale = glm::vec3(between(0, 0.7, 1))}},
             Case{"valley_bush",
                  2,
                  4,
                  {sphere(0, {0.5, 0, 0.5}),
                   {0, between(0, -20, 20), 0},
                   {between(1, 0.8, 1.2), between(2, 0.8, 1.2), between(3, 0.8, 1.2)}}},
         }) {
        SCOPED_TRACE(c.name);
        Random seeded(1), global(2);
        const DecorationTransform made = FindTransformRule("TransformRule_" + c.name)({}, {seeded, global});
        EXPECT_LT(glm::distance(made.offset, c.transform.offset), 1e-5f);
        EXPECT_LT(glm::distance(made.rotation, c.transform.rotation), 1e-4f);
        EXPECT_LT(glm::distance(made.scale, c.transform.scale), 1e-5f);
        EXPECT_EQ(seeded.Unit(), u[c.seededDraws]);
        EXPECT_EQ(global.Unit(), g[c.globalDraws]);
    }
}

}  // namespace
