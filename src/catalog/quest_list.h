#pragma once

#include <functional>
#include <vector>

#include "catalog/catalog_list.h"
#include "state/inventory.h"

// The quests of the guild's board or of the menu's quest log, with the count of accepted ones. Every rebuild checks the
// accepted quests again, and selecting a new one marks it as seen.
class QuestList final : public Living {
public:
    static constexpr int questMax = 10;  // accepted at once
    using Action = std::function<void(EventListLabel quest)>;

    void OpenLog();                                 // the accepted quests, to be read only
    void OpenBoard(Action confirm, Action giveUp);  // with those on offer
    bool IsFull() const { return m_QuestGetNum >= questMax; }

    void Fields(auto& f) { list.Fields(f); }

    CatalogList list;

private:
    bool IsLog() const { return !m_GiveUp; }
    void Open(std::function<void(int index)> confirm);
    int BuildRows();
    void BindRow(const CatalogList::RowView& row);
    int SelectRow(int index);
    void OnCancelScrollListItem(int index);

    Action m_GiveUp;
    std::vector<QuestInfo> m_QuestList;
    int m_QuestGetNum = 0;
};
