#pragma once

#include <string>
#include <vector>

#include "tables/ScpLabel.h"
#include "town/frame/facility_state.h"

// INIT: plays every story event that is due at this place, one after another, then opens TOP. An event stays due until
// its script changes the flags that its conditions read.
class FacilityInitState : public FacilityState {
public:
    Routine Initialize() override;
    void UpdateState() override;

    void Fields(auto& f) {
        FacilityState::Fields(f);
        f("preloadTemplates", preloadTemplates, Optional);
    }

protected:
    virtual ScpLabel NextScript();  // NONE when nothing is due
    virtual void OnScriptStarted() {}

private:
    std::vector<std::string> preloadTemplates;  // instantiated once, hidden, so that their first real use is quick

    std::vector<Ref<Object>> m_PreloadObjects;
    std::vector<ScpLabel> m_FailedScripts;  // could not be started; skipped for the rest of this visit
};
