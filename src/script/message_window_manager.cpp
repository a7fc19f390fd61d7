#include "script/message_window_manager.h"

#include <utility>

#include "core/game/global_define.h"
#include "script/chara_bustup_controller.h"
#include "script/scp_controller.h"

using enum eUIAnimationPlayType;

void MessageWindowManager::OnAwake() {
    eventFadeImage->color = {0, 0, 0, 0};
    eventFadeImage->takesTouches = false;
    TapWaitEnd();
    SetActive(false);
}

void MessageWindowManager::SetActive(bool flag) {
    hideObject->SetActive(flag);
    messageHideObject->alpha = flag ? 1 : 0;
}

void MessageWindowManager::SetMessage(const std::string& message_jp, const std::string& message_en,
                                      const std::string& name_text_jp, const std::string& name_text_en) {
    GlobalDefine::LabelSetText(textTypingView->textObject, message_jp, message_en);
    textTypingView->settingMessage_jp = message_jp;
    textTypingView->settingMessage_en = message_en;
    textTypingView->view_enable = true;
    textTypingView->ViewNumReset();
    nameWindow->SetActive(!name_text_jp.empty());
    GlobalDefine::LabelSetText(nameText, name_text_jp, name_text_en);
    windowBase->StartAnimation(START);  // one that is open stays as it is
}

void MessageWindowManager::TakeTaps(bool flag) {
    screenTapWaitButton->GetComponent<Image>()->SetEnabled(flag);
    screenTapWaitButton->SetInteractable(flag);
}

void MessageWindowManager::TapWaitStart(GlobalDefine::CallbackDefault callback) {
    m_TapCallback = std::move(callback);
    TakeTaps(true);
    screenTapWaitUI->StartAnimation(START);
}

void MessageWindowManager::TapWaitEnd() {
    m_TapCallback = {};
    TakeTaps(false);
    if (screenTapWaitUI->GetAnimationPlayType() == START) screenTapWaitUI->StartAnimation(END);
    if (screenTapWaitUI->GetAnimationPlayType() == NONE) screenTapWaitUI->SkipAnimation(END);
}

void MessageWindowManager::OnSkipButton() { ScpController::I()->OnSkipButton(); }

void MessageWindowManager::SetBustup(int direct, BustupLabel bustupLabel, int faceNo, bool animation_skip) {
    Slot& slot = m_Slots[direct];
    const bool isNew = slot.label != bustupLabel || !slot.active.Get();
    if (isNew) {
        Leave(direct);
        slot.label = bustupLabel;
        slot.active.Show(bustupLabel, faceNo, bustupIn[direct]->GetObject());
    }
    auto* portrait = slot.active.Get();
    if (!portrait) return;
    if (direct == 0) portrait->GetObject().place.scale = {-1, 1, 1};
    portrait->SetFaceNo(faceNo);
    portrait->SetColor({});
    if (animation_skip)
        bustupIn[direct]->SkipAnimation(START);
    else
        bustupIn[direct]->StartAnimation(START, true, isNew);
}

void MessageWindowManager::Leave(int direct) {
    Slot& slot = m_Slots[direct];
    slot.leaving.Release();
    if (!slot.active.Get()) return;  // also when the other slot has taken over the same portrait
    slot.leaving = std::exchange(slot.active, {});
    slot.leaving.MoveTo(bustupOut[direct]->GetObject());
    bustupOut[direct]->StartAnimation(END, true, true, {this, [this, direct] { m_Slots[direct].leaving.Release(); }});
}

void MessageWindowManager::SetFaceNo(int direct, int faceNo) {
    if (auto* portrait = m_Slots[direct].active.Get()) portrait->SetFaceNo(faceNo);
}

void MessageWindowManager::SetColor(int direct, const Color& color) {
    if (auto* portrait = m_Slots[direct].active.Get()) portrait->SetColor(color);
}

Color MessageWindowManager::GetColor(int direct) const {
    const auto* portrait = m_Slots[direct].active.Get();
    return portrait ? portrait->GetColor() : Color();
}

void MessageWindowManager::DeleteObject(int direct) {
    m_Slots[direct].active.Release();
    m_Slots[direct].label = BustupLabel::NONE;
}

void MessageWindowManager::DeleteObject() {
    for (int direct = 0; direct < static_cast<int>(m_Slots.size()); ++direct) {
        DeleteObject(direct);
        m_Slots[direct].leaving.Release();
    }
}

bool MessageWindowManager::IsChange() const { return bustupIn[0]->isAnimation() || bustupIn[1]->isAnimation(); }
