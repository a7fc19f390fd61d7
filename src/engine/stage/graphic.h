#pragma once

#include "engine/base/component.h"
#include "engine/stage/color.h"

class Painter;

// Something drawn in its object's rectangle. The tree decides the order: children lie in front of their parent.
class Graphic : public Component {
public:
    Color color;               // tint; its alpha is multiplied by the alpha groups above
    bool takesTouches = true;  // a picture that must not catch touches switches it off

    // The painter stands in the object's own space, whose origin is the pivot.
    virtual void Draw(Painter& painter, glm::vec2 size) = 0;

    void Fields(auto& f) {
        f("color", color);
        f("takesTouches", takesTouches);
    }
};
