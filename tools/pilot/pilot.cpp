#include "pilot/pilot.h"

#include <algorithm>
#include <cstdlib>
#include <fmt/format.h>
#include <fstream>
#include <glm/geometric.hpp>
#include <ranges>

#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/game/global_static_param.h"
#include "core/packages/package_places.h"
#include "core/packages/pool_resources.h"
#include "core/platform/app_folders.h"
#include "core/platform/device.h"
#include "core/scenes/scene_change_manager.h"
#include "data/excel.h"
#include "engine/base/text/json.h"
#include "engine/base/text/log.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/canvas_walk.h"
#include "engine/stage/text/label.h"
#include "pilot/prepared_games.h"
#include "ports/upward_port.h"
#include "program/frame_pacer.h"
#include "program/start_game.h"
#include "saving/m_save_load.h"
#include "saving/slot_store.h"
#include "script/scp_controller.h"
#include "script/select_window_controller.h"
#include "tables/SceneFile.h"
#include "ui/animation/ui_animation.h"

namespace fs = std::filesystem;

namespace {

constexpr double tapPatience = 5;  // seconds

void CollectNamed(const Object& tree, std::string_view name, std::vector<Object*>& found) {
    for (const auto& child : tree.Children()) {
        if (!child->IsActive()) continue;
        if (child->Name() == name && std::ranges::find(found, child.get()) == found.end()) found.push_back(child.get());
        CollectNamed(*child, name, found);
    }
}

void KeepNth(std::vector<Object*>& objects, std::size_t index) {
    std::ranges::stable_sort(objects, {}, [](const Object* object) {
        const glm::vec2 center = Pilot::CenterOf(*object);
        return std::pair(-std::round(center.y / 8), center.x);
    });
    objects = index < objects.size() ? std::vector{objects[index]} : std::vector<Object*>{};
}

std::vector<Label*> ShownLabels() {
    std::vector<Label*> labels;
    for (const Canvas* canvas : Canvas::BackToFront())
        WalkTree<true>(canvas->GetObject(), ViewOf(canvas->GetObject()),
                       [&](const Object&, Graphic& graphic, const CanvasView&) {
                           auto* label = dynamic_cast<Label*>(&graphic);
                           if (label && !label->Text().empty()) labels.push_back(label);
                       });
    return labels;
}

bool HasMovingPanel(const Object& tree) {
    if (!tree.IsActive()) return false;
    const auto* clips = tree.GetComponent<UIAnimation>();
    if (clips && clips->isAnimation() && clips->GetAnimationPlayType() != eUIAnimationPlayType::IDLE) return true;
    return std::ranges::any_of(tree.Children(), [](const auto& child) { return HasMovingPanel(*child); });
}

// The button that a label is the caption of, or else the label itself.
Object* TapTargetOf(const Label& label) {
    for (Object* object = &label.GetObject(); object; object = object->Parent())
        if (object->GetComponent<Button>()) return object;
    return &label.GetObject();
}

}  // namespace

Pilot::Pilot() {
    world.clock.SetSource([this] { return m_Now; });
    SetCurrentScreen(ScreenSize::OfWindow({1280, 720}));
}

Pilot::~Pilot() {
    if (m_Folder.empty()) return;
    world.Quit();
    if (!m_Preferences->Flush()) Log::Warning("What was changed last is not kept");
    Pool_Resources::I().Forget();
    MSaveLoad::Forget();
    Ports::ClearAll();
    fs::remove_all(m_Folder);
}

void Pilot::Fail(const std::string& why) { Log::Error("{}", why); }

void Pilot::LayOutBuiltIn(const Setup& setup) {
    std::string name = fs::temp_directory_path() / "pilot-XXXXXX";
    m_Folder = mkdtemp(name.data());
    AppFolders::I() = {m_Folder, "build/packages", m_Folder};
    fs::copy_file("content/start/SystemDefine.json", m_Folder / "SystemDefine.json");
    fs::create_symlink(fs::absolute(PackagePlaces::Shipped() / "start"), m_Folder / "start");
    fs::create_symlink(GAME_FONT, m_Folder / fs::path(GAME_FONT).filename());
    std::ofstream(m_Folder / "settings.json") << Json::Write(BuildSettings{.debugScene = setup.debugScene});
    SystemDefine::Reload();
}

