/*
 * Sets the quest page's header and guide, then opens the quest log.
 */
#include "menu/quests/quest_page.h"

#include "tables/SystemStringLabel.h"

void Menu_State_Quest::Open() {
    SetHeader(SystemStringLabel::BUTTON_MENU_QUEST);
    SetGuide(SystemStringLabel::ANNOUNCE_GUILD01);
    m_Quests.OpenLog();
}
