#pragma once

#include "panels/ui_town_top_base.h"
#include "town/frame/facility_state.h"

// TOP: the keeper with a greeting, the Menu button and the facility's buttons under the header bar. It works as it is
// from the controller's FacilityInfo; a facility with more to show overrides the steps it needs.
class FacilityTopState : public FacilityState {
public:
    Routine Initialize() final;
    Routine DestroyState() final;

    virtual void OnButton(int id);  // opens the state of FacilityInfo::buttons[id]
    virtual void OnBack();          // leaves for the hub

    void Fields(auto& f) {
        f("hideCanvas", hideCanvas);  // without it the panels would cover the other states
        f("uiTownTopBase", uiTownTopBase);
    }

protected:
    virtual SystemStringLabel Title() const { return Owner().info.title; }
    virtual void OnBuilt() {}  // the top screen is set up and still invisible
    virtual void StartMusic() { PlayMusicOfScene(); }
    virtual Routine _StartAnimation_Base();
    virtual void _Destroy_Base();

    Routine _UpdateText_Base();  // sets the captions and reads the greeting again

    Ref<UITownTopBase> uiTownTopBase;

private:
    void _TopWindowNameUpdate();
    void SetCaptions();
};
