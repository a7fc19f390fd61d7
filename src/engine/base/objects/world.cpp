#include "engine/base/objects/world.h"

#include <algorithm>

#include "engine/base/text/log.h"

namespace {

World* g_Current = nullptr;

// Scenes are built in slices of this much real time a frame.
constexpr double loadSlice = 0.008;
constexpr double fixedStep = 0.02;

template <class F>
void ForEachObject(Object& tree, const F& visit) {
    visit(tree);
    for (const auto& child : tree.Children()) ForEachObject(*child, visit);
}

std::vector<Ref<Component>> ComponentsOf(Object& tree) {
    std::vector<Ref<Component>> components;
    ForEachObject(tree, [&](Object& object) {
        for (const auto& component : object.Components()) components.emplace_back(component.get());
    });
    return components;
}

}  // namespace

World::World() {
    g_Current = this;
    m_ActiveScene = &AddScene("");
}

World::~World() {
    if (!m_HasQuit) Quit();
    g_Current = nullptr;
}

World& World::Current() { return *g_Current; }
bool World::Exists() { return g_Current != nullptr; }

World::Scene& World::AddScene(std::string_view name) {
    auto scene = std::make_unique<Scene>();
    scene->name = name;
    scene->root = std::make_unique<Object>(scene->name);
    scene->root->m_Awake = scene->root->m_ActiveInHierarchy = true;
    m_Scenes.push_back(std::move(scene));
    return *m_Scenes.back();
}

void World::Frame(double seconds) {
    clock.Advance(seconds);
    RunPhase(Phase::Input);
    RunPhase(Phase::Scroll);
    RunStarts();
    RunFixedSteps();
    RunPhase(Phase::Contacts);
    RunStarts();
    const auto runAll = [](std::vector<Component*>& list, void (Component::*hook)()) {
        const std::size_t count = list.size();  // one made during the run waits for the next frame
        for (std::size_t i = 0; i < count; ++i)
            if (IsReady(*list[i])) (list[i]->*hook)();
    };
    runAll(m_Updates, &Component::Update);
    routines.StepAll();
    RunPhase(Phase::Animation);
    runAll(m_LateUpdates, &Component::LateUpdate);
    RunPhase(Phase::Timeline);
    RunPhase(Phase::Draw);
    FreeTheDead();
    ContinueLoading();
}

void World::OnPhase(Phase phase, std::function<void()> step) {
    m_Phases[static_cast<int>(phase)].push_back(std::move(step));
}

void World::RunPhase(Phase phase) {
    for (const auto& step : m_Phases[static_cast<int>(phase)]) step();

    auto& stepped = m_Stepped[static_cast<int>(phase)];
    for (std::size_t i = 0, count = stepped.size(); i < count; ++i) {
        Component* component = stepped[i].component;
        const bool goesOn = component && (!component->m_Running || stepped[i].step(*component));
        if (!goesOn) stepped[i].step = nullptr;
    }
    std::erase_if(stepped, [](const Stepped& entry) { return !entry.step; });
}

// Starts it first if that is due. Its own Start may switch it off or destroy it.
bool World::IsReady(Component& component) {
    const auto runs = [&component] { return component.m_Running && component.GetLife().Alive(); };
    if (runs() && !std::exchange(component.m_Started, true)) component.Start();
    return runs();
}

void World::RunStarts() {
    while (!m_Starts.empty()) {
        const auto starting = std::exchange(m_Starts, {});
        for (Component* component : starting) IsReady(*component);
    }
}

void World::RunFixedSteps() {
    m_FixedTime += clock.Delta();
    for (; m_FixedTime >= fixedStep; m_FixedTime -= fixedStep)
        for (std::size_t i = 0, count = m_FixedUpdates.size(); i < count; ++i)
            if (IsReady(*m_FixedUpdates[i])) m_FixedUpdates[i]->FixedUpdate();
}

Object& World::Create(std::string name, Object* parent) {
    return (parent ? *parent : ActiveScene()).AddChild(std::move(name));
}

Object* World::Instantiate(std::string_view templateName, Object* parent, std::string name) {
    const Template* source = templates.Find(templateName);
    if (source) return Instantiate(*source, parent, std::move(name));
    Log::Error("There is no template \"{}\"", templateName);
    return nullptr;
}

