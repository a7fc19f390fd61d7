#pragma once

#include "catalog/catalog_list.h"
#include "menu/frame/menu_page.h"

// The accepted quests, the finished ones first. They are taken, given up and reported at the guild.
class Menu_State_Quest final : public MenuPage {
public:
    void Fields(auto& f) {
        f("scrollParam", m_List);
        f("infoPrefab", infoPrefab);
    }

private:
    void Build() override { m_Panels.AddHelper(m_List); }
    void Open() override;
    void OnClosed() override { m_List.Release(); }

    int BuildRows();
    int ShowDetail(int index);

    CatalogList m_List;
    std::string infoPrefab;  // name of the pooled detail panel
    std::vector<QuestInfo> m_QuestList;
};
