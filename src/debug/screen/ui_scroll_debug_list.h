#pragma once

#include <string>
#include <vector>

#include "ui/lists/infinite_scroll.h"
#include "ui/lists/ui_scroll_list_tab.h"

// The list window of the debug screen. The screen keeps the rows and the selection, and fills a row when it is asked.
class UIScrollDebugList : public Component {
public:
    using Binder = GlobalDefine::CallbackScrollListChildCallback;

    // Shows the list from its top. The row objects are created by the first call only.
    void Initialize(int list_max, const std::string& listChildTemplate, Binder callback);
    void SetView(bool flag);
    int GetListMax() const { return m_ListMax; }
    void ChangeListMax(int list_max);  // keeps the scroll position as far as the list goes
    void InitializeScroll(float init_select_pos) { infiniteScroll->InitializeScroll(init_select_pos); }
    void ToScroll(int select_no) { infiniteScroll->ToScroll(select_no); }
    void UpdateCall() { infiniteScroll->UpdateCall(); }

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("infiniteScroll", infiniteScroll);
    }

private:
    Ref<AlphaGroup> hideObject;
    Ref<InfiniteScroll> infiniteScroll;
    int m_ListMax = 0;
};

// The same with a row of tabs, which count from 0 in the order in which they are added.
class UIScrollDebugTabList final : public UIScrollDebugList {
public:
    // Also removes all tabs.
    void Initialize(int list_max, const std::string& listChildTemplate, Binder callback,
                    GlobalDefine::CallbackSelectID tab_callback);
    void InitializeTab();
    void AddTab(SystemStringLabel label);
    void AddTab(const std::string& caption);
    void SetActiveTab(int id);
    void OnTab(int id);

    void Fields(auto& f) {
        UIScrollDebugList::Fields(f);
        f("tabObject", tabObject);
    }

private:
    UIScrollListTab& NextTab();

    std::vector<Ref<UIScrollListTab>> tabObject;
    int m_TabMax = 0;
    GlobalDefine::CallbackSelectID m_TabCallback;
};

// What a page keeps of its list.
struct UIScrollDebugParam {
    Ref<UIScrollDebugList> list;
    std::string listChildTemplate;
    int selectNo = -1;  // -1: none

    void Fields(auto& f) {
        f("list", list);
        f("listChildTemplate", listChildTemplate);
    }
};