Object* World::Instantiate(const Template& source, Object* parent, std::string name) {
    TemplateInstance copy(source);
    copy.Work();
    if (copy.Failed()) return nullptr;
    auto made = copy.Take();
    Object& object = *made;
    if (!name.empty()) object.SetName(std::move(name));
    object.m_Parent = parent ? parent : &ActiveScene();
    object.m_Parent->m_Children.push_back(std::move(made));
    if (object.m_Parent->m_Awake) Wake(object);
    return object.GetLife().Alive() ? &object : nullptr;
}

// Active flags first, so that creation hooks can start routines; then the creation hooks; then everything runs.
void World::Wake(Object& tree) {
    const auto components = ComponentsOf(tree);
    ForEachObject(tree, [](Object& object) { object.m_Awake = true; });
    std::vector<Ref<Component>> changed;
    tree.MarkActive(changed);
    for (const auto& component : components)
        if (!component->MayWake()) Destroy(component.Get());
    for (const auto& component : components)
        if (component && !component->m_Awake) WakeComponent(*component);
}

void World::WakeComponent(Component& component) {
    if (!component.MayWake()) return Destroy(&component);
    const Life life = component.GetLife();
    component.m_Awake = true;
    if (component.m_Hooks & HookFixedUpdate) m_FixedUpdates.push_back(&component);
    if (component.m_Hooks & HookUpdate) m_Updates.push_back(&component);
    if (component.m_Hooks & HookLateUpdate) m_LateUpdates.push_back(&component);
    component.OnAwake();
    if (life.Alive()) component.SetRunning(component.m_Enabled && component.m_Object->IsActiveInHierarchy());
}

void World::RunDestroyHooks(Object& tree) {
    ForEachObject(tree, [](Object& object) { object.m_Dying = true; });
    std::vector<Ref<Component>> own, lent;
    const std::function<void(Object&, bool)> collect = [&](Object& object, bool isLent) {
        isLent = isLent || object.lent;
        for (const auto& component : object.Components()) (isLent ? lent : own).emplace_back(component.get());
        for (const auto& child : object.Children()) collect(*child, isLent);
    };
    collect(tree, false);
    for (const auto* list : {&own, &lent})
        for (const auto& component : *list) {
            if (!component || !component->m_Awake || !component->m_Object->IsInside(tree)) continue;
            component->SetRunning(false);
            component->OnDestroy();
        }
}

// What the hooks have not moved out is dead from here on.
void World::Bury(Object& tree) {
    ForEachObject(tree, [](Object& object) {
        for (const auto& component : object.m_Components) component->EndLife();
        object.EndLife();
    });
}

void World::Destroy(Object* object) {
    if (!object || !object->GetLife().Alive() || object->m_Dying) return;
    if (!object->m_Parent) return Log::Error("\"{}\" is a scene: unload it", object->Name());
    RunDestroyHooks(*object);
    Bury(*object);
    m_DeadObjects.push_back(object->Detach());
}

void World::Destroy(Component* component) {
    if (!component || !component->GetLife().Alive()) return;
    component->SetRunning(false);
    if (component->m_Awake) component->OnDestroy();
    component->EndLife();
    auto& siblings = component->m_Object->m_Components;
    const auto own =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& c) { return c.get() == component; });
    m_DeadComponents.push_back(std::move(*own));
    siblings.erase(own);
}

void World::DestroyAfter(Object* object, double seconds) { m_Doomed.push_back({object, clock.Time() + seconds}); }

void World::FreeTheDead() {
    for (std::size_t i = 0; i < m_Doomed.size(); ++i)
        if (m_Doomed[i].at <= clock.Time()) Destroy(m_Doomed[i].object);
    std::erase_if(m_Doomed, [](const Doomed& doomed) { return !doomed.object; });

    const bool somebodyDied = !m_DeadObjects.empty() || !m_DeadComponents.empty();
    routines.Sweep(somebodyDied);
    if (!somebodyDied) return;
    for (auto* list : {&m_Starts, &m_FixedUpdates, &m_Updates, &m_LateUpdates})
        std::erase_if(*list, [](const Component* component) { return !component->GetLife().Alive(); });
    const auto components = std::exchange(m_DeadComponents, {});
    const auto objects = std::exchange(m_DeadObjects, {});
}

SceneOperation World::LoadScene(std::string_view name) {
    auto state = std::make_shared<SceneOperation::State>();
    const Template* source = templates.Find(name);
    if (!source) {
        Log::Error("There is no scene \"{}\"", name);
        state->done = state->failed = true;
        return SceneOperation(state);
    }
    Scene& scene = AddScene(name);
    scene.root->m_Awake = scene.root->m_ActiveInHierarchy = false;
    scene.building = std::make_unique<TemplateInstance>(*source);
    scene.load = state;
    return SceneOperation(state);
}

