#pragma once

#include "blacksmith/crafting/crafting_state.h"
#include "blacksmith/crafting/ui_scroll_tree.h"
#include "catalog/category_bar.h"
#include "ui/lists/ui_list_category.h"

// Shows which piece leads to which, one category at a time, and crafts from a node.
class Town_02_State_Tree final : public CraftingState {
public:
    void Fields(auto& f) {
        CraftingState::Fields(f);
        f("uiListCategory", m_Categories.view);
        f("scrollTree", scrollTree);
    }

private:
    void BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;
    void HideRecipes() override;
    void ShowRecipes() override;
    void RefreshRecipes() override;

    void OnTab(int id);
    void SetTab(int id);
    void UpdateList();

    Ref<UIScrollTree> scrollTree;

    CategoryBar m_Categories;
    int m_Tab = 0;
    std::vector<EquipLabel> m_List;  // node i shows m_List[i]
};
