#include "script/select_window_controller.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "core/game/global_define.h"
#include "engine/base/text/log.h"
#include "engine/stage/canvas/canvas.h"
#include "script/scp_controller.h"

void SelectMessageWindow_Controller::SetText(std::string jp, std::string en) {
    GlobalDefine::LabelSetText(messageText, std::move(jp), std::move(en));
}

void SelectMessageWindow_Controller::SetWindowSize(float window_size_w) {
    GetObject().SetSize({window_size_w, GetObject().Size().y});
}

void SelectMessageWindow_Controller::OnButtonTap() {
    PlaySound(Sound::confirm);
    SelectWindowController::I()->SetSelectPos(selectNo);
}

void SelectWindowController::OnAwake() { hideObject->SetActive(false); }

void SelectWindowController::StartAnimation(const std::vector<std::string>& message_list, int select) {
    ListDestroy();
    if (message_list.empty()) return Log::Error("Select Message List Error");
    m_SelectPos = select;
    hideObject->SetActive(true);
    float widest = 0;
    for (const auto& label : message_list) widest = std::max(widest, AddBox(label).GetTextSize().x);
    Arrange(widest + 32);
    state = eState::Idle;
}

SelectMessageWindow_Controller& SelectWindowController::AddBox(const std::string& label) {
    auto& box = *World::Current()
                     .Instantiate(selectMessageWindowObject, baseRect)
                     ->GetComponent<SelectMessageWindow_Controller>();
    box.selectNo = GetListMax();
    ScpController& script = *ScpController::I();
    script.SetMessageLabelToString(label);
    box.SetText(script.MessageText_jp, script.MessageText_en);
    box.SetTextColor(GlobalDefine::FCOLOR_DEFAULT());
    m_MessageWindowList.emplace_back(&box);
    return box;
}

// More boxes than fit at that width share the frame evenly; their texts wrap.
void SelectWindowController::Arrange(float boxWidth) {
    constexpr float around = 144, beside = 64, height = 96, gap = 26;
    const auto count = static_cast<float>(GetListMax());
    const float frame = std::min(around + boxWidth * count, CurrentScreen().Units().x - beside);
    baseRect->SetSize({frame, height});
    boxWidth = std::min(boxWidth, (frame - gap) / count - gap);
    for (const auto& box : m_MessageWindowList) {
        box->SetWindowSize(boxWidth);
        box->uiAnimation->StartAnimation(eUIAnimationPlayType::START);
    }
}

void SelectWindowController::SetSelectPos(int select) {
    m_SelectPos = select;
    EndAnimation();
}

void SelectWindowController::EndAnimation() {
    ListDestroy();
    hideObject->SetActive(false);
    state = eState::End;
}

void SelectWindowController::ListDestroy() {
    for (const auto& box : m_MessageWindowList) World::Current().Destroy(&box->GetObject());
    m_MessageWindowList.clear();
}
