#pragma once

#include "core/common/singleton_component.h"
#include "core/game/game_system.h"
#include "core/scenes/state_behaviour_manager.h"

// The owner of one screen's states: T the deriving class, State its enum from INIT (0) to MAX, their count. The first
// state opens once the game has loaded.
template <class T, class State>
class ScreenOwner : public SingletonComponent<T> {
public:
    // Ignored for the current state, and while one opens or closes: nothing is queued.
    void ChangeState(State state) {
        if (state == m_State) return;
        if (GetBusy()) return OnRefused();
        m_State = state;
        m_StateManager.ChangeState(static_cast<int>(state), true);
    }
    void ReStartState() { m_StateManager.ReStartState(); }
    State GetState() const { return m_State; }
    bool GetBusy() const { return m_StateManager.GetBusy(); }

    void OnAwake() override { m_StateManager.Initialize(); }
    void Start() override { this->StartRoutine(WaitForGame()); }
    void Update() override { m_StateManager.UpdateState(); }

    void Fields(auto& f) { f("m_StateList", m_StateManager.m_StateList); }

protected:
    virtual void OnGameLoaded() { ChangeState(State::INIT); }
    virtual void OnRefused() {}

    StateBehaviourManager m_StateManager;

private:
    Routine WaitForGame() {
        co_await WaitUntil{[] { return GameSystem::IsActive(false) && !GameSystem::I()->isLoad(); }};
        OnGameLoaded();
    }

    State m_State = State::MAX;
};
