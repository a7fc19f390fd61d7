#pragma once

#include "core/scenes/mmenu.h"
#include "core/scenes/overlay_scenes.h"
#include "engine/stage/canvas/alpha_group.h"
#include "menu/frame/menu_manager.h"
#include "menu/rules/party.h"
#include "rig/game_test.h"
#include "rules/game.h"
#include "tables/SystemString.h"

// The menu, opened over the title.
class MenuTest : public GameTest {
protected:
    void OpenMenu(eMenuState page = eMenuState::TOP, bool saves = false) {
        MMenu::StartMenu(page, saves, nullptr, nullptr, {&Game(), [this] { ++menuEnds; }});
        WaitUntil([] { return Menu_Manager::Find() && Page() != eMenuState::INIT && Page() != eMenuState::MAX; },
                  "the first page");
        Settle();
    }

    // Each waits until the screen is at rest again.
    void Choose(std::string_view path) {
        Tap(path);
        Settle();
    }
    void ChooseText(std::string_view text) {
        TapText(text);
        Settle();
    }
    void GoBack() {
        PressBack();
        Settle();
    }

    static eMenuState Page() { return Menu_Manager::I()->GetState(); }
    static bool IsMenuOpen() { return IsOverlayLoaded(eSceneType::Menu); }
    static CharacterSaveParam& Saved(int position) { return MenuRules::Member(position).saveParam; }
    bool Says(SystemStringLabel text) const { return Shows(Rules::Row(text).text.en); }

    bool HasButton(std::string_view path) const { return Find(path)->GetComponent<AlphaGroup>()->takesTouches; }

    int menuEnds = 0;  // calls of the caller's end callback
};
