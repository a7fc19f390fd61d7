#include "ui/dialog/dialog_message_manager.h"

#include "tables/SystemStringLabel.h"

void DialogMessageManager::StartDialog(SystemStringLabel label, UIButtonBase::CallbackDefault callback,
                                       bool event_system) {
    Open(std::move(callback), event_system);
    GlobalDefine::LabelSetText(titleText, label);
    Show(*mainPanelGroup, true);
}

void DialogMessageManager::StartDialog(SystemStringLabel label, int no_id, UIButtonBase::CallbackSelectID callback,
                                       bool event_system) {
    Open(no_id, std::move(callback), event_system);
    GlobalDefine::LabelSetText(titleText, label);
    Show(*mainPanelGroup, true);
}

void DialogMessageManager::StartDialogList(SystemStringLabel label, int list_max,
                                           GlobalDefine::CallbackScrollListChildCallback list_update_callback,
                                           UIButtonBase::CallbackDefault ok_callback, bool event_system) {
    Open(std::move(ok_callback), event_system);
    Show(*listPanelGroup, true);
    dialogList.scrollList->Initialize(list_max, dialogList, label, std::move(list_update_callback),
                                      {this, &DialogMessageManager::Answer});
    dialogList.scrollList->InitializeButtonName(SystemStringLabel::BUTTON_OK);
}

void DialogMessageManager::Show(AlphaGroup& group, bool flag) {
    group.alpha = flag ? 1 : 0;
    group.takesTouches = flag;
}

void DialogMessageManager::_DisableAllObject() {
    bottomLineImage->SetEnabled(true);
    for (DialogMessagePart* part : std::initializer_list<DialogMessagePart*>{
             objectAreaTop, objectAreaMiddle, objectAreaBottom1, objectAreaBottom2, objectAreaCenter1,
             objectAreaCenter2, proficiency, textLimitBreak, money1, money2, money3, money4, slider})
        part->SetActive(false);
    Show(*mainPanelGroup, false);
    Show(*listPanelGroup, false);
    DialogWindow::_DisableAllObject();
}

void StartDialogMessageManager::StartDialog(const std::string& label, UIButtonBase::CallbackDefault callback,
                                            bool event_system) {
    Open(std::move(callback), event_system);
    titleText->SetText(label);
}

void StartDialogMessageManager::StartDialog(const std::string& label, int no_id,
                                            UIButtonBase::CallbackSelectID callback, bool event_system) {
    Open(no_id, std::move(callback), event_system);
    titleText->SetText(label);
}
