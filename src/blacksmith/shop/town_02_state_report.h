#pragma once

#include <optional>

#include "blacksmith/rules/business_day.h"
#include "blacksmith/shop/ui_scroll_report_list.h"
#include "engine/stage/canvas/button.h"
#include "town/frame/facility_state.h"
#include "ui/dialog/ui_func_window.h"

// The business day: counts the sales up, credits them, checks the shop's rank and hands over to the day change.
class Town_02_State_Report final : public FacilityState {
public:
    Routine Initialize() override;
    Routine DestroyState() override;

    void OnScreenTap();

    void Fields(auto& f) {
        FacilityState::Fields(f);
        f("reportList", reportList);
        f("jewelGetWindow", jewelGetWindow);
        f("tapScreen", tapScreen);
        f("filterAnimation", filterAnimation);
    }
    static void Handlers(auto& h) { h("OnScreenTap", &Town_02_State_Report::OnScreenTap); }

private:
    void Initialize_List();
    void ShowFigures();
    void HidePanels();
    void AcceptTap(bool flag);

    Routine RunDay();
    Routine CountUp();
    Routine Credit();
    void GrantJewel();
    Routine CelebrateRank();
    Routine Enumerator_ShopOpenResult();

    UIScrollReportParam reportList;
    Ref<UIFuncWindow> jewelGetWindow;
    Ref<Button> tapScreen;
    Ref<UIAnimation> filterAnimation;

    std::optional<BusinessDay> m_Day;
    bool m_Tapped = false;  // since AcceptTap(true)
};
