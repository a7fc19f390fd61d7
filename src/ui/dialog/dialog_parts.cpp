#include "ui/dialog/dialog_parts.h"

#include <fmt/format.h>

#include "engine/base/text/log.h"
#include "rules/m_book.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_window.h"

void DialogMessage_ButtonArea::Initialize(eDialogMessageButtonType type) {
    auto* dialog = GetObject().GetComponentInParent<DialogWindow>();
    if (dialog) dialog->PrepareBody(type != eDialogMessageButtonType::TAP);
    SetActive(true);
    m_ActiveButtonSet = nullptr;
    for (int i = 0; i < 3; ++i) {
        const bool shown = i == static_cast<int>(type);
        m_Sets[i].top->SetActive(shown);
        if (shown) m_ActiveButtonSet = &m_Sets[i];
    }
    tapWait->GetObject().SetActive(!m_ActiveButtonSet);
    if (m_ActiveButtonSet)
        SetCallback({});
    else
        tapWait->StartAnimation(eUIAnimationPlayType::START, true, true);
}

void DialogMessage_ButtonArea::InitializeYesNo() {
    Initialize(eDialogMessageButtonType::BUTTON2);
    SetButtonText(0, SystemStringLabel::BUTTON_NO);
    SetSpriteNo(0, eDialogMessageButtonColor::RED);
    SetButtonText(1, SystemStringLabel::BUTTON_YES);
    SetSpriteNo(1, eDialogMessageButtonColor::BLUE);
}

UIButton* DialogMessage_ButtonArea::Find(int id) const {
    if (!m_ActiveButtonSet) return nullptr;
    const auto& buttons = m_ActiveButtonSet->button;
    if (id >= 0 && id < static_cast<int>(buttons.size())) return buttons[id];
    Log::Error("[DialogMessage_ButtonArea] button {} of {}", id, buttons.size());
    return nullptr;
}

void DialogMessage_ButtonArea::SetButtonText(int id, SystemStringLabel label) {
    if (auto* button = Find(id)) button->SetText(label);
}

void DialogMessage_ButtonArea::SetButtonDebugText(int id, const std::string& text) {
    SetButtonDebugText(id, text, text);
}

void DialogMessage_ButtonArea::SetButtonDebugText(int id, const std::string& jp, const std::string& en) {
    if (auto* button = Find(id)) button->SetText(jp, en);
}

void DialogMessage_ButtonArea::SetSpriteNo(int id, eDialogMessageButtonColor no) {
    if (auto* button = Find(id)) button->SetSpriteNo(static_cast<int>(no));
}

void DialogMessage_ButtonArea::SetCallback(UIButtonBase::CallbackSelectID callback) {
    if (!m_ActiveButtonSet) return;
    const auto& buttons = m_ActiveButtonSet->button;
    for (int id = 0; id < static_cast<int>(buttons.size()); ++id) buttons[id]->SetCallback(callback, id);
}

void DialogMessage_Text::SetParam(SystemStringLabel label) {
    SetActive(true);
    GlobalDefine::LabelSetText(messageText, label);
}

void DialogMessage_Text::SetParam(std::string jp, std::string en) {
    SetActive(true);
    GlobalDefine::LabelSetText(messageText, std::move(jp), std::move(en));
}

void DialogMessage_ObjectAreaTop::SetParam(SystemStringLabel category, SkillLabel label) {
    SetActive(true);
    uiItemNameSet.SetParam(category, label);
}

void DialogMessage_ObjectAreaTop::SetParamRecipe(SystemStringLabel category, EquipLabel label) {
    SetActive(true);
    uiItemNameSet.SetParam(category, label, false, -1, MBook::GetNewRecipe(label), false);
}

void DialogMessage_Money::Show(SystemStringLabel category, bool clear) {
    SetActive(true);
    GlobalDefine::LabelSetText(categoryText, category);
    GlobalDefine::LabelSetText(clearText, SystemStringLabel::TEXT_DIALOG_CHECK_CLEAR);
    clearText->SetEnabled(clear);
}

void DialogMessage_Money::SetParamReport(SystemStringLabel category, bool clear, const qLanguageText& event_name) {
    Show(category, clear);
    GlobalDefine::LabelSetText(numText1, event_name);
    numText1->SetEnabled(true);
}

void DialogMessage_Money::SetParamReportNum(SystemStringLabel category, bool clear, int num1, bool parcent) {
    Show(category, clear);
    goldImage->SetEnabled(!clear && !parcent);
    if (percentText) percentText->SetEnabled(false);
    numText1->SetNumber(num1);
    numText1->SetEnabled(num1 >= 0 && !clear);
}

void DialogMessage_Money::SetParamReportNum(SystemStringLabel category, bool clear, int num1, int num2) {
    Show(category, clear);
    numText1->SetNumber(num1);
    if (numText2) numText2->SetNumber(num2);
    for (Label* text : {numText1.Get(), numText2.Get(), percentText.Get()})
        if (text) text->SetEnabled(!clear);
}

void DialogMessage_Proficiency::SetParam(SystemStringLabel label, float param, const Color& color) {
    SetActive(true);
    GlobalDefine::LabelSetText(categoryText, label);
    paramText->SetText(fmt::format("{:.1f}", param));
    paramText->color = color;
}

void DialogMessage_Slider::SetParam(int min, int max, int now, GlobalDefine::CallbackSelectIDBool callback) {
    SetActive(true);
    numText->SetNumber(now);
    uiSlider->Initialize(min, max, now, {this, [this, callback](int value, bool play_se) {
                                             numText->SetNumber(value);
                                             callback(value, play_se);
                                         }});
}
