/*
 * Runs a window with tabs, pages of rows and a detail for any records that are given as int
 * entries. The owner passes categories and handlers to Initialize; after that, m_Type and
 * m_Selected hold the state, and the page is derived from the selected index. Tabs go through
 * SetType and the other moves through Select. Both end in Redraw, which calls the owner's
 * handlers.
 */
#include "menu/records/record_list.h"

#include "core/audio/play_sound.h"
#include "engine/base/at.h"
#include "tables/SystemStringLabel.h"

using Text = SystemStringLabel;

namespace {

constexpr SELabel tabSound = SELabel::SE_SYSTEM_006, pageSound = SELabel::SE_SYSTEM_023;

}  // namespace

void UIBookTab::Initialize(Text label, GlobalDefine::CallbackSelectID callback, int callback_id) {
    GetComponent<UIScrollListTab>()->Initialize(label, std::move(callback), callback_id);
}

void UIBookTab::SetSprite(eUIScrollListTab sprite_type) {
    GetComponent<UIScrollListTab>()->SetSprite(sprite_type);
    tabNameText->color =
        sprite_type == eUIScrollListTab::ON ? GlobalDefine::FCOLOR_DEFAULT() : GlobalDefine::FCOLOR_LABEL();
}

void RecordListWindow::OnAwake() {
    // A row reports its place on the page, not an entry. OnItemSelect adds the page's first index,
    // so these callbacks hold for every page.
    for (int rowNo = 0; const auto& row : rows) row->SetCallback({this, &RecordListWindow::OnItemSelect}, rowNo++);
    uiButtonBack->SetText(Text::BUTTON_ENCYCL_FORWARD);
    uiButtonNext->SetText(Text::BUTTON_ENCYCL_NEXT);
    // The number bound to each of the four buttons is its direction, -1 for back and 1 for
    // forward.
    uiButtonBack->SetCallback({this, &RecordListWindow::OnSelectMove}, -1);
    uiButtonNext->SetCallback({this, &RecordListWindow::OnSelectMove}, 1);
    uiButtonLeft->SetCallback({this, &RecordListWindow::OnPageChange}, -1);
    uiButtonRight->SetCallback({this, &RecordListWindow::OnPageChange}, 1);
}

void RecordListWindow::Initialize(std::vector<Category> categories, Handlers handlers) {
    m_Categories = std::move(categories);
    m_Handlers = std::move(handlers);
    for (int type = 0; type < std::ssize(bookTab); ++type)
        bookTab[type]->Initialize(type < std::ssize(m_Categories) ? m_Categories[type].tab : Text::NONE,
                                  {this, &RecordListWindow::OnTypeChange}, type);
    // This redraws at once, so the categories and handlers must be stored before it, and there
    // must be at least one category.
    SetType(0);
}

void RecordListWindow::SetType(int type) {
    m_Type = type;
    // An index from the previous category may not exist in this one, so the selection starts over.
    m_Selected = 0;
    for (int i = 0; i < std::ssize(m_Categories); ++i)
        bookTab[i]->SetSprite(i == type ? eUIScrollListTab::ON : eUIScrollListTab::OFF);
    GlobalDefine::LabelSetText(bgTitleText, m_Categories[type].title);
    bgTitlePageNum2->SetNumber(MenuRules::PageCount(Count()));

    const MenuRules::RecordList& list = m_Categories[type].list;
    // A list with 0 of 0 also counts as complete, so Completion is not called for it.
    const bool isComplete = list.gained == list.possible;
    btTitleCompleteImage->SetActive(isComplete);
    bgTitlePerGroup->SetActive(!isComplete);
    if (!isComplete) {
        // Two labels share the figure: 12.5 is shown as 12 in one and 5 in the other.
        const auto [whole, tenths] = MenuRules::Completion(list.gained, list.possible);
        bgTitlePerNum10->SetNumber(whole);
        bgTitlePerNum01->SetNumber(tenths);
    }
    Redraw();
}

// Showing the detail clears the entry's new mark, so the rows come second.
void RecordListWindow::Redraw() {
    // An empty list passes entry 0, so each showDetail handler has to accept it.
    m_Handlers.showDetail(Count() > 0 ? Entries()[m_Selected] : 0);
    // Indexes count from 0 and pages from 1: if a page held 10 records, index 23 would be on page
    // 3. An empty list shows page 0.
    bgTitlePageNum1->SetNumber(Count() > 0 ? m_Selected / MenuRules::recordsPerPage + 1 : 0);
    for (int rowNo = 0; rowNo < std::ssize(rows); ++rowNo) {
        const int index = FirstOnPage() + rowNo;
        // On the last page the index can run past the end. Those rows are hidden and not filled,
        // as they have no entry.
        rows[rowNo]->SetView(index < Count());
        rows[rowNo]->SetSelected(index == m_Selected);
        if (index < Count()) m_Handlers.fillRow(*rows[rowNo], rowNo, Entries()[index]);
    }
}

int RecordListWindow::EntryOfRow(int rowNo) const { return At(Entries(), FirstOnPage() + rowNo); }

void RecordListWindow::Select(int index, SELabel sound) {
    PlaySound(sound);
    m_Selected = index;
    Redraw();
}

void RecordListWindow::OnTypeChange(int type) {
    // Pressing the open tab again keeps the selection, which SetType would reset.
    if (type == m_Type) return;
    PlaySound(tabSound);
    SetType(type);
}

void RecordListWindow::OnItemSelect(int rowNo) {
    if (const int index = FirstOnPage() + rowNo; index != m_Selected) Select(index, Sound::confirm);
}

void RecordListWindow::OnSelectMove(int direct) {
    // StepEntry works with indexes, while the handler expects an entry, so the test translates
    // between them.
    const auto stops = [this](int index) { return m_Handlers.stopsAt(Entries()[index]); };
    if (Count() > 0) Select(MenuRules::StepEntry(m_Selected, direct, Count(), stops), Sound::confirm);
}

void RecordListWindow::OnPageChange(int direct) {
    // A page turn does not ask stopsAt, so it may land on an entry that a step would not stop at,
    // and showDetail must cope with that.
    if (Count() > 0) Select(MenuRules::TurnPage(m_Selected, direct, Count()), pageSound);
}
