#include "ui/lists/option_choice.h"

void OptionChoice::UpdateParam(SystemStringLabel text, bool check, UIButtonBase::CallbackSelectID check_callback,
                               int callback_id) {
    GlobalDefine::LabelSetText(m_Text, text);
    m_Mark->SetEnabled(check);
    m_Button->onTap.Clear();
    if (callback_id >= 0) m_Button->onTap.Add({this, [check_callback, callback_id] { check_callback(callback_id); }});
}
