// Draws templates, scenes and running screens to PNG files: see `shot` without arguments.

#include <cstdlib>
#include <filesystem>
#include <fmt/core.h>
#include <gdk-pixbuf/gdk-pixbuf.h>
#include <optional>

#include "core/platform/app_folders.h"
#include "core/platform/device.h"
#include "core/game/global_param.h"
#include "core/packages/pool_resources.h"
#include "engine/base/language.h"
#include "engine/base/preferences.h"
#include "engine/base/text_values.h"
#include "engine/base/world.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/input/controls.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/canvas/layout_check.h"
#include "engine/stage/render/painter.h"
#include "engine/stage/render/renderer.h"
#include "engine/stage/render/target.h"
#include "engine/stage/render/window.h"
#include "loose_content.h"
#include "program/start_game.h"

namespace {

constexpr auto usage =
    R"(shot STEP...: draws screens to PNG files without a display. Called in the project's folder it knows the
templates and scenes of content/ and the pictures in build/packages. Steps, done one after another:

  FILE.xml          takes in more templates
  lang=JP, lang=EN  the language, also in the middle
  size=2340x1080    of the window; 1280x720 at first
  back=#336677      the ground behind templates
  scene=NAME        loads a scene
  NAME              shows a template on a canvas of its own, in place of the last one
  game              starts the whole game, as ./run has built it, for a new player; give it first
  until=NAME        waits for an active object of that name
  wait=30           so many frames of a thirtieth of a second; 2 follow every step that shows something
  tap=NAME          taps in the middle of an object, tap=100,-50 on a point from the screen's centre
  drag=0,0:0,200    from one point to another
  key=back          the back key
  FILE.png          draws what is there now, and lists texts and buttons that are cut off

Example: shot Dialog tap=Ok wait=10 dialog.png lang=EN size=1560x720 dialog-en.png
         shot game until=Touch title.png tap=0,0 wait=30 commands.png
)";

constexpr double frame = 1.0 / 30;

class Studio {
public:
    Studio() {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        if (const auto problem = m_Window.Open({.title = "shot"}); !problem.empty()) Fail(problem);
        m_Renderer = std::make_unique<Renderer>();
        SetCurrentScreen(ScreenSize::OfWindow({1280, 720}));
    }
    ~Studio() {
        if (m_Content) return;
        m_World.Quit();
        Pool_Resources::I().Forget();
    }

    void Do(const std::string& step) {
        const auto equals = step.find('=');
        const std::string verb = step.substr(0, equals), rest = equals == step.npos ? "" : step.substr(equals + 1);
        if (equals == step.npos)
            DoPlain(step);
        else if (verb == "lang" && (rest == "JP" || rest == "EN"))
            SwitchLanguage(rest == "JP" ? Language::JP : Language::EN);
        else if (glm::vec2 size; verb == "size" && FromText(ReplaceX(rest), size))
            SetCurrentScreen(ScreenSize::OfWindow(size));
        else if (verb == "back" && FromText(rest, m_Ground))
            return;
        else if (verb == "scene")
            LoadScene(rest);
        else if (int frames = 0; verb == "wait" && FromText(rest, frames))
            Wait(frames);
        else if (verb == "until")
            WaitUntil(rest);
        else if (verb == "tap")
            Drag(PointOf(rest), PointOf(rest));
        else if (const auto colon = rest.find(':'); verb == "drag" && colon != rest.npos)
            Drag(PointOf(rest.substr(0, colon)), PointOf(rest.substr(colon + 1)));
        else if (verb == "key" && rest == "back")
            m_Controls.input.PressBack(), Wait(2);
        else
            Fail("cannot read \"" + step + "\"");
    }

private:
    [[noreturn]] static void Fail(const std::string& why) {
        fmt::print(stderr, "shot: {}\n", why);
        std::exit(1);
    }

    static std::string ReplaceX(std::string size) {
        std::replace(size.begin(), size.end(), 'x', ',');
        return size;
    }

    // The program as ./run has put it together, with the settings and saves of a new player.
    void StartWholeGame() {
        const std::filesystem::path folder = "build/game";
        if (!exists(folder)) Fail("there is no " + folder.string() + ": call ./run once");
        char player[] = "/tmp/shot-XXXXXX";
        AppFolders::I() = {folder / "builtin", folder / "shipped", mkdtemp(player)};
        TheDevice().isJapanese = [] { return CurrentLanguage() == Language::JP; };
        if (const auto problem = StartGame(m_World); !problem.empty()) Fail(problem);
        Wait(2);
    }

