#include "panels/details/action_rows.h"

#include "rules/game.h"
#include "tables/ActionType.h"
#include "tables/Range.h"
#include "tables/RangeLabel.h"
#include "tables/SystemStringLabel.h"

using namespace Panel;
using Rules::Row;
using Text = SystemStringLabel;

void ActionRows::Show(ElementTypeLabel element, ActionTypeLabel action, RangeLabel range) const {
    LabelSetText(specLabel, Text::LABEL_INFO_SPEC);
    SetElement(elementLabel, elementText, elementIcon, element);
    LabelSetText(categoryLabel, Text::BOX_INFO_CATEGORY);
    LabelSetText(categoryText, Row(action).ActionTypeName);
    LabelSetText(rangeLabel, Text::BOX_INFO_RANGE);
    SetName(rangeText, rangeIcon, Row(range).RangeName, Row(range).IconName);
    if (range == RangeLabel::NONE) LabelSetText(rangeText, Text::TEXT_HYPHEN1);
}
