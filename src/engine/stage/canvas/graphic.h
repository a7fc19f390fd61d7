#pragma once

#include "engine/base/objects/component.h"
#include "engine/stage/canvas/rect.h"
#include "engine/stage/render/color.h"

class Painter;

// Marks by which the canvas walk recognises components without a dynamic cast.
enum StageMark : std::uint8_t { MarkGraphic = 0x10, MarkAlphaGroup = 0x20, MarkMask = 0x40, MarkCanvas = 0x80 };

// Something drawn in its object's rectangle. The tree decides the order: children are in front of their parent.
class Graphic : public Component {
public:
    static constexpr std::uint8_t marks = MarkGraphic;

    Color color;               // tint; its alpha is multiplied by the alpha groups above
    Color shade;               // multiplied too: how a button shows that it is pressed or disabled, whatever the tint
    bool takesTouches = true;  // a picture that must not catch touches switches it off

    // Whether it may be larger than its object, for drawing and touches, where that covers the whole canvas of a
    // squarer window.
    virtual bool IsBackdrop() const { return false; }

    // The painter is set to the object's own space, in which its rectangle is `area` and its pivot the origin.
    virtual void Draw(Painter& painter, const Rect& area) = 0;

    void Fields(auto& f) {
        f("color", color);
        f("takesTouches", takesTouches);
    }
};
