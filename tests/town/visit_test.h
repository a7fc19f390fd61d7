/*
 * Drives one facility's scene by taps and the back key and reads the outcome from the running game
 * and its tables. A test visits a scene first; choosing and going back let the game settle before
 * they return, so the next lookup meets the new screen. Buttons and messages are recognised by the
 * text of their string label.
 */
#pragma once

#include <fmt/format.h>

#include "core/audio/sound_manager.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "tables/SystemStringLabel.h"
#include "town_test.h"
#include "ui/dialog/dialog_message_manager.h"

// A new party on a visit to one facility.
class VisitTest : public TownTest {
protected:
    using Label = SystemStringLabel;

    // Opens the scene and the screen behind that button of its top screen.
    void Visit(std::string_view scene, int button) {
        Open(scene);
        Choose(fmt::format("Service{}", button));
    }
    void Choose(std::string_view path) {
        Tap(path);
        Settle();
    }
    void Back() {
        PressBack();
        Settle();
    }
    void Answer(bool yes) {
        TapText(Text(yes ? Label::BUTTON_YES : Label::BUTTON_NO));
        WaitUntil([] { return !IsDialogOpen(); }, "the dialog to close");
    }

    void AwaitMusicOfPlace() {
        WaitUntil([] { return SoundManager::I()->GetPlayBGMID() == Rules::Row(Game().activeSceneLabel).BGM; },
                  "the music of the place", 2);
    }

    static bool IsDialogOpen() { return DialogMessageManager::I()->isActive(); }
    bool IsEnabled(std::string_view path) { return Find(path)->GetComponentInChildren<Button>()->IsInteractable(); }
    // A row counts as shaded while the image on its child Shade is enabled, which says nothing
    // about whether its button takes touches.
    bool IsShaded(std::string_view row) {
        return Find(std::string(row) + "/Shade")->GetComponent<Image>()->IsEnabled();
    }
    bool Says(Label text) { return Shows(Text(text)); }
    static const std::string& Text(Label label) { return Rules::Row(label).text.Text(); }

    static CharacterSaveParam& Member(int position) { return Game().playerInfo[position].saveParam; }
    static int MaxHp(int position) { return MCharaParam::GetParam(Game().playerInfo[position], CharaParamType::HpMax); }
};
