#pragma once

#include "engine/stage/canvas/graphic.h"
#include "engine/stage/render/sprite.h"

// A picture, or without one a plain rectangle.
class Image final : public Graphic, public SpriteView {
public:
    SpritePtr sprite;
    bool filled = false;         // without a sprite it shows its plain colour; otherwise nothing
    Gradient gradient;           // over that colour, multiplied with it
    Color cover{1, 1, 1, 0};     // laid over the picture; the alpha is the colour factor: highlights, flashes
    bool adds = false;           // light: added to what is behind
    glm::vec4 part{0, 0, 1, 1};  // of the sprite, from its lower left corner: x, y, width, height
    bool crops = false;          // keeps its proportions and fills the rectangle; the rest is cut off evenly

    void SetSprite(SpritePtr picture) override { sprite = std::move(picture); }
    glm::vec2 PreferredSize() const { return sprite ? sprite->size : glm::vec2(0); }
    void SetNativeSize();

    bool IsBackdrop() const override { return !sprite || crops; }
    void Draw(Painter& painter, const Rect& area) override;

    void Fields(auto& f) {
        Graphic::Fields(f);
        f("sprite", sprite);
        f("filled", filled);
        f("gradient", gradient);
        f("cover", cover);
        f("adds", adds);
        f("part", part);
        f("crops", crops);
    }

private:
    glm::vec4 ShownPart(glm::vec2 area) const;
};

// Clips its object and everything below it to its rectangle, or to a sprite's outline.
class Mask final : public Component {
public:
    static constexpr std::uint8_t marks = MarkMask;

    SpritePtr outline;  // none: the rectangle

    void Fields(auto& f) { f("outline", outline); }
};
