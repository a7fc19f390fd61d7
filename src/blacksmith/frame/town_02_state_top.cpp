#include "blacksmith/frame/town_02_state_top.h"

#include "blacksmith/frame/town_02_controller.h"
#include "core/audio/play_sound.h"
#include "panels/ui_town_top_base.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"
#include "ui/bars/top_window_controller.h"

using Text = SystemStringLabel;

namespace {

constexpr int customButton = 1, shelfButton = 2, firstSubButton = 5;

const std::array<FacilityButton, 3> subButtons{{{Text::BUTTON_UPGRADE, eTown02State::UP_GRADE},
                                                {Text::BUTTON_DISMANTLE, eTown02State::DISMANTLE},
                                                {Text::BUTTON_TRANSFER, eTown02State::TRANSFER}}};

}  // namespace

SystemStringLabel Town_02_State_Top::Title() const {
    return m_SubButtonActive ? Text::SCENE_TITLE_CUSTOM : Text::SCENE_TITLE_BLACKSMITH;
}

void Town_02_State_Top::OnBuilt() {
    uiTownTopBase->SetSpriteNo(shelfButton, 1);
    Clips::Prepare(uiButton_Sub);
    for (int i = 0; i < std::ssize(subButtons); ++i) {
        uiButton_Sub[i]->SetText(subButtons[i].caption);
        uiButton_Sub[i]->SetCallback({this, &Town_02_State_Top::OnButton}, firstSubButton + i);
    }
}

void Town_02_State_Top::StartMusic() {
    if (std::exchange(Town_02_Controller::I()->topBgmCheck, true)) PlayMusicOfScene();
}

Routine Town_02_State_Top::_StartAnimation_Base() {
    co_await uiTownTopBase->StartAnimation(!m_SubButtonActive);
    if (m_SubButtonActive) co_await Clips::ShowInTurn(uiButton_Sub);
}

void Town_02_State_Top::_Destroy_Base() {
    uiTownTopBase->Destroy(!m_SubButtonActive);
    if (m_SubButtonActive) Clips::Hide(uiButton_Sub);
}

void Town_02_State_Top::OnButton(int id) {
    if (id == customButton) {
        PlaySound(Sound::confirm);
        StartRoutine(_ChangeButton_Base1());
    } else if (id >= firstSubButton && id < firstSubButton + std::ssize(subButtons)) {
        PlaySound(Sound::confirm);
        Owner().ChangeStateNo(subButtons[id - firstSubButton].state);
    } else {
        FacilityTopState::OnButton(id);
    }
}

void Town_02_State_Top::OnBack() {
    if (!m_SubButtonActive) return FacilityTopState::OnBack();
    PlaySound(Sound::cancel);
    StartRoutine(_ChangeButton_Base2());
}

Routine Town_02_State_Top::_ChangeButton_Base1() {
    GameSystem::I()->SetEventsystemEnable(false);
    uiTownTopBase->DestroyButton();
    co_await uiTownTopBase->ButtonAnimationWait();
    m_SubButtonActive = true;
    TopWindow_Controller::I()->ChangeTitleName(Title());
    co_await Clips::ShowInTurn(uiButton_Sub);
    co_await Clips::Still(uiButton_Sub);
    GameSystem::I()->SetEventsystemEnable(true);
}

Routine Town_02_State_Top::_ChangeButton_Base2() {
    GameSystem::I()->SetEventsystemEnable(false);
    Clips::Hide(uiButton_Sub);
    co_await Clips::Still(uiButton_Sub);
    m_SubButtonActive = false;
    TopWindow_Controller::I()->ChangeTitleName(Title());
    co_await uiTownTopBase->StartAnimationButton();
    co_await uiTownTopBase->ButtonAnimationWait();
    GameSystem::I()->SetEventsystemEnable(true);
}
