#include "core/scenes/state_behaviour_manager.h"

#include <algorithm>

#include "core/game/game_system.h"
#include "engine/base/text/log.h"

namespace {

std::vector<const StateBehaviourManager*>& AllManagers() {
    static std::vector<const StateBehaviourManager*> managers;
    return managers;
}

}  // namespace

StateBehaviourManager::StateBehaviourManager() { AllManagers().push_back(this); }
StateBehaviourManager::~StateBehaviourManager() { std::erase(AllManagers(), this); }

bool StateBehaviourManager::IsAnyChanging() {
    return std::any_of(AllManagers().begin(), AllManagers().end(),
                       [](const auto* manager) { return manager->IsChanging(); });
}

void StateBehaviourManager::Initialize() { m_ActiveState = m_InitializeState = m_DestroyState = nullptr; }

bool StateBehaviourManager::GetBusy() const {
    const auto waits = [](const Ref<StateBehaviour>& state) { return state && state->IEnumeratorWait; };
    return waits(m_InitializeState) || waits(m_DestroyState) || waits(m_ActiveState);
}

bool StateBehaviourManager::HasState(int id) const {
    return id >= 0 && id < static_cast<int>(m_StateList.size()) && m_StateList[static_cast<std::size_t>(id)];
}

// An id without a state is never carried out: the active state goes on.
bool StateBehaviourManager::IsChangeDue() const {
    return HasState(m_SetStateID) && (m_SetStateID != m_ActiveStateID || m_ReStart || !m_ActiveState);
}

void StateBehaviourManager::ChangeState(int state_id, bool cross_change) {
    if (GetBusy()) Log::Error("Initialize か DestroyState 中にStateを変更しようとしました");
    if (!HasState(state_id)) Log::Error("m_StateList has no state {}", state_id);
    const bool wasDue = IsChangeDue();
    m_ReStart = false;
    m_SetStateID = state_id;
    m_CrossChange = cross_change;
    // A request for the present state takes back the earlier one, and with it the lock on the input.
    if (IsChangeDue() || wasDue) GameSystem::I()->SetEventsystemEnable(!IsChangeDue());
}

void StateBehaviourManager::ReStartState() {
    m_ReStart = true;
    m_CrossChange = false;
}

void StateBehaviourManager::UpdateState() {
    if (m_DestroyState && m_DestroyState->IEnumeratorWait) return;
    m_DestroyState = nullptr;
    if (m_InitializeState) {
        if (m_InitializeState->IEnumeratorWait) return;
        m_InitializeState = nullptr;
        GameSystem::I()->SetEventsystemEnable(true);
    }
    if (!IsChangeDue()) {
        if (m_ActiveState) m_ActiveState->UpdateState();
        return;
    }
    GameSystem::I()->SetEventsystemEnable(false);
    if (m_ActiveState) {
        CloseActiveState();
        if (!m_CrossChange) return;
    }
    OpenState();
}

// The routines run on GameSystem: a state that hides its own object goes on closing.
void StateBehaviourManager::CloseActiveState() {
    m_DestroyState = std::exchange(m_ActiveState, nullptr);
    m_DestroyState->IEnumeratorWait = true;
    GameSystem::I()->StartRoutine(m_DestroyState->DestroyState());
}

void StateBehaviourManager::OpenState() {
    m_ActiveState = m_InitializeState = m_StateList[static_cast<std::size_t>(m_SetStateID)];
    m_ReStart = false;
    m_ActiveStateID = m_SetStateID;
    m_ActiveState->IEnumeratorWait = true;
    GameSystem::I()->StartRoutine(m_ActiveState->Initialize());
}

void StateBehaviourManager::DestroyCreateObject() {
    for (const auto& state : m_StateList)
        if (state) state->DestroyCreateObject();
}
