#pragma once

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "panels/info_panel.h"
#include "tables/ItemLabel.h"

// The details of an item.
class UIInfoItem final : public InfoPanel {
public:
    void Initialize(ItemLabel label);

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("noText", noText);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("elementIcon", elementIcon);
        f("rangeIcon", rangeIcon);
        f("specLabel", specLabel);
        f("elementLabel", elementLabel);
        f("elementText", elementText);
        f("categoryLabel", categoryLabel);
        f("categoryText", categoryText);
        f("rangeLabel", rangeLabel);
        f("rangeText", rangeText);
        f("powerLabel", powerLabel);
        f("powerText", powerText);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
    }

private:
    Ref<Label> noText, nameText;
    Ref<Image> iconImage, elementIcon, rangeIcon;
    Ref<Label> specLabel, elementLabel, elementText, categoryLabel, categoryText, rangeLabel, rangeText;
    Ref<Label> powerLabel, powerText, infoLabel, infoText;
};
