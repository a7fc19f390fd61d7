#include "ui/lists/ui_scroll_list_tab.h"

#include "tables/SystemStringLabel.h"

void UIScrollListTab::Initialize(SystemStringLabel label, GlobalDefine::CallbackSelectID callback, int callback_id) {
    GlobalDefine::LabelSetText(tabNameText, label);
    Show(label != SystemStringLabel::NONE, std::move(callback), callback_id);
}

void UIScrollListTab::Initialize(const qLanguageText& languageText, GlobalDefine::CallbackSelectID callback,
                                 int callback_id) {
    GlobalDefine::LabelSetText(tabNameText, languageText);
    Show(!languageText.Text().empty(), std::move(callback), callback_id);
}

void UIScrollListTab::Show(bool flag, GlobalDefine::CallbackSelectID callback, int callback_id) {
    m_Callback = std::move(callback);
    m_CallbackID = callback_id;
    SetView(flag);
    SetInteractable(flag);
}

void UIScrollListTab::SetInteractable(bool flag) {
    tabButton->SetInteractable(flag);
    if (disableImage) disableImage->SetEnabled(!flag);
}
