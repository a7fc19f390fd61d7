#include "studio.h"

#include <algorithm>
#include <cstdlib>
#include <fmt/core.h>

#include "engine/stage/canvas/canvas.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/canvas/layout_check.h"
#include "engine/stage/text/font.h"
#include "steps.h"

namespace {

constexpr int shownOrder = 25;  // over a running game's scenes, under its dialogs

// Canvases in a template would be behind the backdrop.
void BringForward(const Object& tree) {
    if (auto* canvas = tree.GetComponent<Canvas>()) canvas->order = std::max(canvas->order, shownOrder);
    for (const auto& child : tree.Children()) BringForward(*child);
}

}  // namespace

void PrintUsage() {
    fmt::print(
        "shot STEP...: draws screens to PNG files without a display. Call it in the project's folder, after the "
        "content\n"
        "has been packed. Steps are carried out one after another:\n\n");
    const auto line = [](std::string_view example, std::string_view help) {
        fmt::print("  {:21} {}\n", example, help);
    };
    line("FILE.png", "draws what is there now, and lists texts and buttons that are cut off");
    line("FILE.xml", "reads more templates");
    line("NAME", "shows a template on a canvas of its own, in place of the last one");
    for (const Step& step : AllSteps()) line(step.example, step.help);
    fmt::print(
        "\nA PATH is names at any depth, such as Dialog/Yes; Row#2 is the third Row from the top.\n\n"
        "Example: shot PublisherWindow window.png lang=JP size=1560x720 window-jp.png\n"
        "         shot game=late hurt open=Town_05 top.png text=Heal settle heal.png\n");
}

void Studio::Fail(const std::string& why) {
    fmt::print(stderr, "shot: {}\n", why);
    std::fflush(stdout);
    std::_Exit(1);
}

void Studio::Do(const std::string& step) {
    const auto equals = step.find('=');
    const auto steps = AllSteps();
    const auto known = std::ranges::find(steps, std::string_view(step).substr(0, equals), &Step::Verb);
    if (known != steps.end()) return known->run(*this, equals == step.npos ? "" : step.substr(equals + 1));
    if (equals != step.npos) Fail("cannot read \"" + step + "\"");
    if (step.ends_with(".png")) return Draw(step);
    LoadLooseContent();
    if (!step.ends_with(".xml")) return Show(step);
    if (!world.templates.LoadFile(step)) Fail(step + " holds no usable templates");
}

void Studio::StartWholeGame() {
    if (m_Content) Fail("\"game\" must come before templates and scenes");
    if (!std::exchange(m_IsGameRunning, true)) Start(setup);
}

void Studio::LoadLooseContent() {
    if (m_Content || m_IsGameRunning) return;
    Font::Open(GAME_FONT);
    m_Content.emplace(world);
    SetCurrentLanguage(setup.language);
}

void Studio::Show(const std::string& templateName) {
    world.Destroy(m_Shown);
    m_Shown = &world.Create("Shown");
    m_Shown->AddComponent<Canvas>().order = shownOrder;
    Object& backdrop = world.Create("Backdrop", m_Shown);
    backdrop.place = Place::Fill();
    auto& image = backdrop.AddComponent<Image>();
    image.filled = true;
    image.takesTouches = false;
    image.color = background;
    const Object* shown = world.Instantiate(templateName, m_Shown);
    if (!shown) Fail("no usable template \"" + templateName + "\"");
    BringForward(*shown);
    // Some hide all they have until the game plays them.
    if (std::ranges::none_of(shown->Children(), [](const auto& child) { return child->IsActive(); }))
        for (const auto& child : shown->Children()) child->SetActive(true);
    Frames(2);
}

void Studio::LoadLooseScene(const std::string& name) {
    LoadLooseContent();
    const auto loading = world.LoadScene(name);
    while (!loading.IsDone()) Frames(1);
    if (loading.Failed()) Fail("no usable scene \"" + name + "\"");
    Frames(2);
}

void Studio::ShowMap(const std::string& nameAndMode) {
    if (m_IsGameRunning) Fail("\"map\" shows a map without the game; in the game use \"open\"");
    LoadLooseContent();
    const std::string name = nameAndMode.substr(0, nameAndMode.find(':'));
    m_Map.emplace(world);
    if (!m_Map->Open(name, nameAndMode.ends_with(":hard"))) Fail("no packed map \"" + name + "\"");
}

MapPreview& Studio::ShownMap() {
    if (!m_Map) Fail("\"map\" must come first");
    return *m_Map;
}

glm::vec2 Studio::PointOf(const std::string& text) {
    if (text.find(',') != text.npos) return Parse<glm::vec2>(text);
    WaitFor(text, 5);
    return CenterOf(*Find(text));
}

void Studio::Draw(const std::string& file) {
    if (!m_Photographer.Save(file)) Fail(file + " cannot be written");
    const Painter& picture = m_Photographer.LastPicture();
    fmt::print("{}: {} x {}, {} batches, {} vertices\n", file, CurrentScreen().window.x, CurrentScreen().window.y,
               picture.Batches().size(), picture.Vertices().size());
    for (const auto& fault : FindLayoutFaults()) fmt::print("  {}\n", fault);
}
