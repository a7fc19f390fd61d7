/*
 * Offers the known recipes in tabs and passes the chosen one to the base class's quantity window.
 * The list asks _CreateRecipeList for its rows, which depend on the current tab and category and
 * on the filter and sort settings held in Game(). SetUpButtons ties the buttons to those same
 * settings, so the two functions must agree on which setting belongs to which tab. The tab array
 * follows the order of eTabType, because tab indices are compared with it.
 */
#include "blacksmith/crafting/town_02_state_create.h"

#include "blacksmith/frame/sort_captions.h"
#include "catalog/categories.h"
#include "catalog/recipes.h"
#include "rules/game.h"
#include "rules/m_compare.h"

using Rules::Game;
using Text = SystemStringLabel;

namespace {

// Nothing is crafted in the monsters' category of parts.
constexpr std::array tabs{Catalog::Tab{Text::LIST_TAB_PARTS, Text::LABEL_LIST_PARTS, Text::LABEL_LIST_OWNED_MINI, false,
                                       std::span(Catalog::parts).first(4)},
                          Catalog::weaponTab, Catalog::armourTab, Catalog::goodsTab,
                          Catalog::Tab{Text::LIST_TAB_LOG, Text::LABEL_LIST_LOG, Text::LABEL_LIST_OWNED_EQUIP, true}};

}  // namespace

void Town_02_State_Create::BuildPanels() {
    m_Recipes.Open(
        tabs, m_Details, [this] { return _CreateRecipeList(); },
        [this](RecipeInfo recipe) { Initialize_NumWindow(recipe); }, [this](int tab) { SetUpButtons(tab); });
    // The first tab is set up by hand; later changes of tab arrive through the handler passed
    // above.
    SetUpButtons(PARTS);
    Initialize_TopWindow(Text::SCENE_TITLE_CRAFT, Text::ANNOUNCE_BLACKSMITH01);
}

std::vector<RecipeInfo> Town_02_State_Create::_CreateRecipeList() const {
    const CatalogList& list = m_Recipes.list;
    // The history is returned as stored, without filter or sorting, so its own order is what the
    // player sees.
    if (list.Tab() == HISTORY) return Game().recipeHistory;
    if (list.Tab() == PARTS) {
        // Parts and equipment share one filter setting but keep separate sort settings, as their
        // sort orders differ.
        auto recipes = Catalog::PartsRecipes(list.Category(), Game().filterEnableTown02Create);
        Rules::SortByKey(recipes, Game().sortTown02CreateParts, MCompare::ordersCreateParts);
        return recipes;
    }
    auto recipes = Catalog::EquipRecipes(list.Category(), Game().filterEnableTown02Create);
    Rules::SortByKey(recipes, Game().sortTown02CreateEquip, MCompare::ordersCreateEquip);
    return recipes;
}

void Town_02_State_Create::SetUpButtons(int tab) {
    CatalogList& list = m_Recipes.list;
    if (tab == HISTORY) {
        // Neither button has a use in the history, so both play their END animation and the
        // function returns without binding a setting.
        list.Window().StartFilterButtonAnimation(eUIAnimationPlayType::END);
        list.Window().StartSortButtonAnimation(eUIAnimationPlayType::END);
        return;
    }
    // The setting is shared, so a filter switched on among the parts also applies to the equipment
    // tabs.
    list.SetFilter(Game().filterEnableTown02Create, Text::BUTTON_FILTER_CRAFT);
    if (tab == PARTS)
        list.SetSort(Game().sortTown02CreateParts, SortCaptions::numberNameOwned);
    else
        list.SetSort(Game().sortTown02CreateEquip, SortCaptions::createEquip);
}

void Town_02_State_Create::ShowRecipes() {
    m_Recipes.list.Show();
    SetGuide(Text::ANNOUNCE_BLACKSMITH01);
}

// What was just crafted is now the first row of the history.
void Town_02_State_Create::RefreshRecipes() {
    if (m_Recipes.list.Tab() == HISTORY)
        m_Recipes.list.Restart();
    else
        m_Recipes.list.Refresh();
}
