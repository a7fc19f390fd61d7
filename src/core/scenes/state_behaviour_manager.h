#pragma once

#include <vector>

#include "core/scenes/state_behaviour.h"

// Runs the states of one screen, one at a time. Input is off from the moment a change is asked for until the new state
// has opened.
class StateBehaviourManager {
public:
    StateBehaviourManager();
    ~StateBehaviourManager();
    StateBehaviourManager(const StateBehaviourManager&) = delete;
    StateBehaviourManager& operator=(const StateBehaviourManager&) = delete;

    void Initialize();
    int GetNowState() const { return m_ActiveStateID; }  // -1 before the first
    bool GetBusy() const;                                // a state opens or closes

    // Carried out by the next UpdateState that finds no routine running; the last request wins. With a cross change the
    // new state begins to open in the frame in which the old one begins to close, else after it.
    void ChangeState(int state_id, bool cross_change);
    void ReStartState();  // closes the active state, then opens it again

    void UpdateState();  // the owner's step, once a frame
    void DestroyCreateObject();

    // Whether any screen has a change pending, or a state opening or closing. The input gate stays shut meanwhile, even
    // if a fade or a dialog ends and turns the switch on.
    static bool IsAnyChanging();

    std::vector<Ref<StateBehaviour>> m_StateList;  // entry i: the state of the owner's enum value i

private:
    bool HasState(int id) const;
    bool IsChangeDue() const;
    bool IsChanging() const { return m_DestroyState || m_InitializeState || IsChangeDue(); }
    void CloseActiveState();
    void OpenState();

    Ref<StateBehaviour> m_ActiveState, m_InitializeState, m_DestroyState;
    int m_SetStateID = -1, m_ActiveStateID = -1;
    bool m_ReStart = false, m_CrossChange = false;
};
