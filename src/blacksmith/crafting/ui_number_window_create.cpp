#include "blacksmith/crafting/ui_number_window_create.h"

#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Parts.h"
#include "tables/SystemStringLabel.h"

using Text = SystemStringLabel;

void UINumberWindow_Create::SetParam(const RecipeInfo& recipe, int number) {
    const auto showMaterials = [&](const auto& row) {
        for (std::size_t i = 0; i < materials.size(); ++i) {
            const bool isUsed = i < row.PartsRecipe.size();
            materials[i]->SetParam(isUsed ? row.PartsRecipe[i] : PartsLabel::NONE, isUsed ? row.PartsNum[i] : 0,
                                   number);
        }
    };
    item->SetParam_Create(recipe.equip ? 1 : 0);
    if (recipe.equip) {
        item->SetParam(recipe.equip, number, MItem::GetProficiencyCraftPar(recipe.equip, number));
        showMaterials(Rules::Row(recipe.equip));
    } else {
        const auto& row = Rules::Row(recipe.parts);
        item->SetParam(row.CraftParts, number * row.CraftNum);
        showMaterials(row);
    }

    constexpr std::array captions{Text::LABEL_NUMBER_OWNED, Text::LABEL_NUMBER_USE, Text::LABEL_NUMBER_NEED,
                                  Text::LABEL_NUMBER_NEED_PARTS};
    for (std::size_t i = 0; i < captions.size(); ++i) GlobalDefine::LabelSetText(recipeLabel[i], captions[i]);
}
