#include "panels/details/ui_info_rune.h"

#include "panels/fill.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "tables/EnchantMagicCategory.h"
#include "tables/Rune.h"
#include "tables/SystemStringLabel.h"

using namespace Panel;
using Text = SystemStringLabel;

void UIInfoRune::Initialize(RuneLabel label, bool book_flag) {
    if (label == RuneLabel::NONE || (book_flag && MBook::Get(label) == 0)) return SetView(false);
    const auto& row = Rules::Row(label);
    SetView(true);
    SetName(nameText, iconImage, row.RuneName, row.IconName);
    SetBookNumber(noText, row.BookID);

    LabelSetText(productLabel, Text::LABEL_INFO_SPEC);
    LabelSetText(rareLabel, Text::BOX_INFO_RARE);
    for (int i = 0; i < std::ssize(rareIcon); ++i) rareIcon[i]->ChangeSprite(i < row.Rare ? 2 : 0);

    const bool addsUp = Rules::Row(row.EnchantMagicCategory).Duplication;
    LabelSetText(duplicationLabel, Text::BOX_INFO_DUPLICATE);
    LabelSetText(duplicationyText, addsUp ? Text::TEXT_INFO_DUPLICATE_YES : Text::TEXT_INFO_DUPLICATE_NO);

    LabelSetText(enchantlimitLabel, Text::LABEL_INFO_UPGRADE_LIMIT);
    UILimitIcon::InitializeCategories(enchantlimit, row.EnchantParts);

    LabelSetText(infoLabel, Text::LABEL_INFO_HELP);
    LabelSetText(infoText, row.RuneInfo);
}
