#pragma once

#include <array>

#include "menu/frame/menu_page.h"
#include "ui/buttons/ui_button.h"

// Leads to the options, the manual, the publisher's pages and the title.
class Menu_State_System final : public MenuPage {
public:
    void OnMainButton(int id);

    void Fields(auto& f) { f("systemButton", systemButton); }

private:
    void Build() override;
    void Open() override;

    std::array<Ref<UISystemButton>, 6> systemButton;
};
