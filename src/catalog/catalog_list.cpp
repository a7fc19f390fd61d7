#include "catalog/catalog_list.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "tables/SystemStringLabel.h"
#include "ui/lists/ui_sort_dialog.h"

using Text = SystemStringLabel;

namespace {

enum Column { CountColumn = 0, PriceColumn = 2, DemandColumn = 3 };

void SetColumn(UIScrollList& window, Column column, Text caption) {
    if (caption == Text::NONE)
        window.HideLabelName(column);
    else
        window.SetLabelName(column, caption);
}

}  // namespace

CatalogList::CatalogList() : m_Tap(this, &CatalogList::OnTap) {
    m_Bar.onChange = [this] { Restart(); };
}

void CatalogList::Open(std::span<const Catalog::Tab> tabs, Handlers handlers) {
    Hide();
    m_Handlers = std::move(handlers);
    m_Tabs = tabs;
    m_Tab = 0;
    Window().DestroyList();
    Window().Initialize(0, 1, m_Param, tabs[0].title, {this, &CatalogList::OnBind}, {this, &CatalogList::OnTab});
    if (tabs.size() > 1)
        for (const auto& tab : tabs) Window().AddTab(tab.caption);
    Window().SetActiveTab(0);
    Window().StartAnimationWait();
    ApplyTab();
    Restart();
}

void CatalogList::ApplyTab() {
    const Catalog::Tab& tab = m_Tabs[m_Tab];
    Window().InitializeWindowName(tab.title);
    SetColumn(Window(), CountColumn, tab.countColumn);
    SetColumn(Window(), PriceColumn, tab.priceColumns ? Text::LABEL_LIST_PRICE : tab.plainPriceColumn);
    SetColumn(Window(), DemandColumn, tab.priceColumns ? Text::LABEL_LIST_REQUEST : Text::NONE);
    m_Bar.Set(tab.categories);
}

void CatalogList::SetSort(int& key, std::span<const Text> captions) {
    m_SortKey = &key;
    m_SortCaptions = captions;
    Window().InitializeSortButton({this, &CatalogList::OnSortButton});
    if (key >= 0 && key < std::ssize(captions)) Window().SetSortButtonText(captions[key]);
}

void CatalogList::SetFilter(bool& flag, Text caption) {
    m_Filter = &flag;
    Window().InitializeFilterButton(caption, flag, {this, &CatalogList::OnFilter});
}

void CatalogList::Refresh() {
    const int count = m_Handlers.build();
    Window().ChangeListMax(count);
    Select(std::min(std::max(Selected(), 0), count - 1));
}

void CatalogList::Restart() {
    m_Param.selectNo = -1;
    Refresh();
}

void CatalogList::Select(int index) {
    m_Param.selectNo = index >= 0 && index < Window().GetListMax() ? index : -1;
    Window().ToScroll(Selected());
    DrawSelection();
}

void CatalogList::DrawSelection() {
    m_InfoSlot = Selected() < 0 ? -1 : m_Handlers.select(Selected());
    if (m_IsShown) Window().ChangeActiveInfo(m_InfoSlot);
    Window().UpdateCall();
}

void CatalogList::Show() {
    if (m_IsShown) return;
    DrawSelection();
    m_IsShown = true;
    Window().StartAnimation(m_InfoSlot);
    m_Bar.Show();
}

void CatalogList::Hide() {
    if (!std::exchange(m_IsShown, false)) return;
    Window().EndAnimation();
    m_Bar.Hide();
}

bool CatalogList::isAnimation() const { return Window().isAnimation() || m_Bar.isAnimation(); }

Routine CatalogList::ShowAndWait() {
    Show();
    while (isAnimation()) co_await NextFrame();
}

Routine CatalogList::Close() {
    Hide();
    while (isAnimation()) co_await NextFrame();
    Release();
}

void CatalogList::Release() {
    Hide();
    Window().DestroyList();
    m_Bar.Release();
}

void CatalogList::OnBind(int index, Object& row) { m_Handlers.bind({index, Selected(), row, m_Tap}); }

void CatalogList::OnTap(int index, bool) {
    if (!m_IsShown || index < 0 || index >= Window().GetListMax()) return;
    if (index == Selected()) {
        if (const auto confirm = m_Handlers.confirm) confirm(index);  // a copy: it may open this list anew
        return;
    }
    PlaySound(Sound::confirm);
    m_Param.selectNo = index;
    DrawSelection();
}

void CatalogList::OnTab(int id) {
    if (id == m_Tab) return;
    PlaySound(Sound::confirm);
    SetTab(id);
}

void CatalogList::SetTab(int id) {
    m_Tab = id;
    Window().SetActiveTab(id);
    ApplyTab();
    if (m_Handlers.tabChanged) m_Handlers.tabChanged(id);
    Restart();
}

void CatalogList::OnFilter() {
    PlaySound(Sound::confirm);
    *m_Filter = !*m_Filter;
    Window().SetFilterButtonFlag(*m_Filter);
    Refresh();
}

void CatalogList::OnSortButton() {
    PlaySound(Sound::confirm);
    auto& dialog = *UISortDialog::I();
    dialog.StartDialog({this, &CatalogList::OnSortKey}, {this, &CatalogList::OnSortOk});
    for (int id = 0; id < std::ssize(m_SortCaptions); ++id)
        dialog.SetText(id, m_SortCaptions[id], GlobalDefine::FCOLOR_DEFAULT());
    m_Param.sortID = *m_SortKey;
    dialog.SetCheckEnabled(m_Param.sortID);
}

void CatalogList::OnSortKey(int id) {
    if (id == m_Param.sortID) return;
    PlaySound(Sound::confirm);
    m_Param.sortID = id;
    UISortDialog::I()->SetCheckEnabled(id);
}

void CatalogList::OnSortOk() {
    PlaySound(Sound::confirm);
    UISortDialog::I()->EndDialog();
    *m_SortKey = m_Param.sortID;
    SetSort(*m_SortKey, m_SortCaptions);
    Refresh();
}
