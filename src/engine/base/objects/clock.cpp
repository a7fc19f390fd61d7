#include "engine/base/objects/clock.h"

#include <algorithm>
#include <chrono>

namespace {

double SteadySeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace

Clock::Clock() { SetSource(SteadySeconds); }

void Clock::SetSource(std::function<double()> source) {
    m_Source = std::move(source);
    m_SceneLoadedAt = m_Source();
}

void Clock::Advance(double seconds) {
    constexpr double longest = 1.0 / 3;  // after a stall the game goes on where it was, not a leap later
    const double unscaled = std::clamp(seconds, 0.0, longest);
    const double scaled = unscaled * timeScale;
    m_UnscaledDelta = static_cast<float>(unscaled);
    m_Delta = static_cast<float>(scaled);
    m_UnscaledTime += unscaled;
    m_Time += scaled;
    ++m_Frame;
}
