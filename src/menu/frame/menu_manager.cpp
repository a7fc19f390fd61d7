#include "menu/frame/menu_manager.h"

void Menu_Manager::ReturnToStatus(int position) {
    selectChara = position;
    ChangeState(eMenuState::STATUS);
}

Routine Menu_State_Init::Initialize() {
    for (const std::string& name : preloadList) World::Current().Instantiate(name, &GetObject());
    SetActive(false);
    co_await StateBehaviour::Initialize();
}

void Menu_State_Init::UpdateState() {
    const eMenuState first = GlobalParam::I()->menuStartState;
    Menu_Manager::I()->ChangeState(first == eMenuState::NONE ? eMenuState::TOP : first);
}
