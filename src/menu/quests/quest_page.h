#pragma once

#include "catalog/quest_list.h"
#include "menu/frame/menu_page.h"

// The accepted quests, the finished ones first. They are taken, given up and reported at the guild.
class Menu_State_Quest final : public MenuPage {
public:
    void Fields(auto& f) { f("scrollParam", m_Quests); }

private:
    void Build() override { m_Panels.AddHelper(m_Quests.list); }
    void Open() override;
    void OnClosed() override { m_Quests.list.Release(); }

    QuestList m_Quests;
};
