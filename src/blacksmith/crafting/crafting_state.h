#pragma once

#include <vector>

#include "catalog/quantity_prompt.h"
#include "town/frame/facility_work_state.h"

// A screen from which the player crafts. A subclass offers the recipes; this class runs the sequence from the quantity
// window through the result dialog and the mastery notices. The materials are taken at the tap on the last of them.
class CraftingState : public FacilityWorkState {
public:
    void OnBack() final;

    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        m_Quantity.Fields(f);
    }

protected:
    void Initialize_NumWindow(RecipeInfo recipe);

    // The subclass's lists, which make way for the quantity window.
    virtual void HideRecipes() = 0;
    virtual void ShowRecipes() = 0;  // with their key guide text
    virtual void RefreshRecipes() = 0;
    virtual void OnBackFromRecipes() { FacilityWorkState::OnBack(); }

private:
    void OnOk(int number);
    void ShowResult();
    void OnResultTapped();
    void CloseWindow();

    QuantityPrompt m_Quantity;

    RecipeInfo m_Recipe;
    int m_CreateNum = 0;
    std::vector<ProficiencyViewInfo> m_ProficiencyViewList;
    int m_ProficiencyNo = 0;  // the notice in the dialog
};
