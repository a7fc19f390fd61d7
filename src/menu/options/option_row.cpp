/*
 * Fills one row that can be bound again and again: first the common part with caption, icon and
 * selection, then one of five controls. Each control method calls ShowGroup, which turns the other
 * four off, so a row can change its kind between binds. UpdateParam leaves the disabled flag for
 * the second step, where the button and the boxes read it.
 */
#include "menu/options/option_row.h"

#include "core/game/global_param.h"

namespace {

constexpr float rowHeight = 80;
constexpr std::string_view manualIcon = "icon_0012";

}  // namespace

void UIScrollOptionListChild::UpdateParam(bool disable, SystemStringLabel main_text, SystemStringLabel sub_text, int id,
                                          int select_id, GlobalDefine::CallbackSelectIDBool callback) {
    m_IsDisabled = disable;
    Bind(id, select_id, !disable, std::move(callback));
    GlobalDefine::LabelSetText(nameText, main_text);
    GlobalDefine::LabelSetText(m_Controls.subNameText, sub_text);
    iconImage->sprite = GlobalParam::I()->GetSystemAtlas01(GlobalDefine::OPTION_ICON);
    // An option row leaves touches to its controls. A manual row has none, so there the window
    // takes them.
    windowImage->takesTouches = false;
}

// Uses nothing from m_Controls, since those references are optional and a manual row lacks them.
void UIScrollOptionListChild::UpdateParamManual(const qLanguageText& languageText, int id, int select_id,
                                                GlobalDefine::CallbackSelectIDBool callback) {
    Bind(id, select_id, true, std::move(callback));
    GlobalDefine::LabelSetText(nameText, languageText);
    iconImage->sprite = GlobalParam::I()->GetSystemAtlas01(manualIcon);
    windowImage->takesTouches = true;
}

void UIScrollOptionListChild::UpdateParamButton(SystemStringLabel text, UIButtonBase::CallbackDefault button_callback) {
    ShowGroup(ButtonGroup);
    m_Controls.uiButton->SetActive(true);
    m_Controls.uiButton->SetText(text, GlobalDefine::FCOLOR_DEFAULT());
    // Set at each bind, because a row that was disabled before may now stand for an enabled
    // option.
    m_Controls.uiButton->SetInterractable(!m_IsDisabled);
    m_Controls.uiButton->SetCallback(std::move(button_callback));
}

void UIScrollOptionListChild::UpdateParamSlider(int number, int min, int max,
                                                GlobalDefine::CallbackSelectIDBool slider_callback) {
    ShowGroup(SliderGroup);
    m_Controls.sliderParamText->SetNumber(number);
    // The row updates its own number first and then passes the value and the sound flag on. The
    // callback is captured by copy, as the parameter is gone by the time the slider moves.
    m_Controls.uiSlider->Initialize(min, max, number, {this, [this, slider_callback](int value, bool play_se) {
                                                           m_Controls.sliderParamText->SetNumber(value);
                                                           slider_callback(value, play_se);
                                                       }});
}

void UIScrollOptionListChild::UpdateParamCheckBox(SystemStringLabel text1, SystemStringLabel text2, int check_no,
                                                  Chosen check_callback) {
    ShowGroup(CheckBoxGroup);
    // The temporary array lasts until BindChoices returns, and the span is not used after that.
    BindChoices(m_Controls.checkBox, std::array{text1, text2}, check_no, check_callback);
}

void UIScrollOptionListChild::UpdateParamColor(Captions text, int check_no, Chosen check_callback) {
    ShowGroup(ColorGroup);
    BindChoices(m_Controls.colorData, text, check_no, check_callback);
}

void UIScrollOptionListChild::UpdateParamMiniMap(Captions text, int check_no, int color_no, Chosen check_callback) {
    ShowGroup(MiniMapGroup);
    BindChoices(m_Controls.miniMap, text, check_no, check_callback);
    // The colour is only displayed here; the callback belongs to the boxes, which choose the
    // design.
    m_Controls.miniMapSpriteChanger->ChangeSprite(color_no);
}

void UIScrollOptionListChild::ShowGroup(Group group) {
    for (int i = 0; i < GroupCount; ++i) m_Controls.groups[i]->SetActive(i == group);
    // Set for each kind, because a reused row may still have the other height: 160 for the map
    // type, 80 for the rest.
    GetObject().place.size = {0, group == MiniMapGroup ? 2 * rowHeight : rowHeight};
}

void UIScrollOptionListChild::BindChoices(const Choices& choices, Captions text, int check_no,
                                          const Chosen& callback) const {
    // Stops at the shorter list: with three boxes and two captions, the third box is left as it
    // was. A disabled row still shows its ticked box, but its boxes get the id -1 in place of
    // their index.
    for (int i = 0; i < std::min(std::ssize(choices), std::ssize(text)); ++i)
        choices[i]->UpdateParam(text[i], i == check_no, callback, m_IsDisabled ? -1 : i);
}
