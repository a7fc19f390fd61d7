#pragma once

#include "core/common/singleton_component.h"
#include "ui/dialog/dialog_window.h"
#include "ui/lists/ui_scroll_list_dialog.h"

// The game's one modal dialog: questions, notices, reports of gains. A screen chooses the layout of the button area,
// fills the parts it needs, opens the dialog in one of three forms and closes it from the callback. The dialog plays no
// sounds.
class DialogMessageManager final : public SingletonComponent<DialogMessageManager, DialogWindow> {
public:
    // A tap anywhere confirms; needs the layout TAP.
    void StartDialog(SystemStringLabel label, UIButtonBase::CallbackDefault callback, bool event_system);
    // The buttons answer with their index, the back key with no_id.
    void StartDialog(SystemStringLabel label, int no_id, UIButtonBase::CallbackSelectID callback, bool event_system);
    // A list with an OK button.
    void StartDialogList(SystemStringLabel label, int list_max,
                         GlobalDefine::CallbackScrollListChildCallback list_update_callback,
                         UIButtonBase::CallbackDefault ok_callback, bool event_system);

    void OnAwake() override { SetUp(); }

    void Fields(auto& f) {
        DialogWindow::Fields(f);
        f("mainPanelGroup", mainPanelGroup);
        f("listPanelGroup", listPanelGroup);
        f("bottomLineImage", bottomLineImage);
        f("objectAreaTop", objectAreaTop);
        f("objectAreaMiddle", objectAreaMiddle);
        f("objectAreaBottom1", objectAreaBottom1);
        f("objectAreaBottom2", objectAreaBottom2);
        f("objectAreaCenter1", objectAreaCenter1);
        f("objectAreaCenter2", objectAreaCenter2);
        f("proficiency", proficiency);
        f("textLimitBreak", textLimitBreak);
        f("money1", money1);
        f("money2", money2);
        f("money3", money3);
        f("money4", money4);
        f("slider", slider);
        f("dialogList", dialogList);
    }

    Ref<Image> bottomLineImage;  // on unless a screen fills the lower lines
    // Under the text; in the lower section; in the middle.
    Ref<DialogMessage_ObjectAreaTop> objectAreaTop, objectAreaMiddle, objectAreaBottom1, objectAreaBottom2,
        objectAreaCenter1, objectAreaCenter2;
    Ref<DialogMessage_Proficiency> proficiency;
    Ref<DialogMessage_Text> textLimitBreak;
    Ref<DialogMessage_Money> money1, money2, money3, money4;
    Ref<DialogMessage_Slider> slider;
    UIScrollParamDialog dialogList;

private:
    void _DisableAllObject() override;
    static void Show(AlphaGroup& group, bool flag);

    Ref<AlphaGroup> mainPanelGroup, listPanelGroup;
};

// The dialog of the first scene, which works before the tables and the common scene are loaded.
class StartDialogMessageManager final : public SingletonComponent<StartDialogMessageManager, DialogWindow> {
public:
    void StartDialog(const std::string& label, UIButtonBase::CallbackDefault callback, bool event_system);
    void StartDialog(const std::string& label, int no_id, UIButtonBase::CallbackSelectID callback, bool event_system);

    void OnAwake() override { SetUp(); }
};
