/*
 * Runs the dialog that asks for a sort key. StartDialog shows it and resets the buttons, after
 * which the screen names the keys it needs with SetText and marks one with SetCheckEnabled.
 * EndDialog plays the closing animation, and OnEnd then hides the dialog and clears m_isActive.
 */
#include "ui/lists/ui_sort_dialog.h"

#include "core/audio/play_sound.h"
#include "engine/base/text/log.h"
#include "engine/stage/input/input.h"
#include "tables/SystemStringLabel.h"

using enum eUIAnimationPlayType;

void UISortButton::Initialize(UIButtonBase::CallbackSelectID callback, int id) {
    button->SetCallback(std::move(callback), id);
    // Hidden again at each opening, so the keys have to be named after StartDialog, not before.
    GetObject().SetActive(false);
}

void UISortButton::SetText(SystemStringLabel label) {
    GetObject().SetActive(true);
    button->SetText(label);
}

void UISortButton::SetText(SystemStringLabel label, const Color& color) {
    GetObject().SetActive(true);
    button->SetText(label, color);
}

void UISortButton::SetDebugText(const std::string& text) {
    GetObject().SetActive(true);
    button->SetDebugText(text);
}

void UISortDialog::OnAwake() { hideObject->SetActive(false); }

void UISortDialog::Update() {
    // The first animation stands for all of them, so the list needs at least one entry.
    const bool isClosing = uiAnimations.front()->GetAnimationPlayType() == END;
    // A press during the closing animation is ignored; otherwise it would play the sound and start
    // the closing again.
    if (!m_isActive || isClosing || !Input::Current().BackPressed() || !Input::Current().IsGateOpen()) return;
    PlaySound(Sound::cancel);
    EndDialog();
}

void UISortDialog::StartDialog(UIButtonBase::CallbackSelectID sort_button_callback,
                               UIButtonBase::CallbackDefault callback) {
    hideObject->SetActive(true);
    GlobalDefine::LabelSetText(titleText, SystemStringLabel::LABEL_SORT_TITLE);
    for (const auto& animation : uiAnimations) animation->StartAnimation(START);
    m_isActive = true;
    for (int id = 0; id < static_cast<int>(sortButton.size()); ++id)
        sortButton[id]->Initialize(sort_button_callback, id);
    okButton->SetText(SystemStringLabel::BUTTON_OK);
    okButton->SetCallback(std::move(callback));
}

UISortButton* UISortDialog::ButtonAt(int id) const {
    // With four buttons, 0 to 3 are valid; 4 or -1 is logged and gives null, and the setters then
    // do nothing.
    if (id >= 0 && id < static_cast<int>(sortButton.size())) return sortButton[id];
    Log::Error("[UISortDialog] button {} of {}", id, sortButton.size());
    return nullptr;
}

void UISortDialog::SetText(int id, SystemStringLabel label) {
    if (auto* button = ButtonAt(id)) button->SetText(label);
}

void UISortDialog::SetText(int id, SystemStringLabel label, const Color& color) {
    if (auto* button = ButtonAt(id)) button->SetText(label, color);
}

void UISortDialog::SetDebugText(int id, const std::string& text) {
    if (auto* button = ButtonAt(id)) button->SetDebugText(text);
}

void UISortDialog::SetCheckEnabled(int id) {
    // Marks one key and clears the others. An id outside the range, such as -1, clears them all.
    for (int i = 0; i < static_cast<int>(sortButton.size()); ++i) sortButton[i]->SetCheckEnabled(i == id);
}

void UISortDialog::EndDialog() {
    for (const auto& animation : uiAnimations) animation->StartAnimation(END, true, true, {this, &UISortDialog::OnEnd});
}

void UISortDialog::OnEnd() {
    hideObject->SetActive(false);
    // Stays true during the closing animation, so isActive still reports the dialog until here.
    m_isActive = false;
}
