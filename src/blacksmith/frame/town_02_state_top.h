#pragma once

#include <array>

#include "town/frame/facility_top_state.h"
#include "ui/buttons/ui_button.h"

// The workshop's top screen. Its second button swaps the five main buttons for the three of the rune work, and the
// screen reopens with the set that it was left with.
class Town_02_State_Top final : public FacilityTopState {
public:
    void OnButton(int id) override;
    void OnBack() override;

    void Fields(auto& f) {
        FacilityTopState::Fields(f);
        f("uiButton_Sub", uiButton_Sub);
    }

private:
    SystemStringLabel Title() const override;
    void OnBuilt() override;
    void StartMusic() override;
    Routine _StartAnimation_Base() override;
    void _Destroy_Base() override;

    Routine _ChangeButton_Base1();  // to the rune work's buttons
    Routine _ChangeButton_Base2();  // back to the main ones

    std::array<Ref<UIButton>, 3> uiButton_Sub;

    bool m_SubButtonActive = false;
};
