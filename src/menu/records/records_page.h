#pragma once

#include <array>

#include "menu/frame/menu_page.h"
#include "menu/records/record_panels.h"

// Three commands that open the encyclopedia, the event notes and the trophies.
class Menu_State_Book final : public MenuPage {
public:
    void Fields(auto& f) {
        f("uiCommandAnimation", uiCommandAnimation);
        f("uiCommandButton", uiCommandButton);
        f("panels", panels);
    }

private:
    static constexpr int panelCount = 3;

    void Build() override;
    void Open() override;
    void Back() override;

    void ShowCommands();
    void OnCommandButton(int id);

    Ref<UIAnimation> uiCommandAnimation;
    std::array<Ref<UIButton>, panelCount> uiCommandButton;
    std::array<Ref<RecordPanel>, panelCount> panels;

    PanelGroup m_CommandView;
    std::array<PanelGroup, panelCount> m_PanelViews;
};
