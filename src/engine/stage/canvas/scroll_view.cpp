#include "engine/stage/canvas/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/objects/world.h"
#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/bar.h"

namespace {

constexpr float glideLeft = 0.135f;  // of the speed, after a second
constexpr float slowest = 8;         // units a second; below it a glide ends
constexpr float slowestThrow = 60;
constexpr float catchable = 250;  // a glide at least this fast is only stopped by a touch, which taps nothing
constexpr float springRate = 14;  // how fast an overstretched content comes back
constexpr float wheelNotch = 90;  // units

}  // namespace

void ScrollView::OnAwake() {
    World::Current().StepInPhase<&ScrollView::Step>(Phase::Scroll, *this);
    if (m_Bar) m_Bar->onValue.Add({this, &ScrollView::OnBar});
}

void ScrollView::OnDisable() {
    m_Finger.reset();
    m_Speed = 0;
}

// A content that begins at the left is moved to the left to go on.
float ScrollView::Direction() const { return !vertical && m_Content->place.pivot.x < 0.5f ? -1 : 1; }

float ScrollView::Position() const { return m_Content ? m_Content->place.position[Axis()] * Direction() : 0; }

void ScrollView::SetPosition(float position) {
    if (m_Content) m_Content->place.position[Axis()] = position * Direction();
}

float ScrollView::MaxPosition() const {
    if (!m_Content) return 0;
    const float rest = m_Content->Size()[Axis()] - GetObject().Size()[Axis()];
    return rest > 0.5f ? rest : 0;
}

float ScrollView::Overshoot(float position) const { return position - std::clamp(position, 0.0f, MaxPosition()); }

bool ScrollView::PrefersDrag(glm::vec2 way) const { return (std::abs(way.y) > std::abs(way.x)) == vertical; }

bool ScrollView::OnPressInside() {
    const bool wasGliding = std::abs(m_Speed) > catchable;
    m_Speed = 0;
    return wasGliding;
}

void ScrollView::OnDragBegin(const PointerEvent& event) {
    m_Finger = event.id;
    m_LastPosition = Position();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!m_Finger && IsRunning()) OnDragBegin(event);  // the finger that led was lifted first
    if (m_Finger != event.id || !m_Content) return;
    const Transform toOwn = GetObject().ToWorld().Inverse();
    const glm::vec2 way = toOwn(event.position) - toOwn(event.position - event.delta);

    // Beyond an end it follows less and less.
    const float now = Position(), next = now + way[Axis()] * Direction();
    const float over = Overshoot(now), further = Overshoot(next) - over;
    const float held = 0.5f * std::max(0.0f, 1 - std::abs(over) / GetObject().Size()[Axis()]);
    SetPosition(further * (over + further) > 0 ? next - further * (1 - held) : next);
}

void ScrollView::OnDragEnd(const PointerEvent& event) {
    if (m_Finger != event.id) return;
    m_Finger.reset();
    if (Position() != m_LastPosition) FollowFinger();  // moved and let go within a frame
    if (std::abs(m_Speed) < slowestThrow) m_Speed = 0;
}

// A finger that rests before it lets go leaves no glide.
void ScrollView::FollowFinger() {
    const float seconds = World::Current().clock.UnscaledDelta();
    if (seconds <= 0) return;
    const float now = Position(), speed = (now - std::exchange(m_LastPosition, now)) / seconds;
    m_Speed += (speed - m_Speed) * std::min(1.0f, seconds * 15);
}

void ScrollView::OnWheel(float notches) {
    m_Speed = 0;
    SetPosition(std::clamp(Position() - notches * wheelNotch, 0.0f, MaxPosition()));
}

void ScrollView::OnBar() {
    m_Speed = 0;
    SetPosition(m_Bar->Value() * MaxPosition());
}

bool ScrollView::Step() {
    const float seconds = World::Current().clock.UnscaledDelta();
    if (!m_Content || seconds <= 0) return true;
    if (m_Finger) {
        FollowFinger();
    } else if (const float over = Overshoot(Position()); over != 0) {
        // A critically damped spring, exact for any length of frame.
        const float pull = m_Speed + springRate * over, fade = std::exp(-springRate * seconds);
        const float left = (over + pull * seconds) * fade;
        m_Speed = (m_Speed - springRate * pull * seconds) * fade;
        const bool isBack = std::abs(left) < 0.5f || left * over < 0;
        SetPosition(Position() - over + (isBack ? 0 : left));
        if (isBack) m_Speed = 0;
    } else if (m_Speed != 0) {
        SetPosition(Position() + m_Speed * seconds);
        m_Speed *= std::pow(glideLeft, seconds);
        if (std::abs(m_Speed) < slowest) m_Speed = 0;
    }
    UpdateBar();
    return true;
}

void ScrollView::UpdateBar() {
    if (!m_Bar) return;
    const float most = MaxPosition(), size = m_Content->Size()[Axis()];
    if (auto* group = m_Bar->GetComponent<AlphaGroup>()) {
        group->alpha = most > 0 ? 1.0f : 0.0f;
        group->takesTouches = most > 0;
    }
    if (most <= 0) return;
    const float share = GetObject().Size()[Axis()] / size, value = std::clamp(Position() / most, 0.0f, 1.0f);
    if (share != m_Bar->HandleSize()) m_Bar->SetHandleSize(share);
    if (value != m_Bar->Value()) m_Bar->SetValue(value);
}
