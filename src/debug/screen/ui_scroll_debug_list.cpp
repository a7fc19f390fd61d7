/*
 * Passes the debug screen's list calls on to an InfiniteScroll and manages the tabs above it. Tab
 * objects are reused: InitializeTab hides them and sets the count to 0, then each AddTab takes the
 * next one. A tap goes through OnTab, which moves the highlight before it tells the page.
 */
#include "debug/screen/ui_scroll_debug_list.h"

#include <cassert>

void UIScrollDebugList::Initialize(int list_max, const std::string& listChildTemplate, Binder callback) {
    SetView(true);
    m_ListMax = list_max;
    infiniteScroll->CreateObject(list_max, std::move(callback), listChildTemplate);
    InitializeScroll(0);
}

void UIScrollDebugList::SetView(bool flag) {
    hideObject->alpha = flag ? 1 : 0;
    hideObject->takesTouches = flag;
}

void UIScrollDebugList::ChangeListMax(int list_max) {
    m_ListMax = list_max;
    infiniteScroll->SetListMax(list_max);
    // Scrolls again to the position held after the new length is set.
    InitializeScroll(infiniteScroll->GetScrollPosition());
}

void UIScrollDebugTabList::Initialize(int list_max, const std::string& listChildTemplate, Binder callback,
                                      GlobalDefine::CallbackSelectID tab_callback) {
    m_TabCallback = std::move(tab_callback);
    UIScrollDebugList::Initialize(list_max, listChildTemplate, std::move(callback));
    InitializeTab();
}

void UIScrollDebugTabList::InitializeTab() {
    m_TabMax = 0;
    for (const auto& tab : tabObject) tab->SetView(false);
}

UIScrollListTab& UIScrollDebugTabList::NextTab() {
    // The number of tab objects in the scene limits how many tabs a page can add.
    assert(m_TabMax < std::ssize(tabObject));
    return *tabObject[m_TabMax++];
}

void UIScrollDebugTabList::AddTab(SystemStringLabel label) {
    // Read before NextTab raises the count, so the first tab gets id 0.
    const int id = m_TabMax;
    NextTab().Initialize(label, {this, &UIScrollDebugTabList::OnTab}, id);
}

void UIScrollDebugTabList::AddTab(const std::string& caption) {
    const int id = m_TabMax;
    NextTab().InitializeDebug(caption, {this, &UIScrollDebugTabList::OnTab}, id);
}

void UIScrollDebugTabList::SetActiveTab(int id) {
    for (int i = 0; i < m_TabMax; ++i) tabObject[i]->SetSprite(i == id ? eUIScrollListTab::ON : eUIScrollListTab::OFF);
}

void UIScrollDebugTabList::OnTab(int id) {
    SetActiveTab(id);
    m_TabCallback(id);
}
