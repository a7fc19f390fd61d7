#include "blacksmith/crafting/ui_scroll_tree.h"

#include <algorithm>

#include "tables/SystemStringLabel.h"

void UIEquipTree::SetParam(const std::vector<EquipLabel>& list, GlobalDefine::CallbackSelectID callback) {
    for (int i = 0; i < std::min(std::ssize(child), std::ssize(list)); ++i) child[i]->SetParam(list[i], callback, i);
}

void UIScrollTree::Initialize(const std::string& rental_name, SystemStringLabel window_name) {
    SetView(true);
    infiniteScroll->RentalObject(rental_name);
    infiniteScroll->InitializeScroll(0);
    GlobalDefine::LabelSetText(windowNameText, window_name);
}

UIEquipTree* UIScrollTree::GetRentalObject() const {
    Object* tree = infiniteScroll->GetRentalObject();
    return tree ? tree->GetComponent<UIEquipTree>() : nullptr;
}

void UIScrollTree::DestroyList() {
    SetView(false);
    infiniteScroll->DestroyObject();
}

void UIScrollTree::SetTabs(std::span<const Catalog::Tab> tabs, GlobalDefine::CallbackSelectID tab_callback) {
    for (int id = 0; id < std::ssize(tabObject); ++id)
        tabObject[id]->Initialize(id < std::ssize(tabs) ? tabs[id].caption : SystemStringLabel::NONE, tab_callback, id);
}

void UIScrollTree::SetActiveTab(int id) {
    for (int i = 0; i < std::ssize(tabObject); ++i)
        tabObject[i]->SetSprite(i == id ? eUIScrollListTab::ON : eUIScrollListTab::OFF);
}

void UIScrollTree::SetView(bool flag) {
    hideObject->alpha = flag ? 1 : 0;
    hideObject->takesTouches = flag;
}
