/*
 * Opens the list of a dialog and sets or hides the numbers in an order list's header.
 */
#include "ui/lists/ui_scroll_list_dialog.h"

void UIScrollListDialog::Initialize(int list_max, const UIScrollParamDialog& scroll_param,
                                    SystemStringLabel window_name, Binder list_callback,
                                    UIButtonBase::CallbackDefault callback) {
    okButton->SetCallback(std::move(callback));
    // Switched off at each opening, so InitializeButtonName has to come after Initialize; a name
    // given earlier would leave the button off.
    okButton->SetActive(false);
    Begin(list_max, scroll_param.listChildTemplate, window_name, std::move(list_callback));
    uiListAnimation->StartAnimation(eUIAnimationPlayType::START);
}

void UIScrollListDialog::InitializeButtonName(SystemStringLabel label) {
    okButton->SetActive(true);
    okButton->SetText(label);
}

void UIScrollOrderList::SetOrderNume(int no, int param) {
    Label* text = FindLabel(orderNumText, no);
    // A number without a label in the header is ignored.
    if (!text) return;
    text->SetNumber(param);
    text->SetEnabled(true);
}

void UIScrollOrderList::HideOrderNume(int no) {
    if (Label* text = FindLabel(orderNumText, no)) text->SetEnabled(false);
}
