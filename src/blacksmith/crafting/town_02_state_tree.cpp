/*
 * Shows equipment as a tree, one category at a time, and starts a craft from the node chosen. A
 * change of tab sets the categories, and a change of tab or category leads to UpdateList, which
 * collects the equipment and loads the matching tree. RefreshRecipes then hands that list to the
 * tree, and after a craft it runs alone, since the list itself stays the same.
 */
#include "blacksmith/crafting/town_02_state_tree.h"

#include <fmt/format.h>

#include "catalog/categories.h"
#include "core/audio/play_sound.h"
#include "rules/game.h"
#include "tables/Equip.h"
#include "ui/animation/clips.h"

using Text = SystemStringLabel;

namespace {

// A tree shows one category, so there is no button for all of them.
constexpr Catalog::Tab TreeTab(const Catalog::Tab& tab, Text title) {
    return {.caption = tab.caption, .title = title, .categories = tab.categories.subspan(1)};
}

constexpr std::array tabs{TreeTab(Catalog::weaponTab, Text::LABEL_TREE_WEAPON),
                          TreeTab(Catalog::armourTab, Text::LABEL_TREE_ARMOR),
                          TreeTab(Catalog::goodsTab, Text::LABEL_TREE_NOEQUIP)};

}  // namespace

void Town_02_State_Tree::BuildPanels() {
    m_Categories.onChange = [this] { UpdateList(); };
    scrollTree->SetTabs(tabs, {this, &Town_02_State_Tree::OnTab});
    // Calls SetTab and not OnTab, which would play the confirm sound and ignore a tab that is
    // already current.
    SetTab(0);
    Clips::Prepare(scrollTree);
    Initialize_TopWindow(Text::SCENE_TITLE_EQUIP_TREE, Text::ANNOUNCE_BLACKSMITH10);
}

Routine Town_02_State_Tree::ShowPanels() {
    ShowRecipes();
    co_await Clips::Still(scrollTree, m_Categories.view);
}

Routine Town_02_State_Tree::HidePanels() {
    HideRecipes();
    co_await Clips::Still(scrollTree, m_Categories.view);
    // The tree is destroyed only after the wait on both panels, so it still exists while they are
    // being hidden.
    scrollTree->DestroyList();
    m_Categories.Release();
}

void Town_02_State_Tree::ShowRecipes() {
    Clips::Show(scrollTree);
    m_Categories.Show();
    SetGuide(Text::ANNOUNCE_BLACKSMITH10);
}

void Town_02_State_Tree::HideRecipes() {
    Clips::Hide(scrollTree);
    m_Categories.Hide();
}

void Town_02_State_Tree::OnTab(int id) {
    // A tap on the current tab changes nothing and keeps the chosen category.
    if (id == m_Tab) return;
    PlaySound(Sound::confirm);
    SetTab(id);
}

void Town_02_State_Tree::SetTab(int id) {
    m_Tab = id;
    scrollTree->SetActiveTab(id);
    // The categories must be set before UpdateList, which reads the chosen one.
    m_Categories.Set(tabs[id].categories);
    UpdateList();
}

void Town_02_State_Tree::UpdateList() {
    const int category = m_Categories.Chosen().first;
    m_List.clear();
    Rules::ForEachLabel<EquipLabel>([&](EquipLabel label) {
        const auto& row = Rules::Row(label);
        // Bare hands have an equipment row too, but they are not something to craft, so they are
        // left out.
        if (row.EquipCategory == category && label != EquipLabel::EQUIP_NOWEAPON) m_List.push_back(label);
    });
    // The number is padded to two digits: category 3 loads EquipTree03.
    scrollTree->Initialize(fmt::format("EquipTree{:02}", category), tabs[m_Tab].title);
    RefreshRecipes();
}

void Town_02_State_Tree::RefreshRecipes() {
    // Without a tree object there is nothing to fill, and the call does nothing. The node number
    // that comes back is an index into m_List, so the tree has to be given anew whenever that list
    // changes.
    if (UIEquipTree* tree = scrollTree->GetRentalObject())
        tree->SetParam(m_List, {this, [this](int node) { Initialize_NumWindow({.equip = m_List[node]}); }});
}
