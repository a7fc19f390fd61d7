#pragma once

#include "ui/buttons/ui_button.h"

// One of the choices within an option row.
class OptionChoice : public Component {
public:
    // A callback_id below 0: it ignores taps.
    void UpdateParam(SystemStringLabel text, bool check, UIButtonBase::CallbackSelectID check_callback,
                     int callback_id);

    void Fields(auto& f) {
        f("text", m_Text);
        f("mark", m_Mark);
        f("button", m_Button);
    }

protected:
    Ref<Label> m_Text;
    Ref<Image> m_Mark;  // on the current choice
    Ref<Button> m_Button;
};

// A colour of the minimap.
class UIScrollOptionListChild_Color final : public OptionChoice {
public:
    void Fields(auto& f) {
        f("colorText", m_Text);
        f("checkImage", m_Mark);
        f("colorButton", m_Button);
    }
};

// A design of the minimap.
class UIScrollOptionListChild_MiniMap final : public OptionChoice {
public:
    void Fields(auto& f) {
        f("miniMapText", m_Text);
        f("miniMapImage", m_Mark);
        f("miniMapButton", m_Button);
    }
};
