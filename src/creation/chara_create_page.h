#pragma once

#include "creation/chara_create_manager.h"
#include "tables/all_tables.h"

// A visible state of party creation. This class opens and closes it with the header bar, the key guide and the back
// key. A subclass adds its own panels.
class CharaCreatePage : public StateBehaviour {
public:
    Routine Initialize() final;
    Routine DestroyState() final;

    virtual void OnBack();  // returns to the member editor

protected:
    struct Frame {
        SystemStringLabel guide;
        bool hasBack = true;
        bool hasHeader = true;
        bool fadesIn = false;  // brightens the screen if it is dark
    };

    virtual Frame BuildPanels() = 0;   // fills the panels and prepares their show clips
    virtual Routine ShowPanels() = 0;  // one frame later: plays the show clips and waits for them
    virtual Routine HidePanels() = 0;

    static CharaCreate_Manager& Manager() { return *CharaCreate_Manager::I(); }
    static void GoOn(eCharaCreateState state);  // with the confirm sound
};