void Pilot::Start(const Setup& setup) {
    LayOutBuiltIn(setup);
    SystemDefine::I().SetSystemDefineData("DEBUG_MODE", setup.debugMode);
    if (setup.playerFolder.empty())
        m_Preferences.emplace();
    else
        m_Preferences.emplace(setup.playerFolder / "preferences.db", CanReadStored);
    MSaveLoad::Forget();
    TheDevice().isJapanese = [language = setup.language] { return language == Language::JP; };
    if (const auto problem = StartGame(world); !problem.empty()) return Fail(problem);
    const auto isInTestScene = [&] { return !setup.debugScene.empty() && world.IsSceneLoaded(setup.debugScene); };
    if (WaitUntil([&] { return Find("Touch") || isInTestScene(); }, "the first scene")) Settle();
}

void Pilot::Begin(PreparedGame game) {
    if (m_Folder.empty()) Start({});
    game == PreparedGame::LateGame ? PrepareLateGame() : PrepareNewParty();
}

void Pilot::Open(std::string_view scene) {
    for (const db::SceneFile& row : Excel::I()->SceneFileDataObject.ListArray)
        if (row.SceneName == scene) GlobalParam::I()->activeSceneLabel = row.SceneFileLabel;
    auto& changer = *SceneChangeManager::I();
    WaitUntil([&] { return changer.isIdle() || changer.isFadeWait(); }, "the last scene change to end");
    GameSystem::I()->SetEscapeCallback(nullptr);
    changer.SceneChange(scene, false);
    Settle();
}

double Pilot::WaitForFrame(double seconds) { return FramePacer::LengthOf(seconds); }

void Pilot::Frames(int count, double seconds) {
    for (int i = 0; i < count; ++i) {
        const double passed = WaitForFrame(seconds);
        m_Now += passed;
        const auto start = std::chrono::steady_clock::now();
        world.Frame(passed);
        m_LastFrameTime = std::chrono::steady_clock::now() - start;
        AfterFrame();
    }
}

bool Pilot::WaitUntil(const std::function<bool()>& condition, std::string_view what, double seconds) {
    for (const double end = m_Now + seconds; !condition(); Frames(1)) {
        if (m_Now < end) continue;
        Fail(fmt::format("Waited {} s in vain for {}. Shown: {}", seconds, what, fmt::join(ShownTexts(), " | ")));
        return false;
    }
    return true;
}

bool Pilot::WaitFor(std::string_view path, double seconds) {
    return WaitUntil([&] { return Find(path) != nullptr; }, path, seconds);
}

bool Pilot::Settle() {
    int calmFrames = 0;
    const auto isCalm = [&] {
        const auto* changer = SceneChangeManager::Find();
        calmFrames = changer && changer->isIdle() && controls.input.IsGateOpen() ? calmFrames + 1 : 0;
        return calmFrames > 3;
    };
    if (!WaitUntil(isCalm, "the screen to accept input")) return false;
    // Some marks move for ever, so this wait has a limit that is no failure.
    const auto isMoving = [&](const std::string& scene) {
        const Object* root = world.FindScene(scene);
        return root && HasMovingPanel(*root);
    };
    for (int i = 0; i < 45 && std::ranges::any_of(world.LoadedScenes(), isMoving); ++i) Frames(1);
    return true;
}

glm::vec2 Pilot::CenterOf(const Object& object) {
    return FromLocal(object, Rect::Around(object.place.pivot, object.Size()).Center());
}

bool Pilot::CanTap(const Object& object) {
    if (!Input::Current().IsGateOpen()) return false;
    const auto hits = HitList(CenterOf(object));
    if (hits.empty()) return false;
    // A hidden button lets the tap through to its parent. Other objects are reached through the one that holds them.
    return hits.front()->IsInside(object) || (!object.GetComponent<Button>() && object.IsInside(*hits.front()));
}

