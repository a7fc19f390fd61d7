#include "catalog/quest_list.h"

#include "panels/details/ui_info_quest.h"
#include "rules/game.h"
#include "rules/m_quest.h"
#include "tables/SystemStringLabel.h"
#include "ui/lists/ui_scroll_list_child_one.h"

using Text = SystemStringLabel;

void QuestList::OpenLog() {
    m_GiveUp = {};
    Open({});
}

void QuestList::OpenBoard(Action confirm, Action giveUp) {
    m_GiveUp = std::move(giveUp);
    Open([this, confirm = std::move(confirm)](int index) { confirm(m_QuestList[index].label); });
}

void QuestList::Open(std::function<void(int index)> confirm) {
    static constexpr Catalog::Tab page[]{{.title = Text::LABEL_LIST_QUEST}};
    list.Open(page, {.build = [this] { return BuildRows(); },
                     .bind = [this](const auto& row) { BindRow(row); },
                     .select = [this](int index) { return SelectRow(index); },
                     .confirm = std::move(confirm)});
}

int QuestList::BuildRows() {
    MQuest::Quest_CheckEnd();
    m_QuestGetNum = MQuest::Quest_Count(m_QuestList, IsLog());
    UIScrollList& window = list.Window();
    window.SetQuestLabelName(0, Text::LABEL_LIST_COMMISSION);
    window.SetQuestLabelName(1, m_QuestGetNum, IsFull() ? GlobalDefine::FCOLOR_RED() : GlobalDefine::FCOLOR_DEFAULT());
    window.SetQuestLabelName(2, questMax, GlobalDefine::FCOLOR_LABEL());
    return static_cast<int>(m_QuestList.size());
}

void QuestList::BindRow(const CatalogList::RowView& row) {
    const QuestInfo& quest = m_QuestList[row.index];
    const bool isAvailable = IsLog() || !IsFull() || quest.state == eQuestState::CLER;
    row.object.GetComponent<UIScrollListChild_Quest>()->UpdateParam(quest.label, row.index, row.selectNo, isAvailable,
                                                                    IsLog(), row.tap,
                                                                    {this, &QuestList::OnCancelScrollListItem});
}

int QuestList::SelectRow(int index) {
    const EventListLabel quest = m_QuestList[index].label;
    if (eQuestState& state = Rules::Game().questStateList[quest]; state == eQuestState::NEW) state = eQuestState::NOW;
    auto* panel = list.Window().CreateInfoWindow<UIInfoQuest>("UIInfoQuest", 0);
    if (!panel) return -1;
    panel->Initialize(quest);
    return 0;
}

void QuestList::OnCancelScrollListItem(int index) {
    if (m_GiveUp && list.IsShown() && index < std::ssize(m_QuestList)) m_GiveUp(m_QuestList[index].label);
}
