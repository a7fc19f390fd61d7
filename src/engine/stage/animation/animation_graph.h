#pragma once

#include <glm/vec2.hpp>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/easing.h"
#include "engine/base/templates/template.h"

// States and parameters are addressed by name, or faster by the hash of their name.
constexpr int AnimationId(std::string_view name) {
    unsigned hash = 2166136261u;
    for (const char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
    return static_cast<int>(hash);
}

enum class AnimationChannel { Position, Scale, Rotation, Alpha, Active };

// How a node moves in one state: position and rotation are added to its rest pose; scale and alpha are factors.
struct AnimationTrack {
    struct Key {
        float at;
        glm::vec2 value;
    };
    int node;
    AnimationChannel channel;
    std::vector<Key> keys;
    EasingCurve curve = EasingCurve::Linear;
    EasingDirection direction = EasingDirection::InOut;

    glm::vec2 At(float time) const;
};

// "@" in a name is replaced by the look.
struct AnimationSprites {
    int node;
    std::vector<std::string>
        names;  // shown for equal times; or sequences of the figure, of which the first known plays
    bool areSequences;
};

struct AnimationEvent {
    float at;
    int value;
};

struct AnimationCondition {
    enum Test { IsTrue, IsFalse, Above, Below };
    int parameter;
    Test test;
    float limit = 0;
};

struct AnimationTransition {
    int state;
    bool atEnd;                                  // only once the state has been played through
    std::vector<AnimationCondition> conditions;  // all must hold
};

struct AnimationState {
    std::string name;
    int id;        // of "Base Layer." and the name
    float length;  // seconds; 0: as long as the figure's sequences
    bool loop;
    std::vector<AnimationSprites> sprites{};
    std::vector<AnimationTrack> tracks{};
    std::vector<AnimationEvent> events{};
    std::vector<AnimationTransition> transitions{};
    bool moves = false;  // false: but for its sprites nothing changes by itself
};

// The direction of a picture. Those with an east side serve the west mirrored, unless that has one of its own.
struct AnimationLook {
    std::string name;
    glm::vec2 direction;
    bool mirrored;
};

// What an Animator plays, shared by all figures of a kind:
//
//     <graph name="figure" looks="s e n">
//         <float name="Direction_X"/><float name="Direction_Y" value="-1"/><bool name="isWalk"/><trigger name="Open"/>
//         <state name="wait" rate="4" loop="true">                 or length="0.8": the sprites share it
//             <sprites node="Body" names="wait_@_{1..4}"/>         of the figure's sheet, else of the atlases
//             <to state="walk" when="isWalk"/>
//         </state>
//         <state name="attack">
//             <sequence node="Body" names="attack_@ attack"/>      with the times from the sheet
//             <position node="Body" keys="0:0,0 0.2:24,0 0.5:0,0" ease="Quad Out"/>    scale, rotation, alpha, active
//             <event at="0.2" value="31"/>
//             <to state="wait" at="end"/>
//         </state>
//         <any><to state="open" when="Open !isWalk Speed>0.5"/></any>
//     </graph>
//
// The first state is the one it begins with. A float named "Speed" is a factor on all times; "Direction_X" and
// "Direction_Y" choose the look.
struct AnimationGraph {
    struct Parameter {
        std::string name;
        int id;
        bool isTrigger;
        float value;
    };

    std::string name;
    std::vector<std::string> nodes;  // paths from the animator's object; "." is itself
    std::vector<Parameter> parameters;
    std::vector<AnimationState> states;
    std::vector<AnimationTransition> fromAny;
    std::vector<AnimationLook> looks;

    int FindParameter(int id) const;  // -1: none
    int FindState(int id) const;      // by the name's number, with or without "Base Layer."
};

// Graphs are among the templates of a file, or in one of their own.
bool ReadAnimationGraph(const pugi::xml_node& element, std::string_view place);
std::shared_ptr<const AnimationGraph> FindAnimationGraph(std::string_view name);  // null for an unknown one
