/*
 * Runs a state machine over a graph's states and writes the outcome onto scene objects. SetGraph
 * finds the objects and records how they stand at rest, which tracks are then applied to. Step
 * advances the time, raises events, follows transitions and poses. Parameters set from outside are
 * looked at in the next Step, while Play and Stop enter a state within the call. Stepping ends
 * when nothing more can change by itself, so whatever needs another step has to call Wake.
 */
#include "engine/stage/animator.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/base/log.h"
#include "engine/base/world.h"
#include "engine/stage/alpha_group.h"

namespace {

constexpr int speedId = AnimationId("Speed"), directionX = AnimationId("Direction_X"),
              directionY = AnimationId("Direction_Y");
constexpr int mostTransitions = 8;  // within a frame; a graph that goes in circles stops there

}  // namespace

void Animator::OnEnable() {
    if (m_Restarts && !m_Fresh) Play();
}

void Animator::Wake() {
    if (std::exchange(m_Still, false)) World::Current().StepInPhase<&Animator::Step>(Phase::Animation, *this);
}

void Animator::SetGraph(std::string_view name, std::string_view figure) {
    m_GraphName = name;
    m_Figure = figure;
    m_Graph = FindAnimationGraph(name);
    m_Nodes.clear();
    m_Values.clear();
    m_Look = -1;
    if (!m_Graph) {
        if (!name.empty()) Log::Error("There is no animation graph \"{}\"", name);
        return;
    }
    for (const auto& parameter : m_Graph->parameters) m_Values.push_back(parameter.value);
    for (const auto& path : m_Graph->nodes) {
        Node node;
        node.object = path == "." ? &GetObject() : GetObject().Find(path);
        if (node.object) {
            node.rest = node.object->place;
            node.restActive = node.object->IsActive();
            node.group = node.object->GetComponent<AlphaGroup>();
            node.graphic = node.object->GetComponent<Graphic>();
            node.restAlpha = node.group ? node.group->alpha : node.graphic ? node.graphic->color.a : 1;
        }
        // Pushed even when the object wasn't found: tracks and sprites refer to nodes by index,
        // and Write and ShowSprite pass over an empty one.
        m_Nodes.push_back(std::move(node));
    }
    m_State = 0;
    m_Time = 0;
    m_Fresh = true;
    m_Announced = false;
    Wake();
    ChooseLook();
    Pose();
}

void Animator::SetFloat(int id, float value) {
    const int index = m_Graph ? m_Graph->FindParameter(id) : -1;
    if (index < 0 || m_Values[index] == value) return;
    m_Values[index] = value;
    // The choice is left to Step, so that setting X and then Y chooses a look once, from both.
    m_Turned = m_Turned || id == directionX || id == directionY;
    Wake();
}

float Animator::GetFloat(int id) const {
    const int index = m_Graph ? m_Graph->FindParameter(id) : -1;
    return index < 0 ? 0 : m_Values[index];
}

bool Animator::Play(int state, float from) {
    const int index = m_Graph ? m_Graph->FindState(state) : -1;
    if (index < 0) return false;
    m_Stopped = false;
    Enter(index, from * m_Graph->states[index].length);
    return true;
}

bool Animator::Play(std::string_view state, float from) {
    const bool found = Play(AnimationId(state), from);
    if (!found && m_Graph) Log::Warning("Animation graph \"{}\" has no state \"{}\"", m_GraphName, state);
    return found;
}

void Animator::Play() {
    m_Stopped = false;
    if (m_Graph) Enter(0, 0);
}

void Animator::Stop() {
    if (m_Graph) Enter(0, 0);
    // Enter has posed the first picture already; the next Step sees the flag and goes to sleep
    // before it advances anything.
    m_Stopped = true;
}

float Animator::NormalizedTime() const {
    if (!m_Graph || !IsRunning() || m_Stopped || m_Still || Current().length <= 0) return 1;
    return m_Time / Current().length;
}

