#include "core/game/game_system.h"
#include "ports/system.h"

Routine GameSystem::systemLoad() {
    SetSceneLoadCall();
    co_await Ports::System::LoadGame();
    m_isLoad = false;
}
