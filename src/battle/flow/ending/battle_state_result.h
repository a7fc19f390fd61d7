#pragma once

#include <vector>

#include "battle/flow/battle_state_base.h"
#include "ui/dialog/ui_func_window.h"

// Victory or escape: hands out drops, experience and mastery, then leaves the battle.
class Battle_State_Result final : public BattleStateBase {
public:
    void OnTap();

    void OnAwake() override;

    void Fields(auto& f) {
        StateBehaviour::Fields(f);
        f("tapWait", tapWait);
        f("victoryBanner", victoryBanner);
        f("jewelGetWindow", jewelGetWindow);
    }
    static void Handlers(auto& h) { h("OnTap", &Battle_State_Result::OnTap); }

private:
    Routine Open() override;
    Routine Run() override;

    void CountVictory();
    Routine ShowDrops();
    Routine ShowExperience();
    bool CountUp(std::vector<int>& left, const std::vector<int>& shares) const;
    Routine ShowMastery();
    Routine Tell(SystemStringLabel text);
    Routine Leave();

    Routine AskForTap();
    Routine AwaitTap();
    Routine OpenDialog();  // and waits until it has been tapped away

    Ref<UITapWaitManager> tapWait;
    Ref<UIAnimation> victoryBanner;
    Ref<UIFuncWindow> jewelGetWindow;

    bool m_ResultTapWait = false;  // a tap is awaited, or may still skip the count-up
    double m_EarliestEnd = 0;      // in unscaled time; the jingle has ended by then
};
