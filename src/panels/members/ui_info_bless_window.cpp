/*
 * Shows a member's god and the blessings in that god's table row. Each view takes the ability at
 * its own index, and IsBlessingOpen decides for that index whether it appears locked.
 */
#include "panels/members/ui_info_bless_window.h"

#include "panels/fill.h"
#include "rules/game.h"
#include "tables/God.h"
#include "tables/SystemStringLabel.h"

using namespace Panel;

void UIInfoBlessWindow_Bless::Initialize(RuneLabel label, bool flag) {
    hideObject->SetActive(label != RuneLabel::NONE);
    // A hidden row keeps its old name and icon.
    if (label != RuneLabel::NONE) SetBlessing(runeName, runeIcon, label, flag);
}

void UIInfoBlessWindow::Initialize(const CharacterInfo& pChara) {
    const GodLabel god = pChara.saveParam.god;
    const auto& row = Rules::Row(god);
    LabelSetText(godName, row.GodName);
    LabelSetText(godLabel, SystemStringLabel::LABEL_FAITH_BLESS);
    for (int i = 0; i < std::ssize(blesss); ++i)
        blesss[i]->Initialize(row.EnchantMagicAbility[i], IsBlessingOpen(god, i));
}
