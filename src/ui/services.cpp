#include "core/ports.h"
#include "rules/ports.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/register.h"
#include "ui/bars/top_window_controller.h"
#include "ui/dialog/ui_func_window.h"

namespace {

template <class Manager>
Manager* Find() {
    return Manager::IsActive(false) ? Manager::I() : nullptr;
}

void ConnectBars(Ports& ports) {
    ports.headerBar.EndAnimation = [](bool init_callback) {
        if (auto* bar = Find<TopWindow_Controller>()) bar->EndAnimation(init_callback);
    };
    ports.headerBar.isAnimation = [] {
        auto* bar = Find<TopWindow_Controller>();
        return bar && bar->isAnimation();
    };
    ports.keyGuide.EndKeyButton = [] {
        if (auto* bar = Find<KeyAnnounceButtonManager>()) bar->EndKeyButton();
    };
    ports.keyGuide.SkipToEnd = [] {
        if (auto* bar = Find<KeyAnnounceButtonManager>()) bar->uiAnimation.SkipAnimation(eUIAnimationPlayType::END);
    };
}

// Both close the dialog before they pass the answer on, so that it may open the next one.
void Ask(SystemStringLabel text, Callback<int> answer) {
    auto* dialog = Find<DialogMessageManager>();
    if (!dialog) return;
    dialog->buttonArea->InitializeYesNo();
    dialog->textMiddle->SetParam(text);
    dialog->StartDialog(SystemStringLabel::LABEL_DIALOG_CHECK_TITLE, 0,
                        {dialog,
                         [dialog, answer](int id) {
                             dialog->EndDialog();
                             answer(id);
                         }},
                        false);
}

void Tell(std::string_view jp, std::string_view en, Callback<> tapped) {
    auto* dialog = Find<DialogMessageManager>();
    if (!dialog) return;
    dialog->buttonArea->Initialize(eDialogMessageButtonType::TAP);
    dialog->textMiddle->SetParam(std::string(jp), std::string(en));
    dialog->StartDialog(SystemStringLabel::LABEL_DIALOG_CHECK_TITLE,
                        {dialog,
                         [dialog, tapped] {
                             dialog->EndDialog();
                             tapped();
                         }},
                        false);
}

}  // namespace

void ConnectUiServices() {
    Ports& ports = ThePorts();
    ConnectBars(ports);
    ports.dialog.isActive = [] {
        auto* dialog = Find<DialogMessageManager>();
        return dialog && dialog->isActive();
    };
    ports.dialog.Ask = Ask;
    ports.dialog.Tell = Tell;
    ports.dialog.EndDialog = [] {
        if (auto* dialog = Find<DialogMessageManager>()) dialog->EndDialog();
    };
    ports.dialog.CloseDialog = [] {
        if (auto* dialog = Find<DialogMessageManager>()) dialog->CloseDialog();
    };
    Rules::ThePorts().showBanner = [](SystemStringLabel line) {
        if (auto* banner = Find<UIFrontTopMessageManager>()) banner->SetParam(line);
    };
}
