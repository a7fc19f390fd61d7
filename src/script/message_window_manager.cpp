#include "script/message_window_manager.h"

#include <utility>

#include "core/game/global_define.h"
#include "core/packages/pool_resources.h"
#include "data/excel.h"
#include "script/scp_controller.h"
#include "tables/Bustup.h"
#include "ui/parts/object_pool_manager.h"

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
    const bool isNew = slot.label != bustupLabel || !slot.active.controller;
    if (isNew) {
        Leave(direct);
        slot.label = bustupLabel;
        slot.active = Make(direct, Excel::I()->GetData(bustupLabel).FilePath);
    }
    if (!slot.active.controller) return;
    slot.active.controller->SetFaceNo(faceNo);
    slot.active.controller->SetColor({});
    if (animation_skip)
        bustupIn[direct]->SkipAnimation(START);
    else
        bustupIn[direct]->StartAnimation(START, true, isNew);
}

void MessageWindowManager::Leave(int direct) {
    Slot& slot = m_Slots[direct];
    slot.leaving.Remove();
    slot.leaving = std::exchange(slot.active, {});
    if (!slot.leaving.controller) return;
    slot.leaving.controller->GetObject().SetParent(&bustupOut[direct]->GetObject());
    bustupOut[direct]->StartAnimation(END, true, true, {this, [this, direct] { m_Slots[direct].leaving.Remove(); }});
}

MessageWindowManager::Portrait MessageWindowManager::Make(int direct, const std::string& filePath) {
    if (filePath.empty()) return {};
    Object* parent = &bustupIn[direct]->GetObject();
    auto* pool = ObjectPoolManager::Find();
    Object* made = pool ? pool->Rental_Bustup(filePath, parent) : nullptr;
    const bool isLent = made;
    if (!made) made = Pool_Resources::I().Load2Create("chara_bustup", filePath, parent);
    if (!made) return {};

    made->SetLayer(parent->Layer());
    if (direct == 0) made->place.scale = {-1, 1, 1};
    auto* controller = made->GetComponent<CharaBustupController>();
    // The pool may lend a portrait that another slot still shows. That slot must not return it any more.
    for (Slot& slot : m_Slots)
        for (Portrait* portrait : {&slot.active, &slot.leaving})
            if (portrait->controller.Get() == controller) *portrait = {};
    return {controller, isLent};
}

void MessageWindowManager::Portrait::Remove() {
    const Portrait gone = std::exchange(*this, {});
    if (!gone.controller) return;
    Object& object = gone.controller->GetObject();
    if (!gone.isLent)
        World::Current().Destroy(&object);
    else if (ObjectPoolManager::IsActive(false))
        ObjectPoolManager::I()->Return_Bustup(object.Name());
}

void MessageWindowManager::SetFaceNo(int direct, int faceNo) {
    if (const auto& portrait = m_Slots[direct].active.controller) portrait->SetFaceNo(faceNo);
}

void MessageWindowManager::SetColor(int direct, const Color& color) {
    if (const auto& portrait = m_Slots[direct].active.controller) portrait->SetColor(color);
}

Color MessageWindowManager::GetColor(int direct) const {
    const auto& portrait = m_Slots[direct].active.controller;
    return portrait ? portrait->GetColor() : Color();
}

void MessageWindowManager::DeleteObject(int direct) {
    m_Slots[direct].active.Remove();
    m_Slots[direct].label = BustupLabel::NONE;
}

void MessageWindowManager::DeleteObject() {
    for (int direct = 0; direct < static_cast<int>(m_Slots.size()); ++direct) {
        DeleteObject(direct);
        m_Slots[direct].leaving.Remove();
    }
}

bool MessageWindowManager::IsChange() const { return bustupIn[0]->isAnimation() || bustupIn[1]->isAnimation(); }
