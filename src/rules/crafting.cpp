#include <algorithm>

#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "tables/Combo.h"
#include "tables/ComboLabel.h"
#include "tables/Equip.h"
#include "tables/Parts.h"

using namespace Rules;

namespace {

// How often the ingredients suffice, at most `room` times.
template <class Row>
int Makings(const Row& recipe, int room) {
    for (std::size_t i = 0; i < recipe.PartsRecipe.size(); ++i)
        if (recipe.PartsRecipe[i] && recipe.PartsNum[i] > 0)
            room = std::min(room, MItem::GetInfo(recipe.PartsRecipe[i]).have / recipe.PartsNum[i]);
    return std::max(0, room);
}

template <class Row>
void TakeIngredients(const Row& recipe, int num) {
    for (std::size_t i = 0; i < recipe.PartsRecipe.size(); ++i)
        if (recipe.PartsRecipe[i]) MItem::AddItem(ITEM_TYPE::PARTS, recipe.PartsRecipe[i], -recipe.PartsNum[i] * num);
}

bool MakesSomething(const db::Parts& recipe) { return recipe.CraftParts && recipe.CraftNum > 0; }

// How many more of the product fit into the bag.
int Room(const db::Parts& recipe) {
    return MItem::GetItemHaveMax(ITEM_TYPE::PARTS) - MItem::GetInfo(recipe.CraftParts).have;
}

void Remember(const RecipeInfo& recipe) {
    auto& history = Game().recipeHistory;
    std::erase_if(history,
                  [&](const RecipeInfo& old) { return old.equip == recipe.equip && old.parts == recipe.parts; });
    history.insert(history.begin(), recipe);
    if (history.size() > GlobalDefine::HISTORY_MAX) history.resize(GlobalDefine::HISTORY_MAX);
}

bool IsStocked(const RegisterInfo& place) { return place.registNum > 0 && place.equipInfo.label; }

}  // namespace

namespace MFunc {

int GetCreateRecipeMin(EquipLabel label) { return std::min(1, GetCreateRecipeMax(label)); }

int GetCreateRecipeMin(PartsLabel label) {
    const auto& recipe = Row(label);
    return MakesSomething(recipe) ? Makings(recipe, std::min(1, Room(recipe))) : 0;
}

int GetCreateRecipeMin(const RecipeInfo& recipe) {
    return recipe.equip ? GetCreateRecipeMin(recipe.equip) : GetCreateRecipeMin(recipe.parts);
}

int GetCreateRecipeMax(EquipLabel label) {
    const auto& recipe = Row(label);
    return recipe.EquipLabel
               ? Makings(recipe, MItem::GetItemHaveMax(ITEM_TYPE::EQUIP) - MItem::GetInfo(recipe.EquipLabel).have)
               : 0;
}

int GetCreateRecipeMax(PartsLabel label) {
    const auto& recipe = Row(label);
    return MakesSomething(recipe) ? Makings(recipe, Room(recipe) / recipe.CraftNum) : 0;
}

int GetCreateRecipeMax(const RecipeInfo& recipe) {
    return recipe.equip ? GetCreateRecipeMax(recipe.equip) : GetCreateRecipeMax(recipe.parts);
}

void CreateRecipe(EquipLabel label, int num) {
    const auto& recipe = Row(label);
    if (!recipe.EquipLabel) return;
    TakeIngredients(recipe, num);
    MItem::AddItem(ITEM_TYPE::EQUIP, label, num);
    Remember({label});
    MQuest::Quest_CheckEnd();
}

void CreateRecipe(PartsLabel label, int num) {
    const auto& recipe = Row(label);
    if (!MakesSomething(recipe)) return;
    TakeIngredients(recipe, num);
    MItem::AddItem(ITEM_TYPE::PARTS, recipe.CraftParts, num * recipe.CraftNum);
    Remember({.parts = label});
    MQuest::Quest_CheckEnd();
}

void CreateRecipe(const RecipeInfo& recipe, int num) {
    return recipe.equip ? CreateRecipe(recipe.equip, num) : CreateRecipe(recipe.parts, num);
}

bool RecipeFilterCheck(const SaveRecipeFilter&, EquipLabel, bool) { return false; }  // lists filter for themselves

bool CheckRecipeCombo(int type, int id, EquipLabel piece) {
    return type == 1 ? Row(piece).ComboCategory == id : type == 0 && piece == id;
}

bool CheckTypeAndID(int type, int id) {
    const auto& places = Game().registerList;
    return std::any_of(places.begin(), places.end(), [&](const RegisterInfo& place) {
        return IsStocked(place) && CheckRecipeCombo(type, id, place.equipInfo.label);
    });
}

bool CheckCombo(const RegisterInfo& place) {
    if (!IsStocked(place)) return false;
    const auto pairs = [&](const db::Combo& combo, std::size_t own, std::size_t other) {
        return CheckRecipeCombo(combo.EnumType[own], combo.ComboID[own], place.equipInfo.label) &&
               CheckTypeAndID(combo.EnumType[other], combo.ComboID[other]);
    };
    for (int i = 1; i < ComboLabel::Num; ++i)
        if (const auto& combo = Row(static_cast<ComboLabel>(i)); pairs(combo, 0, 1) || pairs(combo, 1, 0)) return true;
    return false;
}

}  // namespace MFunc
