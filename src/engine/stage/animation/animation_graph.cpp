#include "engine/stage/animation/animation_graph.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <pugixml.hpp>

#include "engine/base/text/log.h"
#include "engine/base/text/text_values.h"

namespace {

using Graphs = std::map<std::string, std::shared_ptr<const AnimationGraph>, std::less<>>;
Graphs& AllGraphs() {
    static Graphs graphs;
    return graphs;
}

constexpr std::string_view channelNames[] = {"position", "scale", "rotation", "alpha", "active"};

struct KnownElement {
    std::string_view name, attributes;
};
constexpr KnownElement knownElements[] = {
    {"graph", "name looks"},
    {"float", "name value"},
    {"bool", "name value"},
    {"trigger", "name"},
    {"any", ""},
    {"to", "state when at"},
    {"event", "at value"},
    {"state", "name length rate loop"},
    {"sprites", "node names"},
    {"sequence", "node names"},
    {"active", "node keys"},
    {"position", "node keys ease"},
    {"scale", "node keys ease"},
    {"alpha", "node keys ease"},
    {"rotation", "node keys ease"},
};

template <class List>
int IndexOf(const List& list, const auto& isWanted) {
    const auto found = std::find_if(std::begin(list), std::end(list), isWanted);
    return found == std::end(list) ? -1 : static_cast<int>(found - std::begin(list));
}

class GraphReader {
public:
    GraphReader(pugi::xml_node element, std::string_view place) : m_Element(element), m_Place(place) {}

    std::shared_ptr<const AnimationGraph> Read() {
        m_Graph->name = m_Element.attribute("name").value();
        CheckWords(m_Element);
        ReadLooks(m_Element.attribute("looks").value());
        for (const auto kind : {"float", "bool", "trigger"})
            for (const auto child : m_Element.children(kind)) {
                const std::string name = child.attribute("name").value();
                const float value = child.attribute("value").as_float(child.attribute("value").as_bool() ? 1 : 0);
                m_Graph->parameters.push_back({name, AnimationId(name), std::string_view(kind) == "trigger", value});
            }
        // Transitions may name states that come later.
        for (const auto child : m_Element.children("state")) {
            const std::string name = child.attribute("name").value();
            m_Graph->states.push_back({name, AnimationId("Base Layer." + name), 0, child.attribute("loop").as_bool()});
        }
        int index = 0;
        for (const auto child : m_Element.children("state")) ReadState(child, m_Graph->states[index++]);
        for (const auto any : m_Element.children("any"))
            for (const auto to : any.children("to")) ReadTransition(to, m_Graph->fromAny);
        if (m_Graph->states.empty()) Fail(m_Element, "has no states");
        return m_Failed ? nullptr : std::move(m_Graph);
    }

private:
    void Fail(pugi::xml_node element, const std::string& why) {
        Log::Error("{}: graph \"{}\", <{}>: {}", m_Place, m_Graph->name, element.name(), why);
        m_Failed = true;
    }

    void CheckWords(pugi::xml_node element) {
        const int known = IndexOf(knownElements, [&](const auto& k) { return k.name == element.name(); });
        if (known < 0) return Fail(element, "is unknown");
        const auto words = SplitWords(knownElements[known].attributes);
        for (const auto attribute : element.attributes())
            if (IndexOf(words, [&](const auto word) { return word == attribute.name(); }) < 0)
                Fail(element, "has no " + std::string(attribute.name()));
        for (const auto child : element.children())
            if (child.type() == pugi::node_element) CheckWords(child);
    }

    void ReadLooks(std::string_view names) {
        constexpr std::pair<std::string_view, glm::vec2> compass[] = {
            {"s", {0, -1}},  {"e", {1, 0}},  {"n", {0, 1}},   {"w", {-1, 0}},
            {"se", {1, -1}}, {"ne", {1, 1}}, {"nw", {-1, 1}}, {"sw", {-1, -1}},
        };
        for (const auto word : SplitWords(names)) {
            const int point = IndexOf(compass, [&](const auto& entry) { return entry.first == word; });
            if (point < 0) return Fail(m_Element, "unknown look \"" + std::string(word) + "\"");
            const glm::vec2 way = compass[point].second;
            m_Graph->looks.push_back({std::string(word), way / std::hypot(way.x, way.y), false});
        }
        const auto drawn = m_Graph->looks;
        for (const auto& look : drawn) {
            const glm::vec2 west{-look.direction.x, look.direction.y};
            if (look.direction.x > 0 && IndexOf(drawn, [&](const auto& other) { return other.direction == west; }) < 0)
                m_Graph->looks.push_back({look.name, west, true});
        }
    }

    int NodeIndex(pugi::xml_node element) {
        const std::string path = element.attribute("node").as_string(".");
        const int known = IndexOf(m_Graph->nodes, [&](const auto& node) { return node == path; });
        if (known >= 0) return known;
        m_Graph->nodes.push_back(path);
        return static_cast<int>(m_Graph->nodes.size()) - 1;
    }

