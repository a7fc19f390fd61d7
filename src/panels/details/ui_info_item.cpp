/*
 * Fills the panel for one item from its table row; element, action type and range are handed to
 * the shared ActionRows.
 */
#include "panels/details/ui_info_item.h"

#include "panels/fill.h"
#include "rules/game.h"
#include "tables/Item.h"
#include "tables/SystemStringLabel.h"

using namespace Panel;
using Text = SystemStringLabel;

void UIInfoItem::Initialize(ItemLabel label) {
    const auto& row = Rules::Row(label);
    SetView(true);
    SetName(nameText, iconImage, row.ItemName, row.IconName);
    SetBookNumber(noText, label);

    actionRows.Show(row.ElmentType, row.ActionType, row.Range);
    LabelSetText(powerLabel, Text::BOX_INFO_POW);
    // Power is a text; when it is empty a hyphen takes its place, so no value of an earlier item
    // remains.
    if (row.Power.empty())
        LabelSetText(powerText, Text::TEXT_HYPHEN1);
    else
        powerText->SetText(row.Power);

    LabelSetText(infoLabel, Text::LABEL_INFO_HELP);
    LabelSetText(infoText, row.ItemInfo);
}
