#include "creation/chara_create_state_chara.h"

#include "core/audio/play_sound.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "tables/God.h"
#include "tables/Job.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"
#include "ui/bars/top_window_controller.h"

using GlobalDefine::LabelSetText;
using Text = SystemStringLabel;

void UICharacreateGender::Initialize(int select) {
    SetActive(true);
    LabelSetText(labelText, Text::BOX_GENDER);
    LabelSetText(genText[0], Text::TEXT_MAN);
    LabelSetText(genText[1], Text::TEXT_WOMAN);
    SetSelect(select);
}

void UICharacreateGender::SetSelect(int select) {
    CharaCreate_Manager::I()->selectGen = select;
    checkImage[0]->SetEnabled(select == 0);
    checkImage[1]->SetEnabled(select == 1);
}

void UICharacreateGender::OnButton(int select) {
    PlaySound(Sound::confirm);
    SetSelect(select);
}

CharaCreatePage::Frame CharaCreate_State_Chara::BuildPanels() {
    Clips::Prepare(uiAnimation_Bustup, paramWindow, nextButton, genderWindow);
    constexpr std::array captions{Text::BOX_NAME, Text::BOX_JOB, Text::BOX_FAITH};
    for (int id = 0; id < std::ssize(paramWindow); ++id) {
        const UICharaCreateWindow& row = *At(paramWindow, id);
        LabelSetText(row.nameWindowText, At(captions, id));
        row.randomButton->SetText(Text::BUTTON_RANDOM);
        row.randomButton->SetCallback({this, &CharaCreate_State_Chara::OnRandomButton}, id);
        row.changeButton->SetText(Text::BUTTON_CHANGE);
        row.changeButton->SetCallback({this, &CharaCreate_State_Chara::OnChangeButton}, id);
    }
    nextButton->SetText(Text::BUTTON_NEXT);
    nextButton->SetCallback({this, &CharaCreate_State_Chara::OnNext});
    ShowValues();

    if (!Manager().IsHeroPass()) {
        genderWindow->Initialize(Manager().selectGen);
        return {.guide = Text::ANNOUNCE_CHARACREATE06, .fadesIn = true};
    }
    genderWindow->SetActive(false);
    m_Bustup.Show(BustupLabel::Bup01_Patia, 0, *bustupParent);
    return {.guide = Text::ANNOUNCE_CHARACREATE01, .hasBack = false, .fadesIn = true};
}

Routine CharaCreate_State_Chara::ShowPanels() {
    Clips::Show(uiAnimation_Bustup, nextButton, genderWindow);
    co_await Clips::ShowInTurn(paramWindow);
    co_await Clips::Still(uiAnimation_Bustup, paramWindow, nextButton, genderWindow);
}

Routine CharaCreate_State_Chara::HidePanels() {
    Clips::Hide(uiAnimation_Bustup, paramWindow, nextButton, genderWindow);
    co_await Clips::Still(uiAnimation_Bustup, paramWindow, nextButton, genderWindow);
    m_Bustup.Release();
}

void CharaCreate_State_Chara::ShowValues() {
    paramWindow[NameRow]->nameText->SetText(Manager().selectName);
    LabelSetText(paramWindow[JobRow]->nameText, Rules::Row(Manager().SelectedJob()).JobName);
    LabelSetText(paramWindow[GodRow]->nameText, Rules::Row(Manager().selectGod).GodName);
}

void CharaCreate_State_Chara::OnRandomButton(int select_id) {
    if (select_id == NameRow) Manager().RandomizeName();
    if (select_id == JobRow) Manager().RandomizeJob();
    if (select_id == GodRow) Manager().RandomizeGod();
    ShowValues();
    PlaySound(Sound::confirm);
}

void CharaCreate_State_Chara::OnChangeButton(int select_id) {
    constexpr std::array choosers{eCharaCreateState::NAME_ENTRY, eCharaCreateState::JOB, eCharaCreateState::GOD};
    if (select_id == NameRow) TopWindow_Controller::I()->EndAnimation(true);  // the keyboard has its own back button
    GoOn(At(choosers, select_id));
}

void CharaCreate_State_Chara::OnNext() { GoOn(eCharaCreateState::STATUS); }

void CharaCreate_State_Chara::OnBack() {
    PlaySound(Sound::cancel);
    Manager().UndoEdit();
    Manager().ChangeState(eCharaCreateState::CHARA_LIST);
}
