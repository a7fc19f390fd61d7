#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/view/lens.h"

// Everything about a map that never changes: a height mesh, the one picture on it, and the props that stand there. The
// map compiler writes it.
struct TerrainData {
    // How the picture and the lightmaps cover the mesh.
    struct Layout {
        glm::vec2 northWest{0}, size{1};  // (x, z) in map units
        float level = 0;                  // the height of walkable ground
        float lean = 0;  // a point is stored this far north per unit of height, so that cliff faces get texels too
        glm::ivec2 texels{0};

        glm::vec2 ToUv(glm::vec3 point) const {
            return glm::vec2(point.x - northWest.x, northWest.y - point.z - lean * (point.y - level)) / size;
        }
    };
    struct Vertex {
        glm::vec3 position;
        float water;  // how strongly the moving ripples show, 0 to 1
    };
    // A nearly flat rectangle of the mesh: the unit of culling and of the drawing order.
    struct Patch {
        glm::vec3 min, max;
        std::uint32_t firstIndex, indexCount;
    };
    // A sprite that faces the camera, its lower edge a little below its position.
    struct Prop {
        enum Kind : std::uint32_t { Lit, Unlit, Glow, KindCount };  // a glow is a disc of light without a sprite

        glm::vec3 position;
        glm::vec2 scale;  // map units per canvas unit, mirrored if negative; the radius of a glow
        float tilt;       // radians, counter-clockwise
        glm::vec3 tint;
        Kind kind;
        std::uint32_t firstSprite, frameCount;  // several frames play as a loop
    };

    Layout layout;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;  // triangles, clockwise as seen from above
    std::vector<Patch> patches;          // by their far edge, from north to south
    std::vector<Prop> props;             // from north to south
    std::vector<std::string> sprites;    // names
    std::vector<std::string> bands;      // the unlit picture as WebP strips of `bandHeight` rows, decoded side by side
    std::string ripples;                 // WebP, repeating

    static constexpr int bandHeight = 128;

    std::string Write() const;
    static std::optional<TerrainData> Read(std::string_view bytes);  // nothing for damaged bytes

    std::span<const std::uint32_t> IndicesOf(const Patch& patch) const {
        return std::span(indices).subspan(patch.firstIndex, patch.indexCount);
    }
    std::optional<glm::vec3> Raycast(const Ray& ray, float maxDistance) const;
};
