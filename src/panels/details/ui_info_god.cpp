/*
 * Shows the panel for one god, with name, help text and a row for each blessing slot. Initialize
 * always opens the panel; no label hides it.
 */
#include "panels/details/ui_info_god.h"

#include "panels/fill.h"
#include "rules/game.h"
#include "tables/God.h"
#include "tables/SystemStringLabel.h"

using namespace Panel;
using Text = SystemStringLabel;

void UIInfoGod::Initialize(GodLabel label) {
    const auto& row = Rules::Row(label);
    SetView(true);
    SetName(godText, godIcon, row.GodName, row.IconName);
    LabelSetText(infoLabel, Text::LABEL_INFO_HELP);
    LabelSetText(infoText, row.GodInfo);

    LabelSetText(paramLabel, Text::LABEL_FAITH_BLESS);
    for (int i = 0; i < std::ssize(paramText); ++i) {
        const RuneLabel rune = row.EnchantMagicAbility[i];
        // An unused slot loses its frame and is cleared below, so nothing of the god shown before
        // remains.
        paramFrame[i]->SetEnabled(rune != RuneLabel::NONE);
        if (rune == RuneLabel::NONE)
            SetName(paramText[i], paramIcon[i], {}, {});
        else
            SetBlessing(paramText[i], paramIcon[i], rune, IsBlessingOpen(label, i));
    }
}
