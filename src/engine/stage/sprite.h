#pragma once

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <memory>
#include <string>

class Texture;

// A picture on an atlas page. Whoever holds it keeps its page loaded.
struct Sprite {
    std::string name;
    std::shared_ptr<Texture> page;
    glm::vec2 uvMin{0}, uvMax{1};
    glm::vec2 size{0};      // in canvas units, before trimming
    glm::vec4 trim{0};      // empty margins that the page leaves out: left, bottom, right, top
    glm::vec4 border{0};    // of a nine-slice frame: left, bottom, right, top; zero for a plain picture
};
using SpritePtr = std::shared_ptr<const Sprite>;
