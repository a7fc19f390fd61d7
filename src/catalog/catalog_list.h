#pragma once

#include <functional>
#include <span>

#include "catalog/category_bar.h"
#include "ui/lists/ui_list_category.h"
#include "ui/lists/ui_scroll_list.h"
#include "ui/lists/ui_scroll_list_child_base.h"

// What every list screen does with its list window: a first tap selects a row and shows its details, a second tap
// confirms it; tabs, category buttons, the sort dialog and the filter rebuild the rows. It plays their sounds too.
// The screen keeps the rows and holds this as a field:
//
//     <scrollParam list="Window/List" listChildTemplate="ListRow" uiListCategory="Window/Categories"/>
class CatalogList final : public Living {
public:
    // A row object that is about to show the row `index`.
    struct RowView {
        int index, selectNo;
        Object& object;
        const GlobalDefine::CallbackSelectIDBool& tap;

        UIScrollListChild_Base* operator->() const { return object.GetComponent<UIScrollListChild_Base>(); }
    };

    struct Handlers {
        std::function<int()> build;                 // rebuilds the screen's rows and returns their number
        std::function<void(const RowView&)> bind;   // draws one
        std::function<int(int index)> select;       // fills the detail panel and returns its slot, -1 for none
        std::function<void(int index)> confirm{};   // the second tap; it plays a sound if it accepts
        std::function<void(int tab)> tabChanged{};  // before the rows are rebuilt; not called by Open
    };

    CatalogList();

    // Sets the list up on its first tab, first category and first row, not yet visible. The tabs must outlive it.
    void Open(std::span<const Catalog::Tab> tabs, Handlers handlers);
    // After Open. `key` and `flag` are where the game remembers them; `build` applies them.
    void SetSort(int& key, std::span<const SystemStringLabel> captions);
    void SetFilter(bool& flag, SystemStringLabel caption);

    void Refresh();          // rebuilds the rows; the selection keeps its index as far as the list goes
    void Restart();          // rebuilds the rows and selects the first
    void Select(int index);  // silently, scrolling to it
    void SetTab(int id);     // silently, on its first row

    int Selected() const { return m_Param.selectNo; }  // -1 in an empty list
    int Tab() const { return m_Tab; }
    const Catalog::Category& Category() const { return m_Bar.Chosen(); }
    UIScrollList& Window() const { return *m_Param.list; }

    // Window, detail panel and category bar. Show draws the selection again, so it also serves coming back from
    // another list. Where two lists share a category bar, hide one before showing the other.
    void Show();
    void Hide();
    bool IsShown() const { return m_IsShown; }
    bool isAnimation() const;
    Routine ShowAndWait();
    Routine Close();  // hides it, waits for that and releases it
    void Release();   // at once: returns the pooled panels and buttons

    void Fields(auto& f) {
        m_Param.Fields(f);
        f("uiListCategory", m_Bar.view, Optional);
    }

private:
    void ApplyTab();
    void DrawSelection();
    void OnBind(int index, Object& row);
    void OnTap(int index, bool initSelect);
    void OnTab(int id);
    void OnFilter();
    void OnSortButton();
    void OnSortKey(int id);
    void OnSortOk();

    UIScrollParam m_Param;
    CategoryBar m_Bar;
    Handlers m_Handlers;
    GlobalDefine::CallbackSelectIDBool m_Tap;
    std::span<const Catalog::Tab> m_Tabs;
    int m_Tab = 0;
    int m_InfoSlot = -1;
    bool m_IsShown = false;

    int* m_SortKey = nullptr;
    std::span<const SystemStringLabel> m_SortCaptions;
    bool* m_Filter = nullptr;
};