    void ReadState(pugi::xml_node element, AnimationState& state) {
        for (const auto child : element.children()) {
            const std::string_view kind = child.name();
            const int channel = IndexOf(channelNames, [&](const auto name) { return name == kind; });
            if (channel >= 0)
                ReadTrack(child, static_cast<AnimationChannel>(channel), state);
            else if (kind == "sprites" || kind == "sequence")
                ReadSprites(child, state);
            else if (kind == "event")
                state.events.push_back({child.attribute("at").as_float(), child.attribute("value").as_int()});
            else if (kind == "to")
                ReadTransition(child, state.transitions);
        }
        state.length = element.attribute("length").as_float(state.length);
        if (state.length < 0) Fail(element, "has a negative length");
        const auto waitsForEnd = [](const AnimationTransition& transition) { return transition.atEnd; };
        state.moves = !state.tracks.empty() || !state.events.empty() ||
                      std::any_of(state.transitions.begin(), state.transitions.end(), waitsForEnd);
    }

    void ReadSprites(pugi::xml_node element, AnimationState& state) {
        AnimationSprites sprites{NodeIndex(element), ExpandNames(element.attribute("names").value()),
                                 std::string_view(element.name()) == "sequence"};
        if (sprites.names.empty()) return Fail(element, "names no sprites");
        const float rate = std::max(0.1f, element.parent().attribute("rate").as_float(10));
        if (!sprites.areSequences)
            state.length = std::max(state.length, static_cast<float>(sprites.names.size()) / rate);
        state.sprites.push_back(std::move(sprites));
    }

    void ReadTrack(pugi::xml_node element, AnimationChannel channel, AnimationState& state) {
        AnimationTrack track{NodeIndex(element), channel, {}};
        for (const auto word : SplitWords(element.attribute("keys").value())) {
            const auto colon = std::min(word.find(':'), word.size());
            AnimationTrack::Key key{};
            if (colon == word.size() || !FromText(word.substr(0, colon), key.at) ||
                !FromText(word.substr(colon + 1), key.value))
                return Fail(element, "cannot read the key \"" + std::string(word) + "\"");
            if (key.at < (track.keys.empty() ? 0 : track.keys.back().at))
                return Fail(element, "goes back in time at the key \"" + std::string(word) + "\"");
            state.length = std::max(state.length, key.at);
            track.keys.push_back(key);
        }
        const auto ease = SplitWords(element.attribute("ease").as_string("Linear"));
        if (track.keys.empty() || ease.empty() || !FromText(ease[0], track.curve) ||
            (ease.size() > 1 && !FromText(ease[1], track.direction)))
            return Fail(element, "needs keys, and an ease like \"Quad Out\"");
        state.tracks.push_back(std::move(track));
    }

    void ReadTransition(pugi::xml_node element, std::vector<AnimationTransition>& list) {
        const std::string_view name = element.attribute("state").value();
        const int state = IndexOf(m_Graph->states, [&](const auto& other) { return other.name == name; });
        if (state < 0) return Fail(element, "unknown state \"" + std::string(name) + "\"");
        AnimationTransition transition{state, std::string_view(element.attribute("at").value()) == "end", {}};
        for (std::string_view word : SplitWords(element.attribute("when").value())) {
            AnimationCondition condition{-1, AnimationCondition::IsTrue};
            if (word.starts_with('!')) {
                condition.test = AnimationCondition::IsFalse;
                word.remove_prefix(1);
            } else if (const auto sign = word.find_first_of("<>"); sign != word.npos) {
                condition.test = word[sign] == '<' ? AnimationCondition::Below : AnimationCondition::Above;
                if (!FromText(word.substr(sign + 1), condition.limit)) Fail(element, "no number to compare with");
                word = word.substr(0, sign);
            }
            condition.parameter = m_Graph->FindParameter(AnimationId(word));
            if (condition.parameter < 0) return Fail(element, "unknown parameter \"" + std::string(word) + "\"");
            transition.conditions.push_back(condition);
        }
        if (!transition.atEnd && transition.conditions.empty())
            return Fail(element, "has neither a condition nor at=\"end\"");
        list.push_back(std::move(transition));
    }

    pugi::xml_node m_Element;
    std::string_view m_Place;
    std::shared_ptr<AnimationGraph> m_Graph = std::make_shared<AnimationGraph>();
    bool m_Failed = false;
};

}  // namespace

glm::vec2 AnimationTrack::At(float time) const {
    const auto next = std::find_if(keys.begin(), keys.end(), [time](const Key& key) { return key.at > time; });
    if (next == keys.begin()) return keys.front().value;
    const Key& from = *std::prev(next);
    if (next == keys.end()) return from.value;
    if (channel == AnimationChannel::Active) return from.value;  // on or off, nothing between
    const float share = Ease(curve, direction, (time - from.at) / (next->at - from.at));
    return from.value + (next->value - from.value) * share;
}

int AnimationGraph::FindParameter(int id) const {
    return IndexOf(parameters, [id](const Parameter& parameter) { return parameter.id == id; });
}

int AnimationGraph::FindState(int id) const {
    return IndexOf(states,
                   [id](const AnimationState& state) { return state.id == id || AnimationId(state.name) == id; });
}

bool ReadAnimationGraph(const pugi::xml_node& element, std::string_view place) {
    auto graph = GraphReader(element, place).Read();
    if (!graph) return false;
    AllGraphs()[graph->name] = std::move(graph);
    return true;
}

std::shared_ptr<const AnimationGraph> FindAnimationGraph(std::string_view name) {
    const auto found = AllGraphs().find(name);
    return found == AllGraphs().end() ? nullptr : found->second;
}