void Animator::Enter(int state, float time) {
    const AnimationState& old = Current();
    // The old state's tracks go back to rest first; otherwise a channel that the new state doesn't
    // animate would keep its last value.
    for (const auto& track : old.tracks) Rest(track);
    for (Node& node : m_Nodes) node.shown = -1;
    m_State = state;
    m_Time = time;
    m_Fresh = true;
    Wake();
    // A state that onEnter hasn't announced isn't announced as left either, as when Play comes
    // between SetGraph and the first Step.
    if (std::exchange(m_Announced, true)) onLeave(old);
    onEnter(m_Graph->states[state]);
    Pose();  // of whatever state the listeners have left it in
}

bool Animator::Step() {
    if (!m_Graph || m_Stopped) {
        m_Still = true;
        return false;
    }
    if (!std::exchange(m_Announced, true)) onEnter(Current());
    if (std::exchange(m_Turned, false)) ChooseLook();
    // A state entered since the last step is first shown at its entry time. The factors multiply:
    // 0.02 seconds at speed 2 and a Speed parameter of 0.5 advance it by 0.02.
    if (!std::exchange(m_Fresh, false))
        Advance(World::Current().clock.Delta() * speed * (m_Graph->FindParameter(speedId) < 0 ? 1 : GetFloat(speedId)));
    for (int i = 0; i < mostTransitions; ++i)
        if (!FollowTransition(m_Graph->fromAny) && !FollowTransition(Current().transitions)) break;
    Pose();
    // Enter may have set it during this step; that state has just been posed, so the next step
    // must advance it.
    m_Fresh = false;
    // A state that has reached its end can sleep, since its atEnd transitions were tried above,
    // after the time was advanced. A changed parameter wakes it.
    m_Still = Current().loop ? !Current().moves : m_Time >= Current().length;
    return !m_Still;
}

void Animator::Advance(float seconds) {
    const AnimationState& state = Current();
    const float before = m_Time;
    m_Time += seconds;
    if (!state.loop) m_Time = std::min(m_Time, state.length);
    const auto loops = [&](float time) {
        return state.loop && state.length > 0 ? std::floor(time / state.length) : 0.0f;
    };
    for (const auto& event : state.events) {
        // How often its moment has passed by; the last one of a state that ends counts as passed with the end.
        const auto passed = [&](float time) {
            const float inLoop = time - loops(time) * state.length;
            return loops(time) + (inLoop > event.at || (!state.loop && time >= state.length) ? 1 : 0);
        };
        // Fires once per passing, however long the frame: in a loop of 1 second, an event at 0.5
        // has passed 0 times at 0.4 and 3 times at 2.6, so that step raises it three times.
        for (float i = passed(before); i < passed(m_Time); ++i) onEvent(event.value);
        if (&state != &Current()) return;  // a listener has changed it
    }
}

bool Animator::Holds(const AnimationTransition& transition) const {
    // The time of a loop isn't wrapped, so this holds from its first end on. With no conditions
    // all_of is true, and the transition is taken at once.
    if (transition.atEnd && m_Time < Current().length) return false;
    return std::all_of(transition.conditions.begin(), transition.conditions.end(),
                       [this](const AnimationCondition& condition) {
                           const float value = m_Values[condition.parameter];
                           switch (condition.test) {
                               case AnimationCondition::IsTrue:
                                   return value != 0;
                               case AnimationCondition::IsFalse:
                                   return value == 0;
                               case AnimationCondition::Above:
                                   return value > condition.limit;
                               case AnimationCondition::Below:
                                   return value < condition.limit;
                           }
                           return false;
                       });
}

bool Animator::FollowTransition(const std::vector<AnimationTransition>& transitions) {
    for (const auto& transition : transitions) {
        if (!Holds(transition)) continue;
        bool triggered = false;
        for (const auto& condition : transition.conditions) {
            if (!m_Graph->parameters[condition.parameter].isTrigger) continue;
            m_Values[condition.parameter] = 0;
            triggered = true;
        }
        // Without this, a transition from any state whose bool stays set would restart its state
        // in every step. A used trigger rules the skip out, so none is spent for nothing.
        if (transition.state == m_State && !triggered && !transition.atEnd) continue;  // it is there already
        Enter(transition.state, 0);
        return true;
    }
    return false;
}

