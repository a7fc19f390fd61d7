#include "engine/stage/animation/animator.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <iterator>
#include <numeric>
#include <utility>

#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"
#include "engine/stage/canvas/alpha_group.h"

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

void Animator::SetGraph(std::string_view name, SheetPtr figure) {
    if (m_Graph) {
        for (const auto& track : Current().tracks) Rest(track);
        for (Node& node : m_Nodes) Mirror(node, false);
    }
    m_GraphName = name;
    m_Figure = std::move(figure);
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
        m_Nodes.push_back(std::move(node));
    }
    m_State = 0;
    m_Time = 0;
    m_Fresh = true;
    m_Announced = false;
    Wake();
    ChooseLook();
    ChoosePictures();
    Pose();
}

void Animator::SetFloat(int id, float value) {
    const int index = m_Graph ? m_Graph->FindParameter(id) : -1;
    if (index < 0 || m_Values[index] == value) return;
    m_Values[index] = value;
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
    Enter(index, from);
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
    m_Stopped = true;
}

float Animator::NormalizedTime() const {
    if (!m_Graph || !IsRunning() || m_Stopped || m_Still || m_Length <= 0) return 1;
    return m_Time / m_Length;
}

void Animator::Enter(int state, float from) {
    const AnimationState& old = Current();
    for (const auto& track : old.tracks) Rest(track);
    m_State = state;
    ChoosePictures();
    m_Time = from * m_Length;
    m_Fresh = true;
    Wake();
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
    if (!std::exchange(m_Fresh, false))
        Advance(World::Current().clock.Delta() * speed * (m_Graph->FindParameter(speedId) < 0 ? 1 : GetFloat(speedId)));
    for (int i = 0; i < mostTransitions; ++i)
        if (!FollowTransition(m_Graph->fromAny) && !FollowTransition(Current().transitions)) break;
    Pose();
    m_Fresh = false;
    const bool moves =
        Current().moves || std::any_of(m_Pictures.begin(), m_Pictures.end(),
                                       [](const Pictures& pictures) { return pictures.list.size() > 1; });
    m_Still = Current().loop ? !moves : m_Time >= m_Length;
    return !m_Still;
}

void Animator::Advance(float seconds) {
    const AnimationState& state = Current();
    const float before = m_Time;
    m_Time += seconds;
    if (!state.loop) m_Time = std::min(m_Time, m_Length);
    const auto loops = [&](float time) { return state.loop && m_Length > 0 ? std::floor(time / m_Length) : 0.0f; };
    for (const auto& event : state.events) {
        // How often its moment has passed by; the last one of a state that ends counts as passed with the end.
        const auto passed = [&](float time) {
            const float inLoop = time - loops(time) * m_Length;
            return loops(time) + (inLoop > event.at || (!state.loop && time >= m_Length) ? 1 : 0);
        };
        for (float i = passed(before); i < passed(m_Time); ++i) onEvent(event.value);
        if (&state != &Current()) return;  // a listener has changed it
    }
}

bool Animator::Holds(const AnimationTransition& transition) const {
    if (transition.atEnd && m_Time < m_Length) return false;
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
        if (transition.state == m_State && !triggered && !transition.atEnd) continue;  // it is there already
        Enter(transition.state, 0);
        return true;
    }
    return false;
}

// Picks the nearest look by angle, however long the direction is. No direction, or one nearly between two looks, keeps
// the last: otherwise a figure drawn only from the side would flip back and forth on its way north.
void Animator::ChooseLook() {
    constexpr float loyalty = 0.25f;  // about 7 degrees between opposite looks
    const glm::vec2 direction{GetFloat(directionX), GetFloat(directionY)};
    const auto nearness = [&](int look) {
        const float bonus = look == m_Look ? loyalty * glm::length(direction) : 0;
        return glm::dot(m_Graph->looks[look].direction, direction) + bonus;
    };
    int nearest = m_Look;
    for (int look = 0; look < static_cast<int>(m_Graph->looks.size()); ++look)
        if (nearest < 0 || nearness(look) > nearness(nearest)) nearest = look;
    if (std::exchange(m_Look, nearest) != nearest) ChoosePictures();
}

void Animator::ChoosePictures() {
    const AnimationState& state = Current();
    const AnimationLook* look = m_Look < 0 ? nullptr : &m_Graph->looks[m_Look];
    const auto inLook = [look](std::string name) {
        if (const auto at = name.find('@'); at != name.npos) name.replace(at, 1, look ? look->name : "");
        return name;
    };
    m_Pictures.clear();
    m_Length = state.length;
    for (const auto& sprites : state.sprites) {
        Pictures pictures{sprites.node, {}, {}};
        for (const auto& name : sprites.names) {
            if (!sprites.areSequences) {
                SpritePtr own = m_Figure ? m_Figure->Find(inLook(name)) : nullptr;
                pictures.list.push_back(own ? own : FindSprite(inLook(name)));
                pictures.until.push_back(state.length * static_cast<float>(pictures.list.size()) /
                                         static_cast<float>(sprites.names.size()));
            } else if (const auto* sequence = m_Figure ? m_Figure->FindState(inLook(name)) : nullptr) {
                pictures.list = sequence->frames;
                pictures.loops = sequence->loops;
                std::partial_sum(sequence->times.begin(), sequence->times.end(), std::back_inserter(pictures.until));
                if (state.length == 0 && !pictures.until.empty()) m_Length = std::max(m_Length, pictures.until.back());
                break;
            }
        }
        if (!pictures.list.empty()) m_Pictures.push_back(std::move(pictures));
        Mirror(m_Nodes[sprites.node], look && look->mirrored);
    }
}

void Animator::Mirror(Node& node, bool mirrored) {
    if (!node.object || std::exchange(node.mirrored, mirrored) == mirrored) return;
    node.rest.scale.x *= -1;
    node.object->place.scale.x *= -1;
}

void Animator::Pose() {
    const float time = Current().loop && m_Length > 0 ? std::fmod(m_Time, m_Length) : m_Time;
    for (Pictures& pictures : m_Pictures) Show(pictures, time);
    for (const auto& track : Current().tracks) Write(track, track.At(time));
}

void Animator::Show(Pictures& pictures, float time) {
    constexpr float slack = 1e-4f;  // summed frame times miss a picture's moment by a rounding error
    if (pictures.loops && pictures.until.back() > 0) time = std::fmod(time, pictures.until.back());
    const auto next = std::upper_bound(pictures.until.begin(), pictures.until.end(), time + slack);
    const int index =
        std::min(static_cast<int>(next - pictures.until.begin()), static_cast<int>(pictures.list.size()) - 1);
    Object* object = m_Nodes[pictures.node].object;
    if (!object || std::exchange(pictures.shown, index) == index) return;
    for (const auto& component : object->Components())
        if (auto* view = dynamic_cast<SpriteView*>(component.get())) view->SetSprite(pictures.list[index]);
}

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

void Animator::Rest(const AnimationTrack& track) {
    const bool isFactor = track.channel == AnimationChannel::Scale || track.channel == AnimationChannel::Alpha;
    const bool wasActive = track.channel == AnimationChannel::Active && m_Nodes[track.node].restActive;
    Write(track, glm::vec2(isFactor || wasActive ? 1 : 0));
}
