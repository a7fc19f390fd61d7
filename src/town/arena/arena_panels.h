#pragma once

#include <array>
#include <vector>

#include "panels/details/ui_info_arena_window_slot.h"
#include "panels/info_panel.h"
#include "tables/ArenaLeagueLabel.h"
#include "ui/entry/ui_number_window.h"

// Grey for a used entry and for an arena that cannot be entered.
constexpr Color ArenaTint(bool isAvailable) { return isAvailable ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1}; }

// A small window with one number: the party's arena points.
class UILeftFuncWindow final : public Component {
public:
    void SetParam(SystemStringLabel label, int num);

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("nameText", nameText);
        f("numText", numText);
    }

    UIAnimationController uiAnimation;

private:
    Ref<Label> nameText, numText;
};

// The details of a league: its opponents on page 0, what they drop on page 1. The page is kept from league to league.
class UIInfoArena final : public InfoPanel {
public:
    void Initialize(ArenaLeagueLabel label);

    void OnAwake() override { pageButton->SetCallback({this, &UIInfoArena::TurnPage}); }

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("pageButton", pageButton);
        f("bodyGroup", bodyGroup);
        f("body1Label", body1Label);
        f("body1", body1);
        f("body2Label1", body2Label1);
        f("body2Label2", body2Label2);
        f("body2", body2);
    }

private:
    void TurnPage();
    void ShowPage();
    void ShowOpponents(ArenaLeagueLabel label);
    void ShowSpoils(ArenaLeagueLabel label);

    Ref<Label> nameText, body1Label, body2Label1, body2Label2;
    Ref<Image> iconImage;
    Ref<UIButton> pageButton;
    std::array<Ref<Object>, 2> bodyGroup;
    std::vector<Ref<UIInfoArenaWindow_Slot>> body1, body2;  // what does not fit is left out

    int m_Page = 0;
};

// The point shop's panel of the quantity window. It belongs beside a DealSheet.
class UINumberWindow_ArenaShop final : public UINumberWindow_Panel<ArenaShopLabel> {
public:
    void SetParam(ArenaShopLabel offer, int number) override;
};
