// What maps cost. Aims: a frame of the fullest map, with a moving camera and 12 walkers, at most 4 blended full-screen
// layers of drawing and 0.3 ms without drawing; a map loaded in 0.3 s; all maps in 80 MB.

#include <benchmark/benchmark.h>
#include <chrono>
#include <ctime>
#include <epoxy/gl.h>
#include <fmt/core.h>

#include "core/common/system_define.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/asset_source.h"
#include "engine/base/storage/package.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/render/assets.h"
#include "engine/stage/render/heap.h"
#include "engine/stage/render/renderer.h"
#include "engine/stage/render/target.h"
#include "engine/stage/render/texture.h"
#include "engine/stage/view/map_camera.h"
#include "engine/stage/view/terrain.h"
#include "engine/walk/walk_space.h"
#include "engine/walk/walker.h"
#include "pilot/photographer.h"
#include "program/install.h"

namespace fs = std::filesystem;

namespace {

const fs::path packages = fmt::format("build/packages/{}", BuildParam::ASSET_BUNDLE_VERSION);
constexpr glm::ivec2 screen{1280, 720};

std::vector<std::string> AllMaps() {
    std::vector<std::string> maps;
    for (const auto& file : fs::directory_iterator(packages))
        if (!file.path().has_extension() && Package::Open(file)->Has("terrain")) maps.push_back(file.path().filename());
    std::ranges::sort(maps);
    return maps;
}

double SecondsOf(const auto& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Of all threads, the software driver's included. Other programs on the machine hardly change it.
double CpuSecondsOf(const auto& work) {
    const std::clock_t start = std::clock();
    work();
    return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

// A map on which twelve figures walk to and fro in a group, followed by the camera.
class Stroll {
public:
    explicit Stroll(const std::string& map) {
        const std::string region = map.substr(0, map.find('_'));
        m_Props = *LoadSheet(*Package::Open(packages / region), region + "_props");
        SetSpriteSource([this](std::string_view name) { return m_Props.Find(name); });
        SetAssetSource([](auto package, auto asset) { return Package::Open(packages / package)->Read(asset); });
        const auto package = Package::Open(packages / map);
        SceneLighting::Current().maps = {
            {LoadPicture(*package, map + "_light"), LoadPicture(*package, map + "_light_upright")}};
        world.templates.LoadText(fmt::format(R"(<templates>
            <template name="Map"><Terrain data="{0}/terrain"/><UVScroll/><WalkSpace mesh="{0}/walk"/></template>
            <template name="Walker"><Walker speed="5"/><Billboard shadow="1"/><image size="400,400" pivot="0.5,0.4"/></template>
        </templates>)",
                                             map),
                                 "bench");
        world.Instantiate("Map")->GetComponent<Terrain>()->lightmapIndex = 0;
        m_Camera.AddComponent<MapCamera>();
        const SpritePtr figure =
            LoadSheet(*Package::Open(packages / "battle_image"), "enemy_001_figure")->states[0].frames[0];
        for (int i = 0; i < 12; ++i) {
            Object& walker = *world.Instantiate("Walker");
            walker.GetComponentInChildren<Image>()->sprite = figure;
            m_Walkers.push_back(walker.GetComponent<Walker>());
            m_Walkers.back()->Warp(Near({-40, 0, -40}, i));
        }
    }
    ~Stroll() { SceneLighting::Current() = {}; }

    void Step() {
        constexpr glm::vec3 goals[] = {{40, 0, 40}, {-40, 0, 40}, {40, 0, -40}, {-40, 0, -40}};
        for (int i = 0; Walker * walker : m_Walkers) {
            if (m_Frame % 300 == 0) m_Goals[i] = Near(goals[m_Frame / 300 % 4], i);
            walker->SetDestination(m_Goals[i++]);
        }
        ++m_Frame;
        world.Frame(1.0 / 30);
        m_Camera.place.position = m_Walkers[0]->GetObject().WorldPosition() +
                                  glm::vec3(0, MapCamera::usualFocusHeight, 0) + MapCamera::usualOffset;
    }

    World world;

private:
    static glm::vec3 Near(glm::vec3 corner, int walker) {
        const WalkMesh& mesh = *WalkSpace::CurrentMesh();
        return *mesh.Nearest(*mesh.Nearest(corner, 100) + glm::vec3(walker % 4, 0, walker / 4) * 1.5f, 100);
    }

    Sheet m_Props;
    Object& m_Camera = world.Create("Camera");
    std::vector<Walker*> m_Walkers;
    std::array<glm::vec3, 12> m_Goals;
    int m_Frame = 0;
};

// Draws into a picture, and waits for the driver.
class Screen {
public:
    Screen() { InstallAll(); }

    void DrawWorld() {
        m_Painter.Begin(screen);
        DrawCanvases(m_Painter);
        Finish();
    }
    // The time of one of several translucent pictures that fill the screen.
    double SecondsOfALayer() {
        constexpr int layers = 8;
        m_Painter.Begin(screen);
        m_Painter.SetSpace({});
        m_Painter.SetAlpha(0.5f);
        for (int i = 0; i < layers; ++i)
            m_Painter.Quad(&m_Layer, Rect::Around({0.5f, 0.5f}, screen), {0, 0}, {1, 1}, {});
        return CpuSecondsOf([this] { Finish(); }) / layers;
    }

private:
    void Finish() {
        m_Target.Use();
        m_Renderer.Draw(m_Painter, screen);
        glFinish();
    }

    Photographer m_Driver;
    Renderer m_Renderer;
    Target m_Target{screen, false};
    Painter m_Painter;
    Texture m_Layer{{900, 500}, Texture::Kind::Color, [] { return std::vector<std::uint8_t>(900 * 500 * 4, 255); }};
};

// Walks over every map, and reports the worst one for each figure.
void WalkEveryMap(benchmark::State& state) {
    constexpr int frames = 900, drawnEvery = 45;
    PrepareHeap();
    Screen window;
    {  // the driver compiles its shaders, once in a run of the game
        Stroll first(AllMaps()[0]);
        first.Step();
        window.DrawWorld();
    }
    double layers = 0, update = 0, load = 0, loadCpu = 0, bytes = 0;
    for (auto _ : state)
        for (const std::string& map : AllMaps()) {
            std::optional<Stroll> stroll;
            const auto open = [&] { stroll.emplace(map), stroll->Step(), window.DrawWorld(); };
            load = std::max(load, SecondsOf([&] { loadCpu = std::max(loadCpu, CpuSecondsOf(open)); }));
            double stepping = 0;
            std::vector<double> ratios;
            for (int frame = 0; frame < frames; ++frame) {
                stepping += SecondsOf([&] { stroll->Step(); });
                if (frame % drawnEvery == 0)
                    ratios.push_back(CpuSecondsOf([&] { window.DrawWorld(); }) / window.SecondsOfALayer());
            }
            std::ranges::sort(ratios);
            if (ratios[ratios.size() / 2] > layers)
                layers = ratios[ratios.size() / 2], state.SetLabel("fullest: " + map);
            update = std::max(update, stepping / frames);
            bytes += static_cast<double>(fs::file_size(packages / map));
        }
    state.counters = {{"layers", layers},       {"update_ms", update * 1000},
                      {"load_ms", load * 1000}, {"load_cpu_ms", loadCpu * 1000},
                      {"all_MB", bytes / 1e6},  {"maps", static_cast<double>(AllMaps().size())}};
}
BENCHMARK(WalkEveryMap)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
