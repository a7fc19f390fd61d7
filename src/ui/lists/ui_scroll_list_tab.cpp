/*
 * Sets up a tab's text, callback and width, and hides a tab that has no text. Both Initialize
 * overloads end in Show.
 */
#include "ui/lists/ui_scroll_list_tab.h"

#include <algorithm>

#include "engine/base/objects/object.h"
#include "tables/SystemStringLabel.h"

void UIScrollListTab::Initialize(SystemStringLabel label, GlobalDefine::CallbackSelectID callback, int callback_id) {
    // The text must be set before Show, which measures it.
    GlobalDefine::LabelSetText(tabNameText, label);
    Show(label != SystemStringLabel::NONE, std::move(callback), callback_id);
}

void UIScrollListTab::Initialize(const qLanguageText& languageText, GlobalDefine::CallbackSelectID callback,
                                 int callback_id) {
    GlobalDefine::LabelSetText(tabNameText, languageText);
    Show(!languageText.Text().empty(), std::move(callback), callback_id);
}

void UIScrollListTab::OnAwake() {
    tabButton->onTap.Add({this, &UIScrollListTab::OnSelect});
    // Show changes the size later, so the template's width has to be kept now.
    m_Width = GetObject().Size().x;
}

void UIScrollListTab::Show(bool flag, GlobalDefine::CallbackSelectID callback, int callback_id) {
    m_Callback = std::move(callback);
    m_CallbackID = callback_id;
    SetView(flag);
    SetInteractable(flag);
    constexpr float margins = 26;  // a long text gets a wider tab
    // With a template width of 100, a text of 60 needs 86 and the tab stays at 100; a text of 90
    // widens it to 116.
    GetObject().SetSize({std::max(m_Width, tabNameText->PreferredWidth() + margins), GetObject().Size().y});
}

void UIScrollListTab::SetInteractable(bool flag) {
    tabButton->SetInteractable(flag);
    if (disableImage) disableImage->SetEnabled(!flag);
}
