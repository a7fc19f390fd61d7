#pragma once

#include "engine/base/objects/object.h"

// Makes a dialog's frame just high enough for the parts that are shown. The parts keep their distances from one
// another.
class DialogFitter final : public Component {
public:
    void LateUpdate() override;

    void Fields(auto& f) {
        f("frame", frame);
        f("parts", parts);
        f("above", above);
        f("below", below);
        f("minHeight", minHeight);
    }

private:
    Ref<Object> frame;
    Ref<Object> parts;           // centred in the frame; its children are the parts
    float above = 0, below = 0;  // room for the title and for the buttons
    float minHeight = 0;         // of the room between them
};
