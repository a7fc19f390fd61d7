#pragma once

#include "core/scenes/state_behaviour.h"

// A state of the battle, written as routines. Input is off and state changes are refused while Open runs. Run is then
// stepped once a frame for as long as the state is active.
class BattleStateBase : public StateBehaviour {
public:
    Routine Initialize() final {
        SetActive(true);
        co_await Open();
        m_Run = Run();
        co_await StateBehaviour::Initialize();
    }
    void UpdateState() final { m_Run.Step(); }
    Routine DestroyState() final {
        co_await Close();
        co_await StateBehaviour::DestroyState();
    }

protected:
    virtual Routine Open() { co_return; }
    virtual Routine Run() { co_return; }
    virtual Routine Close() { co_return; }

private:
    Routine m_Run;
};

// Reserved: no transition enters these.
class Battle_State_PlayerAtk final : public BattleStateBase {};
class Battle_State_ActBoost final : public BattleStateBase {};
