#pragma once

#include <array>

#include "creation/chara_create_page.h"
#include "script/portrait.h"
#include "ui/buttons/ui_button.h"

// A row of the member editor: a caption, the value, and the buttons Random and Change.
class UICharaCreateWindow final : public Component {
public:
    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("nameWindowText", nameWindowText);
        f("nameText", nameText);
        f("randomButton", randomButton);
        f("changeButton", changeButton);
    }

    UIAnimationController uiAnimation;
    Ref<Label> nameWindowText, nameText;
    Ref<UIButton> randomButton, changeButton;
};

// The choice between man (0) and woman (1). It writes the manager's selectGen.
class UICharacreateGender final : public Component {
public:
    void SetActive(bool flag) { GetObject().SetActive(flag); }
    void Initialize(int select);
    void SetSelect(int select);
    void OnButton(int select);

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("labelText", labelText);
        f("checkImage", checkImage);
        f("genText", genText);
    }
    static void Handlers(auto& h) { h("OnButton", &UICharacreateGender::OnButton); }

    UIAnimationController uiAnimation;

private:
    Ref<Label> labelText;
    std::array<Ref<Image>, 2> checkImage;
    std::array<Ref<Label>, 2> genText;
};

// The editor of one member. It changes only the manager's draft; the member is written when STATUS opens.
class CharaCreate_State_Chara final : public CharaCreatePage {
public:
    enum RowID { NameRow, JobRow, GodRow };

    void OnRandomButton(int select_id);
    void OnChangeButton(int select_id);
    void OnNext();
    void OnBack() override;  // companions only: undoes the edit and returns to the party

    void OnDestroy() override { m_Bustup.Release(); }

    void Fields(auto& f) {
        CharaCreatePage::Fields(f);
        f("paramWindow", paramWindow);
        f("nextButton", nextButton);
        f("genderWindow", genderWindow);
        f("uiAnimation_Bustup", uiAnimation_Bustup);
        f("bustupParent", bustupParent);
    }

private:
    Frame BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;
    void ShowValues();

    std::array<Ref<UICharaCreateWindow>, 3> paramWindow;  // by RowID
    Ref<UIButton> nextButton;
    Ref<UICharacreateGender> genderWindow;
    Ref<UIAnimation> uiAnimation_Bustup;
    Ref<Object> bustupParent;

    Portrait m_Bustup;  // the guide of the hero's pass
};
