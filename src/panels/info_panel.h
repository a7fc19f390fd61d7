#pragma once

#include "engine/stage/canvas/alpha_group.h"

// Base of the detail panels that appear beside a list. A panel is redrawn from the tables and the game state at every
// Initialize; its screen calls that again when the selection changes.
class InfoPanel : public Component {
public:
    // Shows the panel and lets it take touches, or neither.
    virtual void SetView(bool flag) {
        hideObject->alpha = flag ? 1 : 0;
        hideObject->takesTouches = flag;
    }

    void Fields(auto& f) { f("hideObject", hideObject); }

private:
    Ref<AlphaGroup> hideObject;
};
