#pragma once

#include <array>

#include "panels/details/ui_limit_icon.h"
#include "state/character.h"
#include "ui/buttons/ui_button.h"
#include "ui/lists/ui_list_window.h"

// What a job slot and a job entry share: a picture and a name on a button that pulses while it is selected.
class JobButton : public Component {
public:
    // `callback` is given `id` at a tap.
    struct Choice {
        bool selected, enabled;
        GlobalDefine::CallbackSelectID callback;
        int id;
    };

    void OnAwake() override;

    void Fields(auto& f) {
        f("iconImage", iconImage);
        f("nameText", nameText);
        f("listWindow", listWindow);
    }

protected:
    void SetChoice(Choice choice);

    Ref<Image> iconImage;
    Ref<Label> nameText;

private:
    void OnButton() { m_Choice.callback(m_Choice.id); }

    UIListWindow listWindow;
    Choice m_Choice{};
};

// The member's main job or sub job.
class UIJobChangeSlot final : public JobButton {
public:
    void Initialize(JobLabel label, bool isOpen, Choice choice);
};

// One of the jobs, as the member would look in it. A job that is not open yet is blacked out and takes no taps.
class UIJobChangeSelect final : public JobButton {
public:
    void Initialize(JobLabel label, const CharacterSaveParam& member, Choice choice);

    void Fields(auto& f) {
        JobButton::Fields(f);
        f("selectText", selectText);
    }

private:
    Ref<Label> selectText;  // tags the member's own jobs
};

// What a job may wear, and its description.
class UIJobChangeStatus final : public Component {
public:
    void Initialize(JobLabel label);  // NONE leaves it as it is

    void Fields(auto& f) {
        f("limitLabel", limitLabel);
        f("limitIcon", limitIcon);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
    }

private:
    Ref<Label> limitLabel, infoLabel, infoText;
    std::array<Ref<UILimitIcon>, 18> limitIcon;
};
