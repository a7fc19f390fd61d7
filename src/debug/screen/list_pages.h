/*
 * Declares the list pages of the debug screen as layers. DebugListPage owns the rows and the
 * selection, DebugTabPage adds a tab index, and the final classes supply little more than rows and
 * tab captions. A new page needs CreateRows, and AddTabs if it has tabs.
 */
#pragma once

#include <vector>

#include "debug/screen/debug_manager.h"
#include "debug/screen/ui_scroll_debug_list.h"

// A page that shows DebugRows. It is built once and keeps its scroll position and selection while the scene is loaded.
class DebugListPage : public DebugPage {
public:
    void OnSelectScrollListItem(int itemCount, bool initSelect);
    void OnUpdateScrollListItem(int no, Object& row);

    void Fields(auto& f) {
        DebugPage::Fields(f);
        f("scrollParam", scrollParam);
    }

protected:
    Routine Open() override;
    // Called on every Restart and after every button press, so it has to build the rows from the
    // present state of the game and not from a copy kept earlier.
    virtual std::vector<DebugRow> CreateRows() const = 0;
    virtual void InitializeList();
    void Restart();  // takes new rows and selects the first

    UIScrollDebugParam scrollParam;

private:
    void Redraw();

    std::vector<DebugRow> m_List;
    bool m_Initialize = false;
};

class Debug_State_Top final : public DebugListPage {
public:
    void OnCancel() override;  // leaves the scene

    void Fields(auto& f) {
        DebugListPage::Fields(f);
        f("versionText", versionText);
    }

private:
    Routine Open() override;
    std::vector<DebugRow> CreateRows() const override;

    Ref<Label> versionText;
};

// A page whose list is a UIScrollDebugTabList.
class DebugTabPage : public DebugListPage {
public:
    void OnTab(int id);

protected:
    virtual void AddTabs(UIScrollDebugTabList& list) const = 0;

    // Index of the shown tab, counted from 0 in the order of AddTabs. CreateRows may depend on it.
    int m_Tab = 0;

private:
    void InitializeList() override;
};

class Debug_State_FlagList final : public DebugTabPage {
    void AddTabs(UIScrollDebugTabList& list) const override;
    std::vector<DebugRow> CreateRows() const override { return DebugRows::Flags(m_Tab); }
};

class Debug_State_ItemList final : public DebugTabPage {
    void AddTabs(UIScrollDebugTabList& list) const override;
    std::vector<DebugRow> CreateRows() const override {
        // The tab index is cast directly, so the order of the captions in AddTabs must follow the
        // values of eTabType.
        return DebugRows::Items(static_cast<DebugRows::eTabType>(m_Tab));
    }
};

class Debug_State_TreasureList final : public DebugTabPage {
    void AddTabs(UIScrollDebugTabList& list) const override { list.AddTab("000～"); }
    std::vector<DebugRow> CreateRows() const override { return DebugRows::Treasures(); }
};
