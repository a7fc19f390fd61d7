#pragma once

#include <span>
#include <string>
#include <vector>

#include "catalog/tab.h"
#include "ui/animation/ui_animation.h"
#include "ui/lists/infinite_scroll.h"
#include "ui/lists/ui_scroll_list_child_one.h"
#include "ui/lists/ui_scroll_list_tab.h"

// The tree of one category of equipment. `pack` lays out one template for each, "EquipTree01" to "EquipTree20", with a
// node for every piece in label order.
class UIEquipTree final : public InfiniteScrollItemBase {
public:
    void SetParam(const std::vector<EquipLabel>& list, GlobalDefine::CallbackSelectID callback);

    void Fields(auto& f) { f("child", child); }

    std::vector<Ref<UIEquipTree_Child>> child;
};

// The window that scrolls one tree, which it borrows from the object pool.
class UIScrollTree final : public Component {
public:
    // Returns the tree lent before, and scrolls to the top of the new one.
    void Initialize(const std::string& rental_name, SystemStringLabel window_name);
    UIEquipTree* GetRentalObject() const;
    void DestroyList();  // hides the window and returns the tree

    void SetTabs(std::span<const Catalog::Tab> tabs, GlobalDefine::CallbackSelectID tab_callback);
    void SetActiveTab(int id);

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("infiniteScroll", infiniteScroll);
        f("windowNameText", windowNameText);
        f("tabObject", tabObject);
        f("uiListAnimation", uiAnimation);
    }

    Ref<UIAnimation> uiAnimation;

private:
    void SetView(bool flag);

    Ref<AlphaGroup> hideObject;
    Ref<InfiniteScroll> infiniteScroll;
    Ref<Label> windowNameText;
    std::vector<Ref<UIScrollListTab>> tabObject;
};
