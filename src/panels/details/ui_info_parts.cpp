/*
 * Fills the panel for one crafting material. Initialize decides whether it may be shown, then
 * ShowRecipe lists the parts it is made of and ShowSources the dungeon and the monsters that yield
 * it. Recipe rows keep the slots of the table, while source rows are packed from the top. A source
 * stays masked until MFunc or MBook confirms it.
 */
#include "panels/details/ui_info_parts.h"

#include "engine/base/at.h"
#include "panels/fill.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/Dungeon.h"
#include "tables/Enemy.h"
#include "tables/Parts.h"
#include "tables/SystemStringLabel.h"

using namespace Panel;
using Rules::Row;
using Text = SystemStringLabel;

namespace {

constexpr std::string_view noRecipeIcon = "icon_0070";

// Has the party ever got these parts from that monster?
bool IsKnownSource(EnemyLabel enemy, PartsLabel parts) {
    using enum MBook::eBookMons;
    const auto& row = Row(enemy);
    // The slot and its own bit must both match: parts in the second drop slot count only with
    // DROP2, even if DROP1 is recorded.
    const auto gave = [&](PartsLabel slot, MBook::eBookMons bit) { return slot == parts && MBook::Get(enemy, bit); };
    return gave(row.DropParts[0], DROP1) || gave(row.DropParts[1], DROP2) || gave(row.DropParts[2], DROP3) ||
           gave(row.StealParts, STIL);
}

}  // namespace

void UIInfoParts::Initialize(PartsLabel label, bool book_flag) {
    if (label == PartsLabel::NONE || (book_flag && MBook::Get(label) == 0 && MBook::GetRecipe(label) == 0))
        return SetView(false);
    const auto& row = Row(label);
    SetView(true);
    SetName(nameText, partsIcon, row.PartsName, row.IconName);
    SetBookNumber(noText, row.PartsID);
    ShowRecipe(label);
    ShowSources(label);
    LabelSetText(infoLabel, Text::LABEL_INFO_HELP);
    LabelSetText(infoText, row.PartsInfo);
}

void UIInfoParts::ShowRecipe(PartsLabel label) {
    const auto& row = Row(label);
    SetRecipeCaptions(recipeLabel);
    bool hasRecipe = false;
    for (std::size_t i = 0; i < recipeGroup.size(); ++i) {
        const PartsLabel parts = row.PartsRecipe[i];
        const bool isSet = parts != PartsLabel::NONE;
        recipeGroup[i]->SetActive(isSet);
        // These are switched separately from the group, because group 0 is shown again for the
        // note below and must then hold no figures.
        for (const auto& figure : {recipeX[i], recipeNumText[i], recipeHaveText[i]}) figure->SetEnabled(isSet);
        if (!isSet) continue;
        hasRecipe = true;
        const int have = MItem::GetInfo(parts).have;
        SetName(recipeText[i], recipetIcon[i], Row(parts).PartsName, Row(parts).IconName);
        recipeNumText[i]->SetNumber(row.PartsNum[i]);
        SetAmount(recipeHaveText[i], have, have < 1);
    }
    if (hasRecipe) return;
    // Without a recipe the first row is borrowed for a grey note.
    recipeGroup[0]->SetActive(true);
    SetText(recipeText[0], Text::TEXT_INFO_NOCREATE, GlobalDefine::FCOLOR_GRAY());
    SetIcon(recipetIcon[0], noRecipeIcon);
}

void UIInfoParts::ShowSources(PartsLabel label) {
    const auto& row = Row(label);
    LabelSetText(getLabel, Text::LABEL_INFO_GET_PARTS);
    int used = 0;
    const auto add = [&](bool known, const qLanguageText& name, std::string_view icon) {
        // Sources beyond the last row are left out, which keeps the index inside the arrays.
        if (!At(getGroup, used)) return;
        if (known)
            SetName(getText[used], getIcon[used], name, icon);
        else
            SetUnknown(getText[used], getIcon[used]);
        ++used;
    };
    // The dungeon is added first, so it takes row 0 whenever there is one.
    if (const auto& dungeon = Row(row.GetMap); row.GetMap != DungeonLabel::NONE)
        add(MFunc::IfFlagParam(dungeon), dungeon.DungeonName, dungeon.IconName);
    for (const EnemyLabel enemy : row.GetEnemy)
        if (enemy != EnemyLabel::NONE)
            add(IsKnownSource(enemy, label), Row(enemy).CharacterName, Row(enemy).BattleIconName);
    // Hides the rows that an earlier material may have filled.
    for (int i = 0; i < std::ssize(getGroup); ++i) getGroup[i]->SetActive(i < used);
}