    static void SwitchLanguage(Language language) {
        SetCurrentLanguage(language);
        if (GlobalParam::IsActive(false)) GlobalParam::I()->UpdateLanguageObject();  // its pictures
    }

    LooseContent& Content() {
        if (!m_Content) m_Content.emplace(m_World);
        return *m_Content;
    }

    void WaitUntil(const std::string& name) {
        constexpr int longest = 3000;
        for (int i = 0; i < longest; ++i) {
            if (m_World.FindObject(name)) return Wait(2);
            Wait(1);
        }
        Fail("nothing named \"" + name + "\" came");
    }

    void Wait(int frames) {
        for (int i = 0; i < frames; ++i) m_World.Frame(frame);
    }

    void DoPlain(const std::string& step) {
        const std::filesystem::path path(step);
        if (path.extension() == ".png") return Draw(step);
        if (step == "game") return StartWholeGame();
        Content();
        if (path.extension() != ".xml") return Show(step);
        if (!m_World.templates.LoadFile(path)) Fail(step + " holds no usable templates");
    }

    void Show(const std::string& name) {
        m_World.Destroy(m_Shown);
        m_Shown = &m_World.Create("Shown");
        m_Shown->AddComponent<Canvas>();
        Object& ground = m_World.Create("Ground", m_Shown);
        ground.place = Place::Fill();
        auto& image = ground.AddComponent<Image>();
        image.filled = true;
        image.takesTouches = false;
        image.color = m_Ground;
        if (!m_World.Instantiate(name, m_Shown)) Fail("no usable template \"" + name + "\"");
        Wait(2);
    }

    void LoadScene(const std::string& name) {
        Content();
        const auto loading = m_World.LoadScene(name);
        while (!loading.IsDone()) Wait(1);
        if (loading.Failed()) Fail("no usable scene \"" + name + "\"");
        Wait(2);
    }

    glm::vec2 PointOf(const std::string& text) {
        glm::vec2 point;
        if (text.find(',') != text.npos && FromText(text, point)) return point;
        const Object* object = m_World.FindObject(text);
        if (!object) Fail("nothing active is named \"" + text + "\"");
        return FromLocal(*object, Rect::Around(object->place.pivot, object->Size()).Center());
    }

    void Drag(glm::vec2 from, glm::vec2 to) {
        m_Controls.input.Press(0, from);
        Wait(1);
        constexpr int steps = 8;
        for (int i = 1; i <= steps && from != to; ++i) {
            m_Controls.input.Move(0, glm::mix(from, to, static_cast<float>(i) / steps));
            Wait(1);
        }
        m_Controls.input.Release(0, to);
        Wait(2);
    }

    void Draw(const std::string& file) {
        const ScreenSize& screen = CurrentScreen();
        m_Painter.Begin(screen.pixels);
        DrawCanvases(m_Painter);
        const Target target(screen.window, false);
        target.Use();
        m_Renderer->Draw(m_Painter, screen.Corner(), {screen.inWindow.z, screen.inWindow.w});
        const auto pixels = target.Read();
        GdkPixbuf* picture = gdk_pixbuf_new_from_data(pixels.data(), GDK_COLORSPACE_RGB, true, 8, screen.window.x,
                                                      screen.window.y, screen.window.x * 4, nullptr, nullptr);
        const bool isWritten = gdk_pixbuf_save(picture, file.c_str(), "png", nullptr, nullptr);
        g_object_unref(picture);
        if (!isWritten) Fail(file + " cannot be written");
        fmt::print("{}: {} x {}, {} batches, {} corners\n", file, screen.window.x, screen.window.y,
                   m_Painter.Batches().size(), m_Painter.Vertices().size());
        for (const auto& fault : FindLayoutFaults()) fmt::print("  {}\n", fault);
    }

    Window m_Window;
    std::unique_ptr<Renderer> m_Renderer;
    World m_World;
    Controls m_Controls{m_World};
    Painter m_Painter;
    Preferences m_Preferences;
    std::optional<LooseContent> m_Content;
    Color m_Ground{0.2f, 0.25f, 0.3f};
    Ref<Object> m_Shown;
};

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print("{}", usage);
        return 2;
    }
    Studio studio;
    for (int i = 1; i < count; ++i) studio.Do(arguments[i]);
}
