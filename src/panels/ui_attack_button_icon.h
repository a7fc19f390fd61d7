#pragma once

#include <string_view>
#include <vector>

#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/image.h"

// The strip of small icons on the battle's attack button: the weapon's element and the monster kinds it slays.
class UIAttackButtonIcon final : public Component {
public:
    void Initialize();                         // empty and hidden
    void AddIcon(std::string_view icon_name);  // shows the strip; an icon too many is logged and ignored
    void SetView(bool flag) { panelGroup->alpha = flag ? 1 : 0; }

    void Fields(auto& f) {
        f("iconImage", iconImage);
        f("panelGroup", panelGroup);
    }

private:
    std::vector<Ref<Image>> iconImage;
    Ref<AlphaGroup> panelGroup;

    int m_Pos = 0;  // the next image to fill
};
