#pragma once

#include "town/frame/facility_state.h"
#include "ui/animation/ui_animation.h"

// A screen on which the player does a facility's work. This class opens and closes it and runs what all such screens
// share: the dimming filter, the header bar, the key guide, the back key and the fade. A subclass adds its own panels.
class FacilityWorkState : public FacilityState {
public:
    Routine Initialize() final;
    Routine DestroyState() final;

    virtual void OnBack();  // returns through INIT, so that events made due by the work play first

    void Fields(auto& f) {
        f("hideCanvas", hideCanvas);  // without it the panels would cover the other states
        f("filterAnimation", filterAnimation);
    }

protected:
    // Fills the panels and prepares their show clips. It calls Initialize_TopWindow.
    virtual void BuildPanels() = 0;
    // One frame later: plays the show clips and waits for them.
    virtual Routine ShowPanels() = 0;
    // Plays the hide clips, waits for them and returns what was borrowed. Home destroys the scene without calling it.
    virtual Routine HidePanels() = 0;

    enum class HeaderButtons { BackAndHome, Back, None };
    void Initialize_TopWindow(SystemStringLabel title, SystemStringLabel guide,
                              HeaderButtons buttons = HeaderButtons::BackAndHome);
    void SetGuide(SystemStringLabel guide);  // the text of the key guide

    // Filter, header bar and key guide make way for a script, and come back. Showing also binds
    // the back key and the header's buttons again and refreshes its figures.
    void HideTopWindow();
    void ShowTopWindow();
    static void HideBars();  // like HideTopWindow, but the filter stays behind the panels

    Ref<UIAnimation> filterAnimation;

private:
    void BindTopWindow();

    SystemStringLabel m_Title{}, m_Guide{};
    HeaderButtons m_Buttons = HeaderButtons::BackAndHome;
};
