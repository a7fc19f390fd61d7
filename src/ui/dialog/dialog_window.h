#pragma once

#include "ui/dialog/dialog_parts.h"

// What the dialogs share: opening and closing with their clips, and one answer to each question, whether by a button,
// by a tap anywhere or by the back key. Reports count until the dialog begins to close.
class DialogWindow : public Component {
public:
    void EndDialog();    // closes with the clips
    void CloseDialog();  // at once, for screens that go on with the next question
    bool isActive() const { return m_isActive; }
    bool isAnimation() const { return m_isAnimation; }  // opens or closes

    void OnFilterTap();  // on the catcher that fills the screen behind the body

    void Update() override;  // the back key

    // For the button area: leaves a dialog that is still closing, and says whether touches stop at the body.
    void PrepareBody(bool takesTouches);

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("bodyPanelGroup", bodyPanelGroup);
        f("uiAnimations", uiAnimations);
        f("titleText", titleText);
        f("buttonArea", buttonArea);
        f("textMiddle", textMiddle);
        f("textTop", textTop);
    }
    static void Handlers(auto& h) { h("OnFilterTap", &DialogWindow::OnFilterTap); }

    Ref<DialogMessage_ButtonArea> buttonArea;
    Ref<DialogMessage_Text> textMiddle;  // a question by itself
    Ref<DialogMessage_Text> textTop;     // above other parts

protected:
    void SetUp();
    // With `event_system`, touches count while the dialog opens.
    void Open(UIButtonBase::CallbackDefault callback, bool event_system);
    void Open(int no_id, UIButtonBase::CallbackSelectID callback, bool event_system);
    void LeaveClosing();
    void Answer() { m_Callback(); }
    virtual void _DisableAllObject();

    Ref<Object> hideObject;
    Ref<AlphaGroup> bodyPanelGroup;
    std::vector<Ref<UIAnimation>> uiAnimations;
    Ref<Label> titleText;

private:
    void Show(bool event_system);
    void OnButton(int id) { m_CallbackID(id); }
    void DropAnswers();
    WaitUntil Still() const;
    Routine Opening();
    Routine Closing();

    UIButtonBase::CallbackDefault m_Callback;
    UIButtonBase::CallbackSelectID m_CallbackID;
    int m_CallbackID_No = 0;  // the back key's answer
    double m_FilterWakes = 0;
    bool m_FilterTap = false;
    bool m_isActive = false, m_isAnimation = false;
    RoutineHandle m_Closing;
};
