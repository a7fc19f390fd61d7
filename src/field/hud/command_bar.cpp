#include "field/hud/command_bar.h"

#include "core/audio/play_sound.h"
#include "core/common/system_define.h"
#include "core/game/global_param.h"
#include "field/game_access.h"
#include "field/player/map_player_controller.h"
#include "tables/SystemStringLabel.h"

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

namespace {

bool& RingIsOut() { return Field::Game().fieldRingButton; }

}  // namespace

void MapCommandButonController::Initialize(UIButtonBase::CallbackSelectID callback) {
    SkipEndAnimation();
    int id = static_cast<int>(eMapCommandType::OK);
    uiOkButton->SetCallback(callback, id);
    for (const auto& button : uiButton) button->SetCallback(callback, ++id);
    uiCommandButton->SetCallback({this, &MapCommandButonController::OnCommand});
    UpdateText();
    StartAnimationWait();
}

void MapCommandButonController::SetActive(bool flag) {
    canvasGroup->alpha = flag ? 1 : 0;
    canvasGroup->takesTouches = flag;
}

void MapCommandButonController::UpdateText() {
    constexpr std::array captions{Text::BUTTON_MENU, Text::BUTTON_RECOVERY, Text::BUTTON_EXIT,
                                  Text::BUTTON_DUNGEON_SAVE};
    uiOkButton->SetText(Text::BUTTON_DUNGEON_OK);
    for (std::size_t i = 0; i < uiButton.size(); ++i) uiButton[i]->SetText(captions[i]);
    FollowRing();
}

void MapCommandButonController::FollowRing() {
    uiCommandButton->SetText(RingIsOut() ? Text::BUTTON_COMMAD_OFF : Text::BUTTON_COMMAD_ON);
    ringButtonCanvasGroup->takesTouches = RingIsOut();
}

void MapCommandButonController::SetOKButtonInteractable(bool flag) {
    uiOkButton->SetInterractable(flag, GlobalDefine::FCOLOR_WHITE());
    uiOkButton->SetSpriteNo(flag ? 0 : 1);
}

void MapCommandButonController::Show(bool play, bool command_button) {
    SetActive(true);
    debugButton->SetActive(play && SystemDefine::I().GetSystemDefineData("DEBUG_MODE"));
    uiOkButton->StartAnimation(START, play, !play);
    if (command_button) uiCommandButton->StartAnimation(START, play, !play);
    for (const auto& button : uiButton)
        RingIsOut() ? button->StartAnimation(START, play, !play) : button->SkipAnimation(END);
}

void MapCommandButonController::EndAnimation(bool command_button) {
    uiOkButton->StartAnimation(END, true, true);
    if (command_button) uiCommandButton->StartAnimation(END, true, true);
    for (const auto& button : uiButton) button->SkipAnimation(END);
}

void MapCommandButonController::SkipEndAnimation() {
    uiOkButton->SkipAnimation(END);
    uiCommandButton->SkipAnimation(END);
    for (const auto& button : uiButton) button->SkipAnimation(END);
}

void MapCommandButonController::OnCommand() {
    RingIsOut() = !RingIsOut();
    PlaySound(RingIsOut() ? SELabel::SE_SYSTEM_008 : SELabel::SE_SYSTEM_009);
    for (const auto& button : uiButton) button->StartAnimation(RingIsOut() ? START : END, true, true);
    FollowRing();
}

void MapCommandButonController::OnDebugMode() {
    if (auto* player = MapPlayerController::Find()) player->OnDebug();
}
