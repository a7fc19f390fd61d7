/*
 * Fills one recycled row of a debug list. Each variant of UpdateParam sets the texts and callbacks
 * of its own button group, then ends in Show, which makes that group the only active one and sets
 * what all shapes share: name, tap callback, index and highlight. The buttons report to their own
 * callbacks, while a tap on the row goes through OnSelect.
 */
#include "debug/screen/ui_scroll_debug_list_child.h"

void UIScrollDebugListChild::UpdateParam(const std::string& name, int id, int select_id, CallbackTap callback) {
    // A null group equals none of the three, so a plain row shows no buttons.
    Show(nullptr, name, id, select_id, std::move(callback));
}

void UIScrollDebugListChild::UpdateParamButton(const std::string& name, int id, int select_id, CallbackTap callback,
                                               const std::string& buttonText,
                                               UIButtonBase::CallbackDefault button_callback) {
    buttonObject->SetDebugText(buttonText);
    buttonObject->SetCallback(std::move(button_callback));
    Show(buttonGroup, name, id, select_id, std::move(callback));
}

void UIScrollDebugListChild::UpdateParamSelect(const std::string& name, int id, int select_id, CallbackTap callback,
                                               std::span<const std::string, 2> selectText, int selectNo,
                                               UIButtonBase::CallbackSelectID button_callback) {
    for (int i = 0; i < 2; ++i) {
        selectButtonText[i]->SetText(selectText[i]);
        selectButtonImage[i]->SetEnabled(selectNo == i);
        // The row object may have served another row before. Without the clearing, a tap would run
        // the old handler as well as the new one.
        selectButtonObject[i]->onTap.Clear();
        selectButtonObject[i]->onTap.Add({this, [button_callback, i] { button_callback(i); }});
    }
    Show(selectGroup, name, id, select_id, std::move(callback));
}

void UIScrollDebugListChild::UpdateParamButton4(const std::string& name, int id, int select_id, CallbackTap callback,
                                                const std::string& numText, std::span<const std::string, 4> buttonText,
                                                UIButtonBase::CallbackSelectID button_callback) {
    button4Text->SetText(numText);
    for (int i = 0; i < 4; ++i) {
        button4Object[i]->SetDebugText(buttonText[i]);
        // The index goes with the callback, so one callback serves the four buttons and learns
        // which was pressed.
        button4Object[i]->SetCallback(button_callback, i);
    }
    Show(button4Group, name, id, select_id, std::move(callback));
}

void UIScrollDebugListChild::Show(const Object* group, const std::string& name, int id, int select_id,
                                  CallbackTap callback) {
    for (const auto& each : {buttonGroup, selectGroup, button4Group}) each->SetActive(each.Get() == group);
    nameText->SetText(name);
    m_Callback = std::move(callback);
    // OnSelect reports this index, so it has to change together with the callback whenever the row
    // is reused.
    m_SelectID = id;
    listWindow.SetParam(id == select_id, true);
    if (id == select_id) GetObject().MoveToFront();
}
