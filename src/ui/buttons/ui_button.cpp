#include "ui/buttons/ui_button.h"

void UIButtonBase::OnAwake() {
    if (auto* button = GetComponent<Button>()) button->onTap.Add({this, &UIButtonBase::OnSelect});
    if (uiAnimation) uiAnimation->SetParentImage(GetComponent<Graphic>());
    if (!m_Initialized && hideObject) SetActive(true);
}

void UIButtonBase::SetActive(bool flag) {
    m_Initialized = true;
    if (!hideObject) return;
    hideObject->alpha = flag ? 1 : 0;
    hideObject->takesTouches = flag;
}

void UIButtonBase::SetObjectActive(bool flag) {
    if (hideObject) hideObject->GetObject().SetActive(flag);
}

void UIButtonBase::SetCallback(CallbackDefault callback) {
    m_Callback = std::move(callback);
    m_CallbackSelectID = {};
}

void UIButtonBase::SetCallback(CallbackSelectID callback, int id) {
    m_Callback = {};
    m_CallbackSelectID = std::move(callback);
    m_CallbackID = id;
}

void UIButtonBase::OnSelect() {
    if (m_Callback) return m_Callback();
    m_CallbackSelectID(m_CallbackID);
}

void UIButtonBase::StartAnimation(eUIAnimationPlayType play_type, bool play, bool restart,
                                  UIAnimation::OnAnimationEnd callback) {
    SetActive(true);
    if (uiAnimation) uiAnimation->StartAnimation(play_type, play, restart, std::move(callback));
}

void UIButtonBase::SkipAnimation(eUIAnimationPlayType play_type) {
    SetActive(true);
    if (uiAnimation) uiAnimation->SkipAnimation(play_type);
}

eUIAnimationPlayType UIButtonBase::GetAnimationPlayType() const {
    return uiAnimation ? uiAnimation->GetAnimationPlayType() : eUIAnimationPlayType::NONE;
}

void UIButtonBase::SetInterractable(bool flag) {
    if (auto* button = GetComponent<Button>()) button->SetInteractable(flag);
}

void UIButtonBase::SetSelectEffect(bool flag) {
    if (uiEffect) uiEffect->color.a = flag ? 1 : 0;
}

void UIButtonBase::SetSpriteNo(int no) {
    for (const auto& changer : spriteChangers)
        if (changer) changer->ChangeSprite(no, false);
}

void UIButtonBase::SetText(SystemStringLabel label) { GlobalDefine::LabelSetText(buttonText, label); }
void UIButtonBase::SetText(const qLanguageText& languageText) { GlobalDefine::LabelSetText(buttonText, languageText); }
void UIButtonBase::SetText(std::string jp, std::string en) {
    GlobalDefine::LabelSetText(buttonText, std::move(jp), std::move(en));
}
void UIButtonBase::SetText(std::string jp, std::string en, const Color& color) {
    SetText(std::move(jp), std::move(en));
    SetTextColor(color);
}

void UIButtonBase::SetText(int num) {
    if (buttonText) buttonText->SetNumber(num);
}

void UIButtonBase::SetTextColor(const Color& color) {
    if (buttonText) buttonText->color = color;
}

void UIButtonBase::SetButtonNum(int num) {
    if (!badgeCanvas) return;
    badgeCanvas->alpha = 1;
    if (badgeText) badgeText->SetNumber(num);
}

void UIButtonBase::SetBadgeNum(int num) {
    if (num >= 1) return SetButtonNum(num);
    if (badgeCanvas) badgeCanvas->alpha = 0;
}

void UIButtonBase::SetBadgeNum(SystemStringLabel text) {
    if (!badgeCanvas) return;
    badgeCanvas->alpha = 1;
    GlobalDefine::LabelSetText(badgeText, text);
}

void UIButtonBase::SetBadgeColor(const Color& color) {
    if (badgeCanvas && badgeText) badgeText->color = color;
}

void UIButton::SetInterractable(bool flag, const Color& default_color) {
    SetInterractable(flag);
    SetTextColor(flag ? default_color : GlobalDefine::FCOLOR_GRAY());
}

void UIFilterButton::SetCheckImage(bool flag) {
    if (checkImage) checkImage->SetEnabled(flag);
}

void UISystemButton::Show(Object* group, Label* text, SystemStringLabel label) {
    if (group) group->SetActive(true);
    GlobalDefine::LabelSetText(text, label);
}

void UISystemButton::SetInterractable(bool flag, const Color& default_color) {
    UIButtonBase::SetInterractable(flag);
    for (const auto& text : {facebookText, tweetText, normalText})
        if (text) text->color = flag ? default_color : GlobalDefine::FCOLOR_GRAY();
}
