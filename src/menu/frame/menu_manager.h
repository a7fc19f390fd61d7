#pragma once

#include "core/game/global_param.h"
#include "core/scenes/screen_owner.h"
#include "core/scenes/state_behaviour.h"
#include "engine/stage/canvas/canvas.h"

// Owns the scene "Menu" and switches its pages. Its fields are what one page hands over to the next; they last for one
// visit to the menu.
class Menu_Manager final : public ScreenOwner<Menu_Manager, eMenuState> {
public:
    bool IsFromStatus() const { return statusButtonSelect != -1; }
    int FirstMember() const { return IsFromStatus() && selectChara > 0 ? selectChara : 0; }  // whom a page opens on
    void ReturnToStatus(int position);  // the status page then shows that member

    void Fields(auto& f) {
        ScreenOwner::Fields(f);
        f("menuCamera", menuCamera);
    }

    int selectChara = -1;          // party position of the member whom the status page shows
    bool topTimeAnimation = true;  // false: the save page takes over the top page's clock without a clip
    int statusButtonSelect = -1;   // the status page's button that opened this page: 0 skills, 1 passives, 2 equipment
    Ref<Canvas> menuCamera;
};

// The first state. It passes on to the page that the caller asked for.
class Menu_State_Init final : public StateBehaviour {
public:
    Routine Initialize() override;
    void UpdateState() override;

    void Fields(auto& f) {
        StateBehaviour::Fields(f);
        f("preloadList", preloadList, Optional);
    }

private:
    // Templates to copy once, unseen, while the screen is still dark: the first copy is the slowest.
    std::vector<std::string> preloadList;
};
