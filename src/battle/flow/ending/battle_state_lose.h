#pragma once

#include "battle/flow/battle_state_base.h"
#include "core/common/singleton_component.h"
#include "ui/buttons/ui_button.h"

// The three ways on after a defeat.
class BattleGameOverDialog final : public SingletonComponent<BattleGameOverDialog> {
public:
    enum Choice { Jewel, Restart, Title };

    void Init(Callback<int> callback);  // shows the panel until a Choice is reported
    void OnJewel() { Report(Jewel); }
    void OnRestart() { Report(Restart); }
    void OnTitle() { Report(Title); }

    void OnAwake() override { hideObject->SetActive(false); }

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("titleText1", titleText1);
        f("button1", button1);
        f("button2", button2);
        f("button3", button3);
        f("jewelLabel", jewelLabel);
        f("jewelText", jewelText);
        f("jewelIcon", jewelIcon);
    }

private:
    void Report(Choice choice);

    Ref<Object> hideObject;
    Ref<Label> titleText1, jewelLabel, jewelText;
    Ref<UIButton> button1, button2, button3;
    Ref<Image> jewelIcon;
    Callback<int> m_Callback;
};

// The whole party has fallen. An arena fight simply ends; elsewhere the player chooses how to go on.
class Battle_State_Lose final : public BattleStateBase {
private:
    Routine Open() override;
    Routine Run() override;
    Routine AskHowToGoOn();
    Routine Restart();

    int m_Select = -1;  // BattleGameOverDialog::Choice, or -1 before it is made
};
