#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <memory>
#include <string>
#include <string_view>

class Texture;

// A picture on an atlas page. Whoever holds it keeps its page loaded.
struct Sprite {
    std::string name;
    std::shared_ptr<Texture> page;
    glm::vec2 uvMin{0}, uvMax{1};  // top left and bottom right corner on the page, 0 to 1
    glm::vec2 size{0};             // in canvas units, before trimming
    glm::vec4 trim{0};             // empty margins that the page leaves out, in units: left, bottom, right, top
    glm::vec4 border{0};           // of a nine-slice frame: left, bottom, right, top; zero for a plain picture
};
using SpritePtr = std::shared_ptr<const Sprite>;

// Whatever shows one sprite: an image on a canvas, an upright figure on a map. Animation graphs drive either.
class SpriteView {
public:
    virtual ~SpriteView() = default;
    virtual void SetSprite(SpritePtr sprite) = 0;
};

// The picture of that name in the atlases that are open; empty for an unknown one. Templates name pictures this way.
SpritePtr FindSprite(std::string_view name);
// Whoever opens the atlases answers for them.
void SetSpriteSource(std::function<SpritePtr(std::string_view name)> source);

// An unknown name is logged and leaves the picture empty: pages are drawn even while a picture is missing.
bool FromText(std::string_view text, SpritePtr& sprite);
