#pragma once

#include "blacksmith/frame/town_02_controller.h"
#include "engine/stage/canvas/button.h"
#include "rig/game_test.h"
#include "rules/m_item.h"

// The workshop, played by taps through the whole program.
class WorkshopTest : public GameTest {
protected:
    void Enter() { Open("Town_02"); }
    void Press(std::string_view path) { Tap(path) && Settle(); }
    void PressText(std::string_view text) { TapText(text) && Settle(); }
    void Back() { PressBack(), Settle(); }
    void TapAnywhere() { TapAt({0, -200}), Settle(); }

    void WaitForState(eTown02State state) {
        WaitUntil([state] { return State() == state; }, "a state of the workshop") && Settle();
    }
    static eTown02State State() { return Town_02_Controller::I()->GetState(); }

    bool IsEnabled(std::string_view button) { return Find(button)->GetComponent<Button>()->IsInteractable(); }
    static int Owned(PartsLabel parts) { return MItem::GetInfo(parts).have; }
    static void Own(PartsLabel parts, int count) { MItem::AddItem(ITEM_TYPE::PARTS, parts, count - Owned(parts)); }
};
