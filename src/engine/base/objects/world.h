#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/objects/clock.h"
#include "engine/base/objects/object.h"
#include "engine/base/objects/routine.h"
#include "engine/base/templates/template.h"

// The places in a frame where other layers hook in; components, routines and scenes are stepped by the world itself.
enum class Phase {
    Input,      // touches sampled, canvas events and their handlers
    Scroll,     // scroll views
    Contacts,   // after the fixed steps: leave, enter, stay
    Animation,  // after the routines: walkers, animation graphs, clips
    Timeline,   // after the late updates
    Draw,       // layout, drawing
    Count
};

// A scene that is being loaded or unloaded.
class SceneOperation {
public:
    bool IsDone() const { return !m_State || m_State->done; }
    bool Failed() const { return m_State && m_State->failed; }

    struct State {
        bool done = false, failed = false;
    };
    explicit SceneOperation(std::shared_ptr<State> state = nullptr) : m_State(std::move(state)) {}

private:
    std::shared_ptr<State> m_State;
};

// The scenes with their objects, the clocks and the running routines. There is one world at a time.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    static World& Current();
    static bool Exists();

    // Runs one frame of the given length in seconds of real time.
    void Frame(double seconds);
    void OnPhase(Phase phase, std::function<void()> step);

    // For work that only a few components have at a time: calls `bool Method()` in this phase of every frame in which
    // the component runs, until it returns false. One added during the phase begins in the next frame.
    template <auto Method, class T>
    void StepInPhase(Phase phase, T& component) {
        m_Stepped[static_cast<int>(phase)].push_back(
            {&component, [](Component& target) { return (static_cast<T&>(target).*Method)(); }});
    }

    // Several scenes can be loaded at once. Loading takes one frame or more; the creation hooks run once all objects
    // exist.
    SceneOperation LoadScene(std::string_view name);
    SceneOperation UnloadScene(std::string_view name);
    bool IsSceneLoaded(std::string_view name) const;
    std::vector<std::string> LoadedScenes() const;  // in load order, those on their way in too
    bool SetActiveScene(std::string_view name);     // where new objects go
    Object& ActiveScene() const;
    Object* FindScene(std::string_view name) const;

    // A new object, or a copy of a template; without a parent in the active scene. Null for an unknown or broken
    // template.
    Object& Create(std::string name, Object* parent = nullptr);
    Object* Instantiate(std::string_view templateName, Object* parent = nullptr, std::string name = {});
    Object* Instantiate(const Template& source, Object* parent = nullptr, std::string name = {});

    // All destroy hooks of the tree run within the call and may move objects out of it. The rest is gone at once for
    // every test, step and drawing; its memory lasts until the frame ends.
    void Destroy(Object* object);
    void Destroy(Component* component);
    void DestroyAfter(Object* object, double seconds);  // of scaled time

    // The first active one in all scenes, in load order; null where there is none.
    template <class T>
    T* Find() const {
        for (const auto& scene : m_Scenes)
            if (auto* found = FindActive<T>(*scene->root)) return found;
        return nullptr;
    }
    Object* FindObject(std::string_view name) const;

    void NotifyPause(bool paused);
    void NotifyFocus(bool focused);
    void AskToQuit() { m_WantsToQuit = true; }  // from within the game: its loop ends after this frame
    bool WantsToQuit() const { return m_WantsToQuit; }
    void Quit();  // the quit hooks, then the end of everything

    std::size_t CountObjects() const;

    Clock clock;
    Routines routines;
    TemplateStore templates;

private:
    friend class Object;
    friend class Component;

    struct Scene {
        std::string name;
        std::unique_ptr<Object> root;
        std::unique_ptr<TemplateInstance> building;  // while it is loaded
        std::shared_ptr<SceneOperation::State> load;
    };
    struct Stepped {
        Ref<Component> component;
        bool (*step)(Component&);
    };
    struct Doomed {
        Ref<Object> object;
        double at;
    };

    template <class T>
    static T* FindActive(const Object& tree) {
        if (!tree.IsActiveInHierarchy()) return nullptr;
        if (auto* found = tree.GetComponent<T>()) return found;
        for (const auto& child : tree.Children())
            if (auto* found = FindActive<T>(*child)) return found;
        return nullptr;
    }

    Scene& AddScene(std::string_view name);
    void ContinueLoading();
    void Wake(Object& tree);
    void WakeComponent(Component& component);
    void RunDestroyHooks(Object& tree);
    void Bury(Object& tree);
    std::vector<Ref<Component>> AllRunning() const;
    static bool IsReady(Component& component);
    void RunStarts();
    void RunFixedSteps();
    void RunPhase(Phase phase);
    void FreeTheDead();

    std::vector<std::unique_ptr<Scene>> m_Scenes;
    Scene* m_ActiveScene = nullptr;
    std::array<std::vector<std::function<void()>>, static_cast<int>(Phase::Count)> m_Phases;
    std::array<std::vector<Stepped>, static_cast<int>(Phase::Count)> m_Stepped;

    std::vector<Component*> m_Starts, m_FixedUpdates, m_Updates,
        m_LateUpdates;  // destroyed ones are removed at the end of the frame
    std::vector<Doomed> m_Doomed;
    std::vector<std::unique_ptr<Object>> m_DeadObjects;
    std::vector<std::unique_ptr<Component>> m_DeadComponents;
    std::vector<std::shared_ptr<SceneOperation::State>> m_Unloads;
    double m_FixedTime = 0;  // game time that the fixed steps have not caught up with
    bool m_WantsToQuit = false, m_HasQuit = false;
};
