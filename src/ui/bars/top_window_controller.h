#pragma once

#include "core/common/singleton_component.h"
#include "ui/buttons/ui_button.h"
#include "ui/parts/ui_gauge.h"

// The bar along the top of town and menu screens: title, shop rank, balances, stars of the facilities, and the buttons
// home and back. Each screen sets it up and shows it when it opens, and hides it when it closes.
class TopWindow_Controller final : public SingletonComponent<TopWindow_Controller> {
public:
    // A button without a callback is hidden. base_param: with rank, balances and stars.
    void Initialize(SystemStringLabel titleName, GlobalDefine::CallbackDefault home_callback,
                    GlobalDefine::CallbackDefault back_callback, bool base_param);
    void UpdateParam();  // after anything that changes rank, balances or stars
    void ChangeTitleName(SystemStringLabel titleName);
    void SetDebugCallback(GlobalDefine::CallbackDefault debug_callback);  // debug builds only
    void StartAnimation();
    void EndAnimation(bool init_callback);  // init_callback: forgets the buttons' callbacks too
    bool isAnimation() const { return uiAnimation->isAnimation(); }
    void SetInterractable(bool flag);

    void OnHomeButton() { m_HomeButtonCallback(); }
    void OnBackButton() { m_BackButtonCallback(); }
    void OnDebugButton() { m_DebugButtonCallback(); }
    void OnRankCheckButton();

    void OnAwake() override;

    void Fields(auto& f) {
        f("panelGroup", panelGroup);
        f("uiAnimation", uiAnimation);
        f("strip", strip);
        f("titleText", titleText);
        f("rankGauge", rankGauge);
        f("barRankText", barRankText);
        f("barRankLabel", barRankLabel);
        f("jewelText", jewelText);
        f("goldText", goldText);
        f("homeButton", homeButton);
        f("backButton", backButton);
        f("debugButton", debugButton, Optional);
        f("mainParamObjectSet", mainParamObjectSet);
        f("rankCheckIcon", rankCheckIcon);
        f("rankCheckButton", rankCheckButton);
        f("startIconList", startIconList);
    }

private:
    static bool CanCheckRank();

    Ref<AlphaGroup> panelGroup;
    Ref<UIAnimation> uiAnimation;
    Ref<Image> strip;  // takes the colour of the place that sets the bar up
    Ref<Label> titleText;
    Ref<UIGauge> rankGauge;
    Ref<Label> barRankText, barRankLabel, jewelText, goldText;
    Ref<UIButton> homeButton, backButton, debugButton;
    Ref<Object> mainParamObjectSet;
    Ref<Image> rankCheckIcon;
    Ref<Button> rankCheckButton;
    std::array<Ref<StarIconController>, 5> startIconList;  // facilities 1 to 5

    bool m_Active = false;
    GlobalDefine::CallbackDefault m_HomeButtonCallback, m_BackButtonCallback, m_DebugButtonCallback;
};
