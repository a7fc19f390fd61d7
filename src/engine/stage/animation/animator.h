#pragma once

#include "engine/base/objects/callback.h"
#include "engine/base/objects/component.h"
#include "engine/base/objects/place.h"
#include "engine/stage/animation/animation_graph.h"
#include "engine/stage/canvas/graphic.h"
#include "engine/stage/render/assets.h"

class AlphaGroup;

// Plays an animation graph on the objects below it. A wait for its end never hangs: without a graph, or switched off,
// it counts as finished.
class Animator final : public Component {
public:
    Subscribers<const AnimationState&> onEnter, onLeave;
    Subscribers<int> onEvent;
    float speed = 1;

    // Each takes a name or its hash, AnimationId(name). Unknown ones are ignored.
    void SetFloat(int id, float value);
    void SetFloat(std::string_view name, float value) { SetFloat(AnimationId(name), value); }
    void SetBool(int id, bool value) { SetFloat(id, value ? 1.0f : 0.0f); }
    void SetBool(std::string_view name, bool value) { SetBool(AnimationId(name), value); }
    void SetTrigger(int id) { SetFloat(id, 1); }  // stays set until a transition uses it up
    void SetTrigger(std::string_view name) { SetTrigger(AnimationId(name)); }
    void ResetTrigger(std::string_view name) { SetFloat(AnimationId(name), 0); }
    float GetFloat(int id) const;
    float GetFloat(std::string_view name) const { return GetFloat(AnimationId(name)); }
    bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }

    // Enters a state within the call, at a share of its length. False, and nothing changes, where there is none.
    bool Play(int state, float from = 0);
    bool Play(std::string_view state, float from = 0);
    void Play();  // the first state, from its start
    void Stop();  // rests on the first picture of the first state
    bool IsPlaying() const { return NormalizedTime() < 1 || (m_Graph && IsRunning() && !m_Stopped && Current().loop); }

    int CurrentState() const { return m_Graph ? Current().id : 0; }  // AnimationId("Base Layer.wait")
    float NormalizedTime() const;                                    // 1 is its end; loops go on counting

    // Restarts with another graph or figure; not from its own listeners.
    void SetGraph(std::string_view name, SheetPtr figure = nullptr);

    void OnAwake() override { SetGraph(m_GraphName, m_Figure); }
    void OnEnable() override;

    void Fields(auto& f) {
        f("graph", m_GraphName);
        f("figure", m_Figure);
        f("speed", speed);
        f("stopped", m_Stopped);
        f("restarts", m_Restarts);
        f("onEvent", onEvent);
    }

private:
    struct Node {
        Ref<Object> object;
        Place rest;
        Ref<AlphaGroup> group;
        Ref<Graphic> graphic;
        float restAlpha = 1;
        bool restActive = true;
        bool mirrored = false;
    };
    // What one node shows in the current state and look.
    struct Pictures {
        int node;
        std::vector<SpritePtr> list;
        std::vector<float> until;  // seconds
        bool loops = false;        // by themselves, however long the state is
        int shown = -1;
    };

    const AnimationState& Current() const { return m_Graph->states[m_State]; }
    void Wake();
    bool Step();
    void Enter(int state, float from);
    void Advance(float seconds);
    bool FollowTransition(const std::vector<AnimationTransition>& transitions);
    bool Holds(const AnimationTransition& transition) const;
    void ChooseLook();
    void Pose();
    void ChoosePictures();
    static void Mirror(Node& node, bool mirrored);
    void Show(Pictures& pictures, float time);
    void Write(const AnimationTrack& track, glm::vec2 value);
    void Rest(const AnimationTrack& track);

    std::string m_GraphName;
    SheetPtr m_Figure;
    std::shared_ptr<const AnimationGraph> m_Graph;
    std::vector<float> m_Values;  // of the graph's parameters
    std::vector<Node> m_Nodes;
    std::vector<Pictures> m_Pictures;
    int m_State = 0, m_Look = -1;
    float m_Length = 0;       // of the current state, seconds
    float m_Time = 0;         // seconds in the current state
    bool m_Fresh = true;      // the state has not been shown yet
    bool m_Still = true;      // nothing can change until somebody calls
    bool m_Turned = false;    // the direction has changed
    bool m_Stopped = false;   // by Stop
    bool m_Restarts = false;  // plays from the start whenever it is switched on
    bool m_Announced = false;
};