bool Pilot::TapFirst(const std::function<std::vector<Object*>()>& candidates, std::string_view what) {
    // The target must hold still for a frame: a panel that is sliding in would be elsewhere at the release.
    std::optional<glm::vec2> point;
    const auto isReady = [&] {
        const auto objects = candidates();
        const auto target = std::ranges::find_if(objects, [](const Object* object) { return CanTap(*object); });
        const auto before = std::exchange(point, std::nullopt);
        if (target != objects.end()) point = CenterOf(**target);
        return point && before && glm::distance(*point, *before) < 3;
    };
    if (!WaitUntil(isReady, fmt::format("\"{}\" to take a tap", what), tapPatience)) return false;
    TapAt(*point);
    return true;
}

bool Pilot::Tap(std::string_view path) {
    return TapFirst([&] { return FindAll(path); }, path);
}

bool Pilot::TapText(std::string_view text) {
    const auto candidates = [&] {
        std::vector<Object*> exact, partial;
        for (const Label* label : ShownLabels())
            if (label->Text().find(text) != std::string::npos)
                (label->Text() == text ? exact : partial).push_back(TapTargetOf(*label));
        exact.insert(exact.end(), partial.begin(), partial.end());
        return exact;
    };
    return TapFirst(candidates, text);
}

void Pilot::TapAt(glm::vec2 point) { Drag(point, point); }

void Pilot::Drag(glm::vec2 from, glm::vec2 to, int restFrames) {
    constexpr int steps = 8;
    controls.input.Press(0, from);
    Frames(1);
    for (int i = 1; i <= steps && from != to; ++i) {
        controls.input.Move(0, glm::mix(from, to, static_cast<float>(i) / steps));
        Frames(1);
    }
    Frames(restFrames);
    controls.input.Release(0, to);
    Frames(3);
}

void Pilot::HoldStick(glm::vec2 direction, int frames) {
    controls.input.SetStick(direction);
    Frames(frames);
    controls.input.SetStick({0, 0});
}

void Pilot::PressBack() {
    Settle();
    controls.input.PressBack();
    Frames(2);
}

bool Pilot::ReadScript(double seconds) {
    const auto tapUntilOver = [&] {
        if (!ScpController::I()->isEnable()) return true;
        const auto* choice = SelectWindowController::Find();
        const auto* answer = choice ? choice->GetObject().GetComponentInChildren<Button>() : nullptr;
        const bool canAnswer = answer && answer->IsRunning() && CanTap(answer->GetObject());
        TapAt(canAnswer ? CenterOf(answer->GetObject()) : glm::vec2(0, -260));
        return false;
    };
    return WaitUntil(tapUntilOver, "the script to end", seconds);
}

std::vector<Object*> Pilot::FindAll(std::string_view path) const {
    std::vector<Object*> found;
    for (const std::string& scene : world.LoadedScenes())
        if (Object* root = world.FindScene(scene)) found.push_back(root);
    for (const auto piece : std::views::split(path, '/')) {
        const std::string_view step(piece.begin(), piece.end());
        const auto mark = step.find('#');
        for (const Object* tree : std::exchange(found, {})) CollectNamed(*tree, step.substr(0, mark), found);
        if (mark != step.npos) KeepNth(found, std::stoul(std::string(step.substr(mark + 1))));
    }
    return found;
}

Object* Pilot::Find(std::string_view path) const {
    const auto found = FindAll(path);
    return found.empty() ? nullptr : found.front();
}

std::string Pilot::TextOf(std::string_view path) const {
    const auto labels = ShownLabels();
    for (const Object* object : FindAll(path))
        for (const Label* label : labels)
            if (label->GetObject().IsInside(*object)) return label->Text();
    return {};
}

std::vector<std::string> Pilot::ShownTexts() const {
    std::vector<std::string> texts;
    for (const Label* label : ShownLabels()) texts.push_back(label->Text());
    return texts;
}

bool Pilot::Shows(std::string_view part) const {
    return std::ranges::any_of(ShownLabels(),
                               [&](const Label* label) { return label->Text().find(part) != part.npos; });
}

const std::string& Pilot::Scene() const { return SceneChangeManager::I()->GetNowScene(); }

void Pilot::SwitchLanguage(Language language) {
    SetCurrentLanguage(language);
    if (auto* game = GlobalParam::Find()) {
        GlobalStaticParam::SaveLanguage({language});  // or the next map would bring the old one back
        game->UpdateLanguageObject();
    }
}
