#pragma once

#include "panels/fill.h"

// The rows that the item and the skill panel have in common. They are bound as fields of the panel itself.
class ActionRows {
public:
    void Show(ElementTypeLabel element, ActionTypeLabel action, RangeLabel range) const;

    void Fields(auto& f) {
        f("specLabel", specLabel);
        f("elementLabel", elementLabel);
        f("elementText", elementText);
        f("elementIcon", elementIcon);
        f("categoryLabel", categoryLabel);
        f("categoryText", categoryText);
        f("rangeLabel", rangeLabel);
        f("rangeText", rangeText);
        f("rangeIcon", rangeIcon);
    }

private:
    Ref<Label> specLabel, elementLabel, elementText, categoryLabel, categoryText, rangeLabel, rangeText;
    Ref<Image> elementIcon, rangeIcon;
};
