#pragma once

#include "menu/frame/menu_page.h"
#include "ui/entry/ui_name_entry.h"

// Renames the member of the status page. It has no header bar; both ways out lead back to the status page.
class Menu_State_NameEntry final : public MenuPage {
public:
    void OnCategory(int id);
    void OnOK();

    void Fields(auto& f) { f("uiNameEntry", uiNameEntry); }

private:
    void Build() override;
    void Open() override;
    void OnClosed() override { uiNameEntry->uiListCategory->Destroy(); }
    void Back() override { ChangePage(eMenuState::STATUS); }

    Ref<UINameEntry> uiNameEntry;
};
