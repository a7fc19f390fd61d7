#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>

#include "engine/base/objects/life.h"

class Object;
class World;

// A packed map without the game on it, for whoever draws one: its scenery, a figure for scale, and name tags in place
// of its things.
class MapPreview {
public:
    explicit MapPreview(World& world) : m_World(world) {}
    ~MapPreview();

    bool Open(const std::string& label, bool isHard);  // then looks at the start; false if there is no such map
    void LookAt(glm::vec2 cell);
    void LookFromAbove();

private:
    void AddTag(const std::string& name, glm::vec3 position);
    void MarkWalkMesh(const std::string& package, glm::vec3 start);
    void LookAtPoint(glm::vec3 point);

    World& m_World;
    Ref<Object> m_Root, m_Camera, m_Figure, m_Tags;
    glm::vec3 m_FirstCell{0};
};
