/*
 * Sets the bar's width from HP, either at once or through a routine that works off a queue of HP
 * values. Hiding the bar or setting it directly stops the routine and discards the queue.
 */
#include "battle/flow/view/battle_hp_gauge_controller.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float emptyWidth = 0.1f, slowestStep = 0.1f;
constexpr int steps = 15;

}  // namespace

void BattleHpGaugeController::SetActive(bool flag) {
    if (!flag) Cancel();
    GetObject().SetActive(flag);
}

void BattleHpGaugeController::Cancel() {
    m_IEnumerator.Stop();
    m_NowList.clear();
}

float BattleHpGaugeController::WidthFor(int now, int max) const {
    if (now < 1 || max < 1) return emptyWidth;
    // With the default sizes, 50 of 100 HP gives 36, and 1 of 100 gives 0.72, which is raised to
    // 5.
    return std::clamp(static_cast<float>(now) / static_cast<float>(max) * m_MaxSize, m_MinSize, m_MaxSize);
}

void BattleHpGaugeController::SetHp(int now, int max, bool animated) {
    if (!animated || !IsRunning()) {
        Cancel();
        maskTransform->place.size.x = WidthFor(now, max);
        return;
    }
    m_NowList.push_back(now);
    if (!m_IEnumerator.IsRunning()) m_IEnumerator = StartRoutine(Animate(max));
}

Routine BattleHpGaugeController::Animate(int max) {
    float& width = maskTransform->place.size.x;
    for (; !m_NowList.empty(); m_NowList.pop_front()) {
        const float end = WidthFor(m_NowList.front(), max);
        // From 72 to 36 the step is 2.4; the lower limit keeps tiny changes from crawling.
        const float step = std::max(std::abs(end - width) / steps, slowestStep);
        while (width != end) {
            // Clamping lands exactly on end, which the loop's float comparison needs in order to
            // finish.
            width = width < end ? std::min(width + step, end) : std::max(width - step, end);
            if (width != end) co_await NextFrame();
        }
    }
}
