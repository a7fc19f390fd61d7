/*
 * Declares a panel made of its own widgets and a shared group of action rows, which Initialize
 * fills once Fields has bound them.
 */
#pragma once

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "panels/details/action_rows.h"
#include "panels/info_panel.h"
#include "tables/ItemLabel.h"

// The details of an item.
class UIInfoItem final : public InfoPanel {
public:
    void Initialize(ItemLabel label);

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        // The group binds through the same `f`, so its names must differ from the ones below.
        actionRows.Fields(f);
        f("noText", noText);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("powerLabel", powerLabel);
        f("powerText", powerText);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
    }

private:
    Ref<Label> noText, nameText;
    Ref<Image> iconImage;
    ActionRows actionRows;
    Ref<Label> powerLabel, powerText, infoLabel, infoText;
};
