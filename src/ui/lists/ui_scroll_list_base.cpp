/*
 * Fills and resets the common parts of a list window: the recycling scroll, the message for an
 * empty list, the title and the column labels. Begin starts a list afresh and ChangeListMax alters
 * the row count in place; both store m_ListMax before ShowNoneText reads it.
 */
#include "ui/lists/ui_scroll_list_base.h"

#include "engine/base/text/log.h"
#include "tables/SystemStringLabel.h"

void UIScrollListBase::Begin(int list_max, const std::string& listChildTemplate, SystemStringLabel window_name,
                             Binder callback) {
    SetView(true);
    m_ListMax = list_max;
    infiniteScroll->CreateObject(list_max, std::move(callback), listChildTemplate);
    infiniteScroll->InitializeScroll(0);
    ShowNoneText();
    // Column labels of an earlier list go off here; SetLabelName turns on the needed ones, so it
    // has to be called after Begin.
    for (const auto& label : labelNameText) label->SetEnabled(false);
    InitializeWindowName(window_name);
}

void UIScrollListBase::ChangeListMax(int list_max) {
    m_ListMax = list_max;
    infiniteScroll->SetListMax(list_max);
    // The current position is applied again once the new length is known, to bring it into line
    // with the changed list.
    infiniteScroll->InitializeScroll(infiniteScroll->GetScrollPosition());
    ShowNoneText();
}

void UIScrollListBase::ShowNoneText() {
    if (!listNoneText) return;
    listNoneText->SetEnabled(m_ListMax < 1);
    GlobalDefine::LabelSetText(listNoneText, SystemStringLabel::LIST_EMPTY_MESSAGE);
}

void UIScrollListBase::SetView(bool flag) {
    // Hiding works through alpha and touches; the object itself is not deactivated.
    hideObject->alpha = flag ? 1 : 0;
    hideObject->takesTouches = flag;
}

Routine UIScrollListBase::EndAnimationWait() {
    co_await UntilStill();
    SetView(false);
}

void UIScrollListBase::InitializeWindowName(SystemStringLabel label) {
    GlobalDefine::LabelSetText(windowNameText, label);
    windowNameText->SetEnabled(true);
}

Label* UIScrollListBase::FindLabel(const std::vector<Ref<Label>>& labels, int no) const {
    if (no >= 0 && no < static_cast<int>(labels.size())) return labels[no];
    Log::Error("[{}] ラベル名の指定が範囲を超えています max = {} / set = {}", m_Name, labels.size(), no);
    return nullptr;
}

void UIScrollListBase::SetLabelName(int no, SystemStringLabel label) {
    Label* text = FindLabel(labelNameText, no);
    if (!text) return;
    GlobalDefine::LabelSetText(text, label);
    text->SetEnabled(true);
}

void UIScrollListBase::HideLabelName(int no) {
    if (Label* text = FindLabel(labelNameText, no)) text->SetEnabled(false);
}
