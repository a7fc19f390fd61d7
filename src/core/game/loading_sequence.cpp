#include "core/game/game_system.h"
#include "core/ports.h"

Routine GameSystem::systemLoad() {
    SetSceneLoadCall();
    co_await ThePorts().LoadGame();
    m_isLoad = false;
}
