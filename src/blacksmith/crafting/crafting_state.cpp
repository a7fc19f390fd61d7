/*
 * Carries a craft from the chosen recipe to the finished goods. Initialize_NumWindow keeps the
 * recipe and opens the quantity window, and OnOk keeps the number, collects mastery notices and
 * may ask about a surplus. ShowResult and OnResultTapped then alternate, one dialog for each
 * notice, until the last tap creates the goods and returns to the recipes. The steps are linked by
 * callbacks, so the recipe, the number and the notice index live in members between them.
 */
#include "blacksmith/crafting/crafting_state.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/Parts.h"
#include "tables/SystemStringLabel.h"
#include "town/frame/confirmation.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/mastery_dialog.h"

using Text = SystemStringLabel;

void CraftingState::Initialize_NumWindow(RecipeInfo recipe) {
    PlaySound(Sound::confirm);
    HideRecipes();
    SetGuide(Text::ANNOUNCE_BLACKSMITH02);
    m_Recipe = recipe;
    // The minimum is capped by the maximum, so the range is not inverted: a minimum of 1 with a
    // maximum of 0 becomes 0 to 0.
    const int max = MFunc::GetCreateRecipeMax(recipe), min = std::min(MFunc::GetCreateRecipeMin(recipe), max);
    m_Quantity.Window().Initialize_Create(recipe, min, min, max, m_Quantity.Slider());
    m_Quantity.Show(
        min, max, [this](int number) { m_Quantity.Window().FillPanel(m_Recipe, number); },
        [this](int number) { OnOk(number); });
}

void CraftingState::OnOk(int number) {
    constexpr int byCrafting = 0, fullRate = 100;
    m_CreateNum = number;
    m_ProficiencyNo = 0;
    m_ProficiencyViewList.clear();
    // Added before the query below, so that masteries reached through this craft can be announced
    // with it.
    MItem::AddProficiency(m_Recipe.equip, byCrafting, m_CreateNum, fullRate);
    if (MItem::GetProficiencyNewGet(m_Recipe.equip)) m_ProficiencyViewList = MasteryNotices(m_Recipe.equip);

    const auto& parts = Rules::Row(m_Recipe.parts);
    // Only parts are checked for a surplus. The amount counts pieces, not crafts: 3 crafts of 2
    // pieces each make 6.
    if (m_Recipe.equip || !MItem::OverCheck(parts.CraftParts, m_CreateNum * parts.CraftNum)) return ShowResult();
    AskConfirmation(Text::TEXT_DIALOG_CHECK_CREATE_OVER, Sound::confirm, {this, &CraftingState::ShowResult});
}

void CraftingState::ShowResult() {
    auto& dialog = *DialogMessageManager::I();
    dialog.CloseDialog();  // the question, or the notice before this one
    if (m_Recipe.equip) {
        ShowMastery(m_Recipe.equip, m_CreateNum);
        // The index is in range: it starts at 0, and OnResultTapped comes back here only while it
        // is below the size.
        if (!m_ProficiencyViewList.empty()) AnnounceMastery(m_ProficiencyViewList[m_ProficiencyNo]);
    } else {
        const auto& parts = Rules::Row(m_Recipe.parts);
        dialog.buttonArea->Initialize(eDialogMessageButtonType::TAP);
        dialog.objectAreaTop->SetParam(Text::BOX_CATEGORY_PARTS, parts.CraftParts, m_CreateNum * parts.CraftNum);
    }
    PlaySound(SELabel::JIN_002);
    dialog.StartDialog(Text::LABEL_DIALOG_GET_TITLE, {this, &CraftingState::OnResultTapped}, false);
}

void CraftingState::OnResultTapped() {
    PlaySound(Sound::confirm);
    // With two notices the first tap shows index 1 and the second goes on. Without notices 1 is
    // not below 0, so the first tap already finishes.
    if (++m_ProficiencyNo < std::ssize(m_ProficiencyViewList)) return ShowResult();
    MFunc::CreateRecipe(m_Recipe, m_CreateNum);
    if (!m_ProficiencyViewList.empty()) MItem::SetProficiencyNewGet(m_Recipe.equip);
    DialogMessageManager::I()->EndDialog();
    // Must follow CreateRecipe, so that the lists are refreshed from the state after the craft.
    RefreshRecipes();
    CloseWindow();
}

void CraftingState::CloseWindow() {
    m_Quantity.Hide();
    ShowRecipes();
}

void CraftingState::OnBack() {
    if (!m_Quantity.IsShown()) return OnBackFromRecipes();
    PlaySound(Sound::cancel);
    CloseWindow();
}