// The nearest one by angle, however long the direction is; no direction keeps the last.
void Animator::ChooseLook() {
    const glm::vec2 direction{GetFloat(directionX), GetFloat(directionY)};
    if (m_Graph->looks.empty() || (direction == glm::vec2(0) && m_Look >= 0)) return;
    const auto nearest =
        std::max_element(m_Graph->looks.begin(), m_Graph->looks.end(), [&](const auto& a, const auto& b) {
            // The dot product ranks by angle as long as the looks' directions are equally long:
            // (3, 1) gives 3 against (1, 0) and 1 against (0, 1).
            return glm::dot(a.direction, direction) < glm::dot(b.direction, direction);
        });
    const int look = static_cast<int>(nearest - m_Graph->looks.begin());
    if (std::exchange(m_Look, look) == look) return;
    for (Node& node : m_Nodes) node.shown = -1;
}

void Animator::Pose() {
    const AnimationState& state = Current();
    const float time = state.loop && state.length > 0 ? std::fmod(m_Time, state.length) : m_Time;
    for (const auto& sprites : state.sprites) ShowSprite(sprites, state.length > 0 ? time / state.length : 0);
    for (const auto& track : state.tracks) Write(track, track.At(time));
}

void Animator::ShowSprite(const AnimationSprites& sprites, float share) {
    Node& node = m_Nodes[sprites.node];
    const int count = static_cast<int>(sprites.names.size());
    constexpr float slack = 1e-3f;  // summed frame times miss a picture's moment by a rounding error
    // A share of 0.5 of 4 pictures shows index 2. An ended state has share 1, which would give 4,
    // so it is held at the last one, 3.
    const int index = std::min(static_cast<int>(share * static_cast<float>(count) + slack), count - 1);
    if (!node.object || std::exchange(node.shown, index) == index) return;

    const AnimationLook* look = m_Look < 0 ? nullptr : &m_Graph->looks[m_Look];
    std::string name;
    for (const char letter : sprites.names[index]) {
        if (letter == '*')
            name += m_Figure;
        else if (letter == '@')
            name += look ? look->name : "";
        else
            name += letter;
    }
    for (const auto& component : node.object->Components())
        if (auto* view = dynamic_cast<SpriteView*>(component.get())) view->SetSprite(FindSprite(name));
    // Flipped only on a change, or each new picture would flip it back. The rest scale turns too,
    // since Scale tracks multiply it and would otherwise undo the flip.
    if (const bool mirrored = look && look->mirrored; std::exchange(node.mirrored, mirrored) != mirrored) {
        node.rest.scale.x *= -1;
        node.object->place.scale.x *= -1;
    }
}

// Values are relative to the rest: offsets for position and rotation, factors for scale and alpha.
// A rest alpha of 0.5 and a value of 0.5 give 0.25.
void Animator::Write(const AnimationTrack& track, glm::vec2 value) {
    const Node& node = m_Nodes[track.node];
    if (!node.object) return;
    Place& place = node.object->place;
    switch (track.channel) {
        case AnimationChannel::Position:
            place.position = node.rest.position + glm::vec3(value, 0);
            break;
        case AnimationChannel::Scale:
            place.scale = node.rest.scale * glm::vec3(value, 1);
            break;
        case AnimationChannel::Rotation:
            place.rotation = node.rest.rotation + value.x;
            break;
        case AnimationChannel::Active:
            node.object->SetActive(value.x != 0);
            break;
        case AnimationChannel::Alpha:
            if (node.group)
                node.group->alpha = node.restAlpha * value.x;
            else if (node.graphic)
                node.graphic->color.a = node.restAlpha * value.x;
            break;
    }
}

// Writes the value that changes nothing: 1 for factors, 0 for offsets, and for Active whatever it
// was at rest.
void Animator::Rest(const AnimationTrack& track) {
    const bool isFactor = track.channel == AnimationChannel::Scale || track.channel == AnimationChannel::Alpha;
    const bool wasActive = track.channel == AnimationChannel::Active && m_Nodes[track.node].restActive;
    Write(track, glm::vec2(isFactor || wasActive ? 1 : 0));
}
