#pragma once

#include <functional>

#include "ui/entry/ui_number_window.h"

// Runs the quantity window for a screen: it keeps the number within its bounds and follows the slider and the steps.
//
//     prompt.Window().Initialize_ArenaShop(offer, 1, 1, most, prompt.Slider());
//     prompt.Show(1, most, redraw, accept);
class QuantityPrompt final : public Living {
public:
    using Handler = std::function<void(int number)>;

    UINumberWindow& Window() const { return *uiNumberWindow; }
    UINumberWindow::CallbackNumber Slider() { return {this, &QuantityPrompt::OnSliderUpdate}; }

    // Starts at `min`. `redraw` fills the window's panel for a new number; `accept` is the OK button, which leaves the
    // window open.
    void Show(int min, int max, Handler redraw, Handler accept);
    void Hide();
    bool IsShown() const { return m_NumberMode; }

    void Fields(auto& f) { f("uiNumberWindow", uiNumberWindow); }

private:
    void OnSliderUpdate(int num, bool play_se);
    void OnStep(int step);
    void OnOk();

    Ref<UINumberWindow> uiNumberWindow;

    Handler m_Redraw, m_Accept;
    bool m_NumberMode = false;
    int m_Num = 0, m_Min = 0, m_Max = 0;
};
