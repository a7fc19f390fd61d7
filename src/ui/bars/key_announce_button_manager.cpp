#include "ui/bars/key_announce_button_manager.h"

#include <fmt/format.h>
#include <utility>

#include "data/excel.h"
#include "engine/base/text/log.h"
#include "tables/KeyText.h"

using enum eUIAnimationPlayType;

namespace {

constexpr float gap = 8;  // between icons and caption

std::pair<int, int> IconsOf(KeyIconLabel icon) {
    switch (icon) {
        case KeyIconLabel::LR:
            return {5, 6};
        case KeyIconLabel::ZLZR:
            return {7, 8};
        case KeyIconLabel::AB:
            return {1, 2};
        case KeyIconLabel::ANALOGK3:
            return {36, 22};
        default:
            return {static_cast<int>(icon), 0};
    }
}

SpritePtr Icon(int number) { return number > 0 ? FindSprite(fmt::format("KeyIcon{:02}", number)) : nullptr; }

}  // namespace

void KeyAnnounceButton::SetInfo(SpritePtr first, SpritePtr second, const qLanguageText& caption, const Color& color) {
    image1Object->sprite = std::move(first);
    image2Object->sprite = std::move(second);
    for (const auto& image : {image1Object, image2Object}) {
        image->SetNativeSize();
        image->SetEnabled(image->sprite != nullptr);
    }
    GlobalDefine::LabelSetText(textObject, caption);
    SetColor(color);
}

void KeyAnnounceButton::SetColor(const Color& color) {
    image1Object->color = image2Object->color = textObject->color = color;
}

void KeyAnnounceButton::Hide(bool flag) {
    for (Component* part : std::initializer_list<Component*>{image1Object, image2Object, textObject})
        part->SetEnabled(!flag);
}

void KeyAnnounceButton::SetAnchorLeft(bool flag) {
    Place& place = GetObject().place;
    place.anchorMin.x = place.anchorMax.x = flag ? 0 : 1;
}

float KeyAnnounceButton::GetImageWidth() const {
    float width = 0;
    for (const auto& image : {image1Object, image2Object})
        if (image->IsEnabled()) width += image->PreferredSize().x;
    return width;
}

float KeyAnnounceButton::GetTextWidth() const { return textObject->IsEnabled() ? textObject->PreferredWidth() : 0; }

float KeyAnnounceButton::GetDrawSize() const {
    const float text = GetTextWidth();
    return GetImageWidth() + (text > 0 ? text + gap : 0);
}

void KeyAnnounceButton::SetPositionX(float pos_x) {
    GetObject().place.position.x = pos_x;
    image1Object->GetObject().place.position.x = 0;
    image2Object->GetObject().place.position.x = image1Object->IsEnabled() ? image1Object->PreferredSize().x : 0;
    Object& text = textObject->GetObject();
    text.place.position.x = GetImageWidth() + gap;
    text.SetSize({GetTextWidth(), text.Size().y});
}

void KeyAnnounceButtonManager::OnAwake() {
    m_KeyTextLabels.assign(keyButtonSlots.size(), KeyTextLabel::NONE);
    textMessage->SetText("");
    uiAnimation.StartAnimation(START, false);
    AllHide();
}

void KeyAnnounceButtonManager::SetTextMessage(SystemStringLabel message_label) {
    GlobalDefine::LabelSetText(textMessage, message_label);
}

void KeyAnnounceButtonManager::SetTextMessage(std::string jp, std::string en) {
    GlobalDefine::LabelSetText(textMessage, std::move(jp), std::move(en));
}

void KeyAnnounceButtonManager::ShowMessage(SystemStringLabel message_label) {
    InitInfo(true, false);
    SetTextMessage(message_label);
    StartInfo();
}

void KeyAnnounceButtonManager::InitInfo(bool bg_image, bool anchor_left) {
    imageObject->SetEnabled(bg_image);
    m_AnchorLeft = anchor_left;
    textMessage->SetText("");
    m_SelectPos = 0;
}

void KeyAnnounceButtonManager::AddInfo(KeyIconLabel icon, KeyTextLabel message) {
    if (m_SelectPos < static_cast<int>(m_KeyTextLabels.size())) m_KeyTextLabels[m_SelectPos] = message;
    AddInfo(icon, Excel::I()->GetData(message).KeyName);
}

void KeyAnnounceButtonManager::AddInfo(KeyIconLabel icon, const qLanguageText& languageText) {
    if (m_SelectPos >= static_cast<int>(keyButtonSlots.size()))
        return Log::Error("[KeyAnnounceButtonManager] more than {} keys", keyButtonSlots.size());
    KeyAnnounceButton& slot = *keyButtonSlots[m_SelectPos++];
    const auto [first, second] = IconsOf(icon);
    slot.Hide(false);
    slot.SetAnchorLeft(m_AnchorLeft);
    slot.SetInfo(Icon(first), Icon(second), languageText, {});
    Arrange();
}

void KeyAnnounceButtonManager::Arrange() {
    constexpr float between = 20;
    m_Language = CurrentLanguage();
    float at = m_AnchorLeft ? 8 : -8;
    for (int i = 0; i < m_SelectPos; ++i) {
        const float size = keyButtonSlots[i]->GetDrawSize();
        if (!m_AnchorLeft) at -= size;
        keyButtonSlots[i]->SetPositionX(at);
        at += m_AnchorLeft ? size + between : -between;
    }
}

// The captions' widths depend on the language.
void KeyAnnounceButtonManager::Update() {
    if (m_Language != CurrentLanguage()) Arrange();
}

void KeyAnnounceButtonManager::StartInfo() {
    for (std::size_t i = m_SelectPos; i < keyButtonSlots.size(); ++i) {
        keyButtonSlots[i]->Hide(true);
        m_KeyTextLabels[i] = KeyTextLabel::NONE;
    }
    const bool isHidden = uiAnimation.GetAnimationPlayType() == END || uiAnimation.GetAnimationPlayType() == NONE;
    if (isHidden && (m_SelectPos > 0 || !textMessage->Text().empty())) uiAnimation.StartAnimation(START);
}

void KeyAnnounceButtonManager::SetColor(int id, const Color& color) {
    if (id >= 0 && id < static_cast<int>(keyButtonSlots.size())) keyButtonSlots[id]->SetColor(color);
}

void KeyAnnounceButtonManager::SetColor(KeyTextLabel label, const Color& color) {
    for (std::size_t i = 0; i < keyButtonSlots.size(); ++i)
        if (m_KeyTextLabels[i] == label) keyButtonSlots[i]->SetColor(color);
}

void KeyAnnounceButtonManager::EndKeyButton() {
    if (uiAnimation.GetAnimationPlayType() == START) uiAnimation.StartAnimation(END);
}

void KeyAnnounceButtonManager::AllHide() {
    for (const auto& slot : keyButtonSlots) slot->Hide(true);
}
