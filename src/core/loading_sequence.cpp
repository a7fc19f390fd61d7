#include "core/game_system.h"
#include "core/vorna_billing.h"
#include "core/vorna_eula.h"
#include "core/vorna_news.h"

// Prepares what every screen relies on, in this order.
Routine GameSystem::systemLoad() {
    Vorna_Billing::I()->Init();
    Vorna_Eula::I()->vEulaInit();
    co_await WaitUntil{[] { return Vorna_Eula::I()->isUpdateEnd(); }};
    Vorna_News::I()->Initialize();
    SetSceneLoadCall();
    m_isLoad = false;
}
