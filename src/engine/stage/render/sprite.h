#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <memory>
#include <string>
#include <string_view>

class Texture;

// A region of a texture atlas. Holding it keeps the texture loaded.
struct Sprite {
    std::string name;
    std::shared_ptr<Texture> page;
    glm::vec2 uvMin{0}, uvMax{1};  // top left and bottom right corner in the atlas, 0 to 1
    glm::vec2 size{0};             // in canvas units, before trimming
    glm::vec4 trim{0};             // transparent margins that the atlas leaves out, in units: left, bottom, right, top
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
// Set by the code that opens the atlases.
void SetSpriteSource(std::function<SpritePtr(std::string_view name)> source);

// An unknown name is logged and leaves the sprite empty, so a screen is still drawn while a picture is missing.
bool FromText(std::string_view text, SpritePtr& sprite);
