/*
 * Draws particles straight from the clock, without storing them. Draw works out which cycles can
 * still have living particles, and DrawOne rebuilds each one from its number, which seeds the dice
 * for its life, speed, angle and size, while its age gives the rest. A changed field therefore
 * shows at once on particles already in flight. Ages count from the moment that OnEnable stores.
 */
#include "engine/stage/animation/particles.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

#include "engine/base/objects/world.h"
#include "engine/base/text/text_values.h"
#include "engine/stage/render/painter.h"

namespace {

constexpr int mostPerCycle = 1000, mostCycles = 100;

// The same draws for the same particle in every frame, without keeping them.
class Dice {
public:
    explicit Dice(unsigned seed) : m_State(seed * 2654435761u + 1) {}
    float In(glm::vec2 range) { return glm::mix(range.x, range.y, Next()); }
    float Next() {
        m_State ^= m_State << 13;
        m_State ^= m_State >> 17;
        m_State ^= m_State << 5;
        return static_cast<float>(m_State >> 8) / static_cast<float>(1 << 24);
    }

private:
    unsigned m_State;
};

// Looks past children without an effect, but not below one that has it, as its IsAlive already
// asks its own subtree.
bool AnyAlive(const Object& tree) {
    for (const auto& child : tree.Children()) {
        const auto* effect = child->GetComponent<ParticleEffect>();
        if ((effect && effect->IsAlive()) || (!effect && AnyAlive(*child))) return true;
    }
    return false;
}

}  // namespace

// Before the first key its colour holds, after the last key that one's. Between keys at 0 and 0.2,
// a share of 0.1 gives an even mix. The divisor can't be zero, since from.at <= share < next->at.
Color ColorRamp::At(float share) const {
    const auto next = std::find_if(keys.begin(), keys.end(), [share](const Key& key) { return key.at > share; });
    if (keys.empty()) return {};
    if (next == keys.begin()) return next->color;
    const Key& from = *std::prev(next);
    return next == keys.end() ? from.color : Mix(from.color, next->color, (share - from.at) / (next->at - from.at));
}

// The ramp is replaced only when every word has been read, so a failure leaves it as it was.
bool FromText(std::string_view text, ColorRamp& ramp) {
    ColorRamp read;
    for (const auto word : SplitWords(text)) {
        const auto colon = word.find(':');
        ColorRamp::Key key{};
        if (colon != word.npos && !FromText(word.substr(0, colon), key.at)) return false;
        if (!FromText(colon == word.npos ? word : word.substr(colon + 1), key.color)) return false;
        read.keys.push_back(key);
    }
    ramp = std::move(read);
    return true;
}

void ParticleEffect::OnEnable() { m_Began = World::Current().clock.Time(); }

double ParticleEffect::Age() const { return World::Current().clock.Time() - m_Began - m_Delay; }

float ParticleEffect::Time() const {
    const double age = std::max(0.0, Age());
    return static_cast<float>(m_Loop ? std::fmod(age, m_Duration) : std::min<double>(age, m_Duration));
}

bool ParticleEffect::IsPlaying() const { return IsRunning() && (m_Loop || Age() < m_Duration); }

// The last particle begins before the duration is over and lives for m_Life.y at most: with 2 and
// 3 seconds, all are gone at 5.
bool ParticleEffect::IsAlive() const {
    return IsRunning() && (m_Loop || Age() < m_Duration + m_Life.y || AnyAlive(GetObject()));
}

void ParticleEffect::Draw(Painter& painter, const Rect& area) {
    const double age = Age();
    if (age < 0 || !(m_Duration > 0)) return;
    // Bounded, whatever numbers a template holds.
    const auto bounded = [](double count, double most) {
        return count > 0 ? static_cast<int>(std::min(count, most)) : 0;
    };
    const int perCycle = bounded(m_Burst, mostPerCycle) + bounded(m_Rate * m_Duration, mostPerCycle);
    const int last = m_Loop ? bounded(age / m_Duration, 1e6) : 0;
    // Cycles whose last particle has died are skipped: at age 9, with a duration of 2 and a life
    // of 3, last is 4 and first is 3.
    const int first = std::max(last - mostCycles, bounded((age - m_Life.y) / m_Duration, last));
    const Transform own = painter.Space();
    for (int cycle = first; cycle <= last; ++cycle)
        for (int i = 0; i < perCycle; ++i) {
            // Without a rate all particles belong to the burst, so this doesn't divide by zero.
            const float birth = i < m_Burst ? 0 : static_cast<float>(i - m_Burst) / m_Rate;
            const auto since = static_cast<float>(age - static_cast<double>(cycle) * m_Duration - birth);
            if (since >= 0 && since < m_Life.y) DrawOne(painter, area, cycle * perCycle + i, since);
            painter.SetSpace(own);
        }
}

void ParticleEffect::DrawOne(Painter& painter, const Rect& area, int number, float age) const {
    // Each draw moves the state on, so a draw added in between changes the values of those after
    // it.
    Dice dice(static_cast<unsigned>(number));
    const float life = dice.In(m_Life);
    if (age >= life) return;
    const float share = age / life, speed = dice.In(m_Speed), angle = glm::radians(dice.In(m_Angle));
    const glm::vec2 from = area.At({dice.Next(), dice.Next()}), way{std::cos(angle), std::sin(angle)};
    const float size = dice.In(m_Size) * glm::mix(m_Grow.x, m_Grow.y, share);
    const float turn = glm::radians(dice.In(m_Turn) + dice.In(m_Spin) * age);

    Transform place;
    place.origin = glm::vec3(from + way * speed * age + m_Pull * (age * age / 2), 0);
    place.x = {std::cos(turn), std::sin(turn)};
    place.y = {-place.x.y, place.x.x};
    painter.SetSpace(painter.Space() * place);

    const Paint paint{color * shade * m_ColorOverLife.At(share), {1, 1, 1, 0}, m_Adds};
    const auto count = static_cast<float>(m_Sprites.size());
    // The share is below 1 here, so the index stays below count: of 4 sprites, 0.5 shows the
    // third.
    const SpritePtr sprite = m_Sprites.empty() ? nullptr : m_Sprites[static_cast<std::size_t>(share * count)];
    const glm::vec2 half =
        sprite ? glm::vec2(size, size * sprite->size.y / std::max(1.0f, sprite->size.x)) / 2.0f : glm::vec2(size / 2);
    if (sprite)
        painter.Picture(*sprite, {-half, half}, paint);
    else
        painter.Fill({-half, half}, paint);
}
