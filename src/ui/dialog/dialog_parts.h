#pragma once

#include <string>
#include <vector>

#include "ui/buttons/ui_button.h"
#include "ui/buttons/ui_slider.h"
#include "ui/parts/ui_item_name_set.h"

enum class eDialogMessageButtonType {
    BUTTON3,
    BUTTON2,
    BUTTON1,
    TAP  // no buttons: a tap anywhere confirms
};
enum class eDialogMessageButtonColor { YELLOW, BLUE, RED, GREEN };

// A part of a dialog's body. Each setter shows it; it is hidden again when the dialog closes.
class DialogMessagePart : public Component {
public:
    void SetActive(bool flag) { GetObject().SetActive(flag); }
};

// The bottom row of a dialog: one to three buttons whose index is their answer, or the mark that asks for a tap.
class DialogMessage_ButtonArea final : public DialogMessagePart {
public:
    void Initialize(eDialogMessageButtonType type);  // before the dialog is filled and opened
    void InitializeYesNo();                          // the usual question: 0 no, 1 yes
    void SetButtonText(int id, SystemStringLabel label);
    void SetButtonDebugText(int id, const std::string& text);
    void SetButtonDebugText(int id, const std::string& jp, const std::string& en);
    void SetSpriteNo(int id, eDialogMessageButtonColor no);
    void SetCallback(UIButtonBase::CallbackSelectID callback);

    void Fields(auto& f) {
        f("button3Top", m_Sets[0]);
        f("button2Top", m_Sets[1]);
        f("button1Top", m_Sets[2]);
        f("tapWait", tapWait);
    }

private:
    struct ButtonSet {
        Ref<Object> top;
        std::vector<Ref<UIButton>> button;

        void Fields(auto& f) {
            f("top", top);
            f("button", button);
        }
    };

    UIButton* Find(int id) const;

    ButtonSet m_Sets[3];
    Ref<UITapWaitManager> tapWait;
    const ButtonSet* m_ActiveButtonSet = nullptr;
};

class DialogMessage_Text final : public DialogMessagePart {
public:
    void SetParam(SystemStringLabel label);
    void SetParam(std::string jp, std::string en);
    void SetDebugParam(const std::string& text) { SetParam(text, text); }

    void Fields(auto& f) { f("messageText", messageText); }

private:
    Ref<Label> messageText;
};

// Names a thing that was gained; the count joins what the bag holds.
class DialogMessage_ObjectAreaTop final : public DialogMessagePart {
public:
    void SetParam(SystemStringLabel category, ItemLabel label, int num) { Gain(category, label, num); }
    void SetParam(SystemStringLabel category, PartsLabel label, int num) { Gain(category, label, num); }
    void SetParam(SystemStringLabel category, RuneLabel label, int num) { Gain(category, label, num); }
    void SetParam(SystemStringLabel category, EquipLabel label, int num) { Gain(category, label, num); }
    void SetParam(SystemStringLabel category, SkillLabel label);
    void SetParamRecipe(SystemStringLabel category, EquipLabel label);

    void Fields(auto& f) { f("uiItemNameSet", uiItemNameSet); }

private:
    void Gain(SystemStringLabel category, auto label, int num) {
        SetActive(true);
        uiItemNameSet.SetGain(category, label, num);
    }

    UIItemNameSet uiItemNameSet;
};

// A line of a report: a caption, what it is about, and a mark once it is met.
class DialogMessage_Money final : public DialogMessagePart {
public:
    void SetParamReport(SystemStringLabel category, bool clear, const qLanguageText& event_name);
    // With `parcent`, the number is a count and no money.
    void SetParamReportNum(SystemStringLabel category, bool clear, int num1, bool parcent);
    void SetParamReportNum(SystemStringLabel category, bool clear, int num1, int num2);

    void Fields(auto& f) {
        f("categoryText", categoryText);
        f("clearText", clearText);
        f("numText1", numText1);
        f("numText2", numText2, Optional);
        f("percentText", percentText, Optional);
        f("goldImage", goldImage);
    }

private:
    void Show(SystemStringLabel category, bool clear);

    Ref<Label> categoryText, clearText, numText1, numText2, percentText;
    Ref<Image> goldImage;
};

class DialogMessage_Proficiency final : public DialogMessagePart {
public:
    void SetParam(SystemStringLabel label, float param, const Color& color);

    void Fields(auto& f) {
        f("categoryText", categoryText);
        f("paramText", paramText);
    }

private:
    Ref<Label> categoryText, paramText;
};

class DialogMessage_Slider final : public DialogMessagePart {
public:
    void SetParam(int min, int max, int now, GlobalDefine::CallbackSelectIDBool callback);

    void Fields(auto& f) {
        f("numText", numText);
        f("uiSlider", uiSlider);
    }

private:
    Ref<Label> numText;
    Ref<UISlider> uiSlider;
};
