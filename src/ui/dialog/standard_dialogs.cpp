#include "ui/dialog/standard_dialogs.h"

#include "data/excel.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"

void AskYesNo(SystemStringLabel text, Callback<int> answer) {
    const qLanguageText& question = Excel::I()->GetData(text).text;
    AskYesNoText(question.ja, question.en, std::move(answer));
}

void AskYesNoText(std::string_view jp, std::string_view en, Callback<int> answer) {
    auto* dialog = DialogMessageManager::Find();
    if (!dialog) return;
    dialog->buttonArea->InitializeYesNo();
    dialog->textMiddle->SetParam(std::string(jp), std::string(en));
    StartYesNoDialog(std::move(answer));
}

void StartYesNoDialog(Callback<int> answer) {
    auto* dialog = DialogMessageManager::I();
    dialog->StartDialog(SystemStringLabel::LABEL_DIALOG_CHECK_TITLE, 0,
                        {dialog,
                         [dialog, answer](int id) {
                             dialog->EndDialog();
                             answer(id);
                         }},
                        false);
}

void ShowNotice(SystemStringLabel text, Callback<> tapped) {
    const qLanguageText& notice = Excel::I()->GetData(text).text;
    ShowNotice(notice.ja, notice.en, std::move(tapped));
}

void ShowNotice(std::string_view jp, std::string_view en, Callback<> tapped) {
    auto* dialog = DialogMessageManager::Find();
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
