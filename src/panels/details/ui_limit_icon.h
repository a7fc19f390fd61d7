#pragma once

#include <span>
#include <string_view>

#include "engine/stage/canvas/image.h"

// One of a row of permissions: the jobs that can wear a piece, the weapons a skill can be used with. A refused one is
// grey and crossed out.
class UILimitIcon final : public Component {
public:
    void Initialize(std::string_view icon_name, bool equip_enable);
    void SetEnable(bool flag);  // shows or hides icon and mark

    // Fills a row with the equipment categories, from knives on.
    static void InitializeCategories(std::span<const Ref<UILimitIcon>> icons, std::span<const bool> allowed);

    void Fields(auto& f) {
        f("iconImage", iconImage);
        f("shapeIcon", shapeIcon);
    }

private:
    Ref<Image> iconImage, shapeIcon;
};
