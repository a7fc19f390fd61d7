#include "battle/flow/view/screen_shake.h"

#include "engine/base/objects/world.h"
#include "state/random_table.h"

namespace {

float Offset(float amplitude) {
    return static_cast<float>(RandomTableManager::I()->GetRange(0, 2 * static_cast<int>(amplitude))) - amplitude / 2;
}

}  // namespace

void ScreenShake::Start(float seconds, glm::vec2 amplitude, float delay) {
    *this = {};
    m_Duration = seconds;
    m_Amplitude = amplitude;
    m_Delay = delay;
}

// Summing the frame times, not reading the clock, makes a replay draw the same count of numbers.
void ScreenShake::Step(Object& layer) {
    if (m_Duration <= 0) return;
    m_Elapsed += World::Current().clock.UnscaledDelta();
    if (!m_IsMoving) {
        if (m_Elapsed <= m_Delay) return;
        m_IsMoving = true;
        m_Elapsed = 0;
    }
    layer.place.position.x = Offset(m_Amplitude.x);
    layer.place.position.y = Offset(m_Amplitude.y);
    if (m_Elapsed <= m_Duration) return;
    layer.place.position = {0, 0, 0};
    *this = {};
}
