#include "menu/quests/quest_page.h"

#include "panels/details/ui_info_quest.h"
#include "rules/m_quest.h"
#include "ui/lists/ui_scroll_list_child_one.h"

using Text = SystemStringLabel;

namespace {

constexpr int questMax = 10;
constexpr Catalog::Tab page[]{{.title = Text::LABEL_LIST_QUEST}};

}  // namespace

void Menu_State_Quest::Open() {
    SetHeader(Text::BUTTON_MENU_QUEST);
    SetGuide(Text::ANNOUNCE_GUILD01);
    const auto bind = [this](const CatalogList::RowView& row) {
        row.object.GetComponent<UIScrollListChild_Quest>()->UpdateParam(m_QuestList[row.index].label, row.index,
                                                                        row.selectNo, true, true, row.tap, {});
    };
    m_List.Open(page, {[this] { return BuildRows(); }, bind, [this](int index) { return ShowDetail(index); }});
}

int Menu_State_Quest::BuildRows() {
    MQuest::Quest_CheckEnd();
    const int accepted = MQuest::Quest_Count(m_QuestList, true);
    UIScrollList& window = m_List.Window();
    window.SetQuestLabelName(0, Text::LABEL_LIST_COMMISSION);
    window.SetQuestLabelName(1, accepted,
                             accepted < questMax ? GlobalDefine::FCOLOR_DEFAULT() : GlobalDefine::FCOLOR_RED());
    window.SetQuestLabelName(2, questMax, GlobalDefine::FCOLOR_LABEL());
    return static_cast<int>(m_QuestList.size());
}

int Menu_State_Quest::ShowDetail(int index) {
    auto* panel = m_List.Window().CreateInfoWindow<UIInfoQuest>(infoPrefab, 0);
    if (!panel) return -1;
    panel->Initialize(m_QuestList[index].label);
    return 0;
}
