/*
 * Lets the player pick a material and then a recipe that uses it. The material list is built from
 * m_PartsList, and its handlers turn a row index back into an entry of that vector. OpenRecipes
 * hides the materials and opens the recipe list, whose choice goes to the base class's quantity
 * window. Going back undoes one level at a time.
 */
#include "blacksmith/crafting/town_02_state_create_reverse.h"

#include "blacksmith/frame/sort_captions.h"
#include "catalog/categories.h"
#include "catalog/recipes.h"
#include "core/audio/play_sound.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_compare.h"

using Rules::Game;
using Text = SystemStringLabel;

void Town_02_State_CreateReverse::BuildPanels() {
    CatalogList::Handlers handlers;
    // This handler fills m_PartsList, which the other three index, so a row index is valid only
    // for the latest build.
    handlers.build = [this] { return _CreatePartsList(); };
    handlers.bind = [this](const CatalogList::RowView& row) {
        const RecipeInfo& material = m_PartsList[row.index];
        row->UpdateParamReverseCreate(material.parts, row.index, row.selectNo, material.recipe, row.tap);
    };
    handlers.select = [this](int index) {
        MBook::UpdateNew(m_PartsList[index].parts);
        return m_Details.Show(m_Materials.Window(), m_PartsList[index].parts);
    };
    handlers.confirm = [this](int index) { OpenRecipes(index); };
    m_Materials.Open({&Catalog::partsTab, 1}, std::move(handlers));
    m_Materials.SetFilter(Game().filterEnableTown02CreateReverseParts, Text::BUTTON_CREATE_REVERSE_CHECK);
    m_Materials.SetSort(Game().sortTown02CreateReverseParts, SortCaptions::numberNameOwned);
    Initialize_TopWindow(Text::SCENE_TITLE_CRAFT_REVERSE, Text::ANNOUNCE_ITEMLIST02);
}

Routine Town_02_State_CreateReverse::HidePanels() {
    co_await m_Materials.Close();
    // Released only after the material list has finished closing.
    m_Recipes.List().Release();
}

int Town_02_State_CreateReverse::_CreatePartsList() {
    // Replaces the whole vector; the size returned is the number of rows.
    m_PartsList = Catalog::Materials(m_Materials.Category(), Game().filterEnableTown02CreateReverseParts);
    Rules::SortByKey(m_PartsList, Game().sortTown02CreateReverseParts, MCompare::ordersCreateReverseParts);
    return static_cast<int>(m_PartsList.size());
}

void Town_02_State_CreateReverse::OpenRecipes(int index) {
    // A material without a recipe to open ignores the confirmation, without even a sound.
    if (!m_PartsList[index].recipe) return;
    PlaySound(Sound::confirm);
    m_Materials.Hide();
    // This filter is a setting of its own, apart from the one on the material list.
    m_Recipes.Open(m_PartsList[index].parts, Game().filterEnableTown02CreateReverseRecipe, m_Details,
                   [this](RecipeInfo recipe) { Initialize_NumWindow(recipe); });
}

void Town_02_State_CreateReverse::ShowRecipes() {
    m_Recipes.List().Show();
    m_Recipes.ShowKeyGuide();
}

// The materials are not listed anew, so the player comes back to the same row; only its counts are new.
void Town_02_State_CreateReverse::OnBackFromRecipes() {
    // With no recipe list open the player is at the materials, so the base class handles the step
    // back. Otherwise only the recipes close.
    if (!m_Recipes.IsOpen()) return CraftingState::OnBackFromRecipes();
    PlaySound(Sound::cancel);
    m_Recipes.Close();
    m_Materials.Show();
    SetGuide(Text::ANNOUNCE_ITEMLIST02);
}