void World::ContinueLoading() {
    for (const auto& unload : std::exchange(m_Unloads, {})) unload->done = true;
    const double began = clock.RealTime();
    for (std::size_t i = 0; i < m_Scenes.size(); ++i) {
        Scene& scene = *m_Scenes[i];
        if (!scene.building) continue;
        if (!scene.building->Work([&] { return clock.RealTime() - began > loadSlice; })) return;
        const auto load = std::exchange(scene.load, nullptr);
        const auto building = std::exchange(scene.building, nullptr);
        load->failed = building->Failed();
        if (building->Failed()) {
            m_Scenes.erase(m_Scenes.begin() + static_cast<std::ptrdiff_t>(i--));
        } else {
            auto made = building->Take();
            Object& top = *made;
            top.m_Parent = scene.root.get();
            scene.root->m_Children.push_back(std::move(made));
            scene.root->m_Awake = scene.root->m_ActiveInHierarchy = true;
            clock.MarkSceneLoaded();
            Wake(top);
        }
        load->done = true;
    }
}

SceneOperation World::UnloadScene(std::string_view name) {
    auto state = std::make_shared<SceneOperation::State>();
    const auto found = std::find_if(m_Scenes.begin(), m_Scenes.end(), [&](const auto& s) { return s->name == name; });
    if (found == m_Scenes.end() || name.empty()) {
        Log::Error("No scene \"{}\" is loaded", name);
        state->done = state->failed = true;
        return SceneOperation(state);
    }
    const auto scene = std::move(*found);
    m_Scenes.erase(found);
    if (m_ActiveScene == scene.get()) m_ActiveScene = m_Scenes.front().get();
    if (scene->load) scene->load->done = scene->load->failed = true;
    RunDestroyHooks(*scene->root);
    Bury(*scene->root);
    m_DeadObjects.push_back(std::move(scene->root));
    m_Unloads.push_back(state);
    return SceneOperation(state);
}

Object* World::FindScene(std::string_view name) const {
    for (const auto& scene : m_Scenes)
        if (scene->name == name && !scene->building) return scene->root.get();
    return nullptr;
}

bool World::IsSceneLoaded(std::string_view name) const { return FindScene(name) != nullptr; }

std::vector<std::string> World::LoadedScenes() const {
    std::vector<std::string> names;
    for (const auto& scene : m_Scenes)
        if (!scene->name.empty()) names.push_back(scene->name);
    return names;
}

bool World::SetActiveScene(std::string_view name) {
    for (const auto& scene : m_Scenes)
        if (scene->name == name && !scene->building) {
            m_ActiveScene = scene.get();
            return true;
        }
    return false;
}

Object& World::ActiveScene() const { return *m_ActiveScene->root; }

Object* World::FindObject(std::string_view name) const {
    const std::function<Object*(const Object&)> search = [&](const Object& tree) -> Object* {
        for (const auto& child : tree.Children()) {
            if (!child->IsActiveInHierarchy()) continue;
            if (child->Name() == name) return child.get();
            if (Object* found = search(*child)) return found;
        }
        return nullptr;
    };
    for (const auto& scene : m_Scenes)
        if (Object* found = search(*scene->root)) return found;
    return nullptr;
}

void World::NotifyPause(bool paused) {
    for (const auto& component : AllRunning())
        if (component) component->OnPause(paused);
}

void World::NotifyFocus(bool focused) {
    for (const auto& component : AllRunning())
        if (component) component->OnFocus(focused);
}

std::vector<Ref<Component>> World::AllRunning() const {
    std::vector<Ref<Component>> all;
    for (const auto& scene : m_Scenes)
        for (const auto& component : ComponentsOf(*scene->root))
            if (component->IsRunning()) all.push_back(component);
    return all;
}

void World::Quit() {
    m_HasQuit = true;
    for (const auto& component : AllRunning())
        if (component) component->OnQuit();
    while (m_Scenes.size() > 1) UnloadScene(m_Scenes.back()->name);
    while (!ActiveScene().Children().empty()) Destroy(ActiveScene().Children().back().get());
    routines.Clear();
    FreeTheDead();
}

std::size_t World::CountObjects() const {
    std::size_t count = 0;
    for (const auto& scene : m_Scenes)
        ForEachObject(*scene->root, [&](Object& object) { count += object.Parent() != nullptr; });
    return count;
}
