#pragma once

#include <array>

#include "menu/frame/menu_page.h"
#include "menu/widgets/time_and_place.h"
#include "panels/members/ui_chara_card.h"
#include "rules/party.h"
#include "ui/buttons/ui_button.h"

// The hub of the menu: the party's cards and a button for each page.
class Menu_State_Top final : public MenuPage {
public:
    void OnButton(int id);
    void OnCharaSelect(int select_id);

    void Fields(auto& f) {
        f("cardWindows", cardWindows);
        f("uiButton", uiButton);
        f("uiMenuPlayTime", uiMenuPlayTime);
        f("uiMenuPositionName", uiMenuPositionName);
        f("infoText", infoText);
        f("uiInfoAnimation", uiInfoAnimation);
    }

private:
    void Build() override;
    void Open() override;
    void OnShow() override;
    void OnHide() override;
    void UpdatePage() override { uiMenuPlayTime->UpdateTime(); }
    void Back() override { CloseMenu(); }

    void AnnounceJewelShop();
    static void OpenSavePage(eMenuSaveLoadType type);

    std::array<Ref<UICharaCaed_vertical>, Rules::partySize> cardWindows;  // by party position
    std::array<Ref<UIButton>, 9> uiButton;
    Ref<UIMenuPlayTime> uiMenuPlayTime;
    Ref<UIMenuPositionName> uiMenuPositionName;
    Ref<Label> infoText;
    Ref<UIAnimation> uiInfoAnimation;
};
