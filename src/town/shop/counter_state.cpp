/*
 * Switches a shop counter between its goods list, the recipes for a material and the quantity
 * prompt. Opening either of the other two hides the goods, and ReturnToGoods closes both and
 * brings the goods back.
 */
#include "town/shop/counter_state.h"

#include "catalog/recipes.h"
#include "core/audio/play_sound.h"
#include "tables/SystemStringLabel.h"

Routine CounterState::HidePanels() {
    co_await m_Goods.Close();
    m_Recipes.List().Release();
}

void CounterState::OfferRecipeButton() {
    m_Goods.Window().InitializeRecipeButton({this, &CounterState::OnRecipeButton});
}

void CounterState::ShowRecipeButton(bool isShown) {
    m_Goods.Window().StartRecipeButtonAnimation(isShown ? eUIAnimationPlayType::START : eUIAnimationPlayType::END);
}

void CounterState::EnableRecipeButton(PartsLabel material) {
    m_Goods.Window().SetRecipeButtonInterractable(Catalog::HasKnownRecipe(material));
}

void CounterState::OnRecipeButton() {
    const PartsLabel material = SelectedMaterial();
    // A press is ignored while the goods are hidden, so the recipes can't open on top of the
    // quantity prompt.
    if (!m_Goods.IsShown() || !Catalog::HasKnownRecipe(material)) return;
    PlaySound(Sound::confirm);
    m_Goods.Hide();
    m_Recipes.Open(material, RecipeFilter(), m_Details);
    OnRecipesShown(true);
}

void CounterState::AskQuantity(int most, QuantityPrompt::Handler redraw, QuantityPrompt::Handler accept) {
    PlaySound(Sound::confirm);
    m_Goods.Hide();
    SetGuide(SystemStringLabel::ANNOUNCE_BLACKSMITH02);
    m_Quantity.Show(1, most, std::move(redraw), std::move(accept));
}

void CounterState::ReturnToGoods() {
    m_Quantity.Hide();
    // Guarded so that OnRecipesShown(false) is sent only when the recipes were open.
    if (m_Recipes.IsOpen()) {
        m_Recipes.Close();
        OnRecipesShown(false);
    }
    m_Goods.Show();
    SetGuide(Guide());
}

void CounterState::OnBack() {
    // With the goods on show there is nothing here to return to, so the base class handles the
    // button.
    if (m_Goods.IsShown()) return FacilityWorkState::OnBack();
    PlaySound(Sound::cancel);
    ReturnToGoods();
}
