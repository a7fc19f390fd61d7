#pragma once

#include "core/scenes/state_behaviour.h"
#include "town/frame/facility_controller.h"

// The base of every state of a town scene.
class FacilityState : public StateBehaviour {
public:
    virtual void OnHome();  // leaves for the hub

protected:
    Facility& Owner() const;  // the controller above this state in the scene's tree
    static void LeaveForHub();
    void PlayMusicOfScene(float fadeTime = 0.5f) const;

    // For overlay scenes: hides the scene's canvas and this state's layer, or shows both again.
    void SetCovered(bool covered);

    // Gives the header's debug button its handler; the button exists in debug builds only. `restore` sets up the header
    // and the back key again when the debug screen closes.
    void OfferDebugScreen(Callback<> restore);

private:
    Routine _MenuDestroyEnumerator();

    Callback<> m_RestoreAfterDebug;
};
