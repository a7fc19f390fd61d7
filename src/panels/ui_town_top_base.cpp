#include "panels/ui_town_top_base.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "core/scenes/mmenu.h"
#include "engine/base/at.h"
#include "engine/base/text/log.h"
#include "engine/stage/canvas/canvas.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "script/scp_controller.h"
#include "tables/SystemStringLabel.h"
#include "tables/Town.h"

using enum eUIAnimationPlayType;

Routine UITownTopBase::Initialize(TownLabel town_label, int scp_no, UIButtonBase::CallbackSelectID callback,
                                  int button_num, AlphaGroup* panelGroup, Canvas* sceneCamera,
                                  Callback<> menu_destroy_callback) {
    return _Initialize(Rules::Row(town_label).SCPFile[scp_no], std::move(callback), button_num, panelGroup, sceneCamera,
                       std::move(menu_destroy_callback));
}

Routine UITownTopBase::Initialize(EventListLabel event_label, UIButtonBase::CallbackSelectID callback, int button_num,
                                  AlphaGroup* panelGroup, Canvas* sceneCamera, Callback<> menu_destroy_callback) {
    return _Initialize(MFunc::CheckEvent(event_label), std::move(callback), button_num, panelGroup, sceneCamera,
                       std::move(menu_destroy_callback));
}

Routine UITownTopBase::_Initialize(ScpLabel scpLabel, UIButtonBase::CallbackSelectID callback, int button_num,
                                   Ref<AlphaGroup> panelGroup, Ref<Canvas> sceneCamera,
                                   Callback<> menu_destroy_callback) {
    m_ScenePanelGroup = panelGroup;
    m_SceneCamera = sceneCamera;
    m_MenuDestroyCallback = menu_destroy_callback;

    uiButton_Menu->StartAnimation(START, false, true);
    for (const auto& button : uiButton_Main) button->StartAnimation(START, false, true);
    uiAnimation_Bustup->StartAnimation(START, false);
    uiAnimation_MessageWindow->StartAnimation(START, false);

    if (scpLabel != ScpLabel::NONE) {
        co_await ReadGreeting(scpLabel);
        m_Bustup.Show(GlobalParam::I()->townBustupLabel, GlobalParam::I()->townBustupFaceNo, *bustupParent);
    }

    m_ButtonNum = std::min(button_num, static_cast<int>(uiButton_Main.size()));
    if (m_ButtonNum < button_num) Log::Error("[UITownTopBase] has {} of {} main buttons", m_ButtonNum, button_num);
    uiButton_Menu->SetText(SystemStringLabel::BUTTON_MENU);
    uiButton_Menu->SetCallback({this, &UITownTopBase::OnMenu});
    for (int i = 0; i < m_ButtonNum; ++i) uiButton_Main[i]->SetCallback(callback, i);
}

Routine UITownTopBase::UpdateText(TownLabel town_label, int scp_no) {
    uiButton_Menu->SetText(SystemStringLabel::BUTTON_MENU);
    nameText->SetText({});
    messageText->SetText({});
    if (const ScpLabel script = Rules::Row(town_label).SCPFile[scp_no]; script != ScpLabel::NONE)
        co_await ReadGreeting(script);
}

Routine UITownTopBase::ReadGreeting(ScpLabel script) {
    ScpController::I()->SetData(script);
    while (ScpController::I()->isEnable()) co_await NextFrame();
    const ScpController& interpreter = *ScpController::I();
    nameText->SetTexts(interpreter.NameText_jp, interpreter.NameText_en);
    messageText->SetTexts(interpreter.MessageText_jp, interpreter.MessageText_en);
}

void UITownTopBase::SetInterractable(int no, bool flag) {
    if (UIButton* button = At(uiButton_Main, no)) button->SetInterractable(flag, GlobalDefine::FCOLOR_DEFAULT());
}

void UITownTopBase::SetButtonName(int no, SystemStringLabel label) {
    if (UIButton* button = At(uiButton_Main, no)) button->SetText(label);
}

void UITownTopBase::SetSpriteNo(int no, int sprite_no) {
    if (UIButton* button = At(uiButton_Main, no)) button->SetSpriteNo(sprite_no);
}

void UITownTopBase::StartFrameClips(eUIAnimationPlayType play_type) {
    uiAnimation_Bustup->StartAnimation(play_type);
    uiAnimation_MessageWindow->StartAnimation(play_type);
    if (m_MenuDestroyCallback) uiButton_Menu->StartAnimation(play_type, true, true);
}

Routine UITownTopBase::StartAnimation(bool button_enable) {
    StartFrameClips(START);
    if (button_enable) co_await StartAnimationButton();
}

Routine UITownTopBase::StartAnimationButton() {
    for (int i = 0; i < m_ButtonNum; ++i) {
        uiButton_Main[i]->StartAnimation(START, true, true);
        co_await NextFrame();
    }
}

Routine UITownTopBase::AnimationWait() {
    while (uiAnimation_Bustup->isAnimation() || uiAnimation_MessageWindow->isAnimation() ||
           (m_MenuDestroyCallback && uiButton_Menu->isAnimation()))
        co_await NextFrame();
    co_await ButtonAnimationWait();
}

Routine UITownTopBase::ButtonAnimationWait() {
    for (int i = 0; i < m_ButtonNum; ++i)
        while (uiButton_Main[i]->isAnimation()) co_await NextFrame();
}

void UITownTopBase::Destroy(bool button_enable) {
    StartFrameClips(END);
    if (button_enable) DestroyButton();
}

void UITownTopBase::DestroyButton() {
    for (int i = 0; i < m_ButtonNum; ++i) uiButton_Main[i]->StartAnimation(END, true, true);
}

Routine UITownTopBase::DestroyWait() {
    co_await AnimationWait();
    m_Bustup.Release();
}

void UITownTopBase::OnMenu() {
    PlaySound(Sound::confirm);
    GlobalParam::I()->optionBackFunc = eOptionBackFunc::SYSTEM_TOP;
    GlobalParam::I()->menuTopEndFunc = eMenuTopEndFunc::CLOSE_DOWN;
    MMenu::StartMenu(eMenuState::TOP, true, {this, &UITownTopBase::OnMenuStartFadeOut},
                     {this, &UITownTopBase::OnMenuEndFadeOut}, nullptr);
}

Routine UITownTopBase::OnMenuStartFadeOut() {
    ShowScene(false);
    co_return;
}

Routine UITownTopBase::OnMenuEndFadeOut() {
    m_MenuDestroyCallback();
    ShowScene(true);
    co_return;
}

void UITownTopBase::ShowScene(bool flag) {
    if (m_SceneCamera) m_SceneCamera->visible = flag;
    if (!m_ScenePanelGroup) return;
    m_ScenePanelGroup->alpha = flag ? 1 : 0;
    m_ScenePanelGroup->takesTouches = flag;
}
