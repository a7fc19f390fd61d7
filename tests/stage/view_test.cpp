#include <glm/glm.hpp>
#include <webp/encode.h>

#include "engine/base/storage/asset_source.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/render/texture.h"
#include "engine/stage/view/billboard.h"
#include "engine/stage/view/landscape.h"
#include "engine/stage/view/map_camera.h"
#include "engine/stage/view/terrain.h"
#include "rig/stage_test.h"

namespace {

std::vector<std::uint8_t> Plain(std::uint8_t grey) { return {grey, grey, grey, 255}; }

SpritePtr OnePixel(std::string name, std::uint8_t grey) {
    const auto page = std::make_shared<Texture>(glm::ivec2(1), Texture::Kind::Color, [grey] { return Plain(grey); });
    return std::make_shared<const Sprite>(Sprite{.name = std::move(name), .page = page, .size = {100, 100}});
}

// Grey ground at height 0.5, with a ridge 2 higher that runs along x from z = 0 to 2.
TerrainData Ridge() {
    TerrainData data{.layout = {{-20, 20}, {40, 40}, 0.5f, 0.75f, {1, 1}}};
    constexpr glm::vec2 profile[] = {{20, 0.5f}, {2, 0.5f}, {1, 2.5f}, {0, 0.5f}, {-8, 0.5f}};  // z, y
    for (const glm::vec2 point : profile)
        for (const float x : {-20.0f, 20.0f}) data.vertices.push_back({{x, point.y, point.x}, 0});
    for (std::uint32_t i = 0; i + 2 < data.vertices.size(); i += 2) {
        const glm::vec3 a = data.vertices[i].position, b = data.vertices[i + 3].position;
        data.patches.push_back({glm::min(a, b), glm::max(a, b), i * 3, 6});
        data.indices.insert(data.indices.end(), {i, i + 1, i + 2, i + 1, i + 3, i + 2});
    }
    std::uint8_t* webp = nullptr;
    const std::size_t size = WebPEncodeLosslessRGBA(Plain(100).data(), 1, 1, 4, &webp);
    data.bands.emplace_back(webp, webp + size);
    WebPFree(webp);
    return data;
}

class ViewTest : public StageTest {
protected:
    ViewTest() {
        SetAssetSource([this](auto, auto) { return std::optional(stored); });
        world.templates.LoadText(R"(<templates>
            <template name="Ground"><Terrain data="map/terrain"><fogs lightmap="night" color="#00008080"/></Terrain></template>
            <template name="Figure"><Billboard/><image name="Body" size="100,100" pivot="0.5,0"/></template>
            <scene name="Other"/>
        </templates>)",
                                 "test");
        camera.GetObject().place.position = glm::vec3(0, 0.5f, 0) + MapCamera::usualOffset;
    }
    ~ViewTest() override {
        SetAssetSource(nullptr);
        SceneLighting::Current() = {};
    }

    Billboard& AddFigure(glm::vec3 position, Object* parent = nullptr) {
        Object& figure = *world.Instantiate("Figure", parent);
        figure.place.position = position;
        figure.GetComponentInChildren<Image>()->sprite = OnePixel(figure.Name(), 255);
        return *figure.GetComponent<Billboard>();
    }

    // The last frame's batches: a letter for each figure, and "-" for anything else.
    std::string DrawingOrder(std::initializer_list<const Billboard*> figures) const {
        std::string order;
        for (const Painter::Batch& batch : painter.Batches()) {
            const auto isIts = [&](const Billboard* each) {
                return each->GetObject().GetComponentInChildren<Image>()->sprite->page.get() == batch.page;
            };
            const auto figure = std::ranges::find_if(figures, isIts);
            order += figure == figures.end() ? '-' : static_cast<char>('a' + (figure - figures.begin()));
        }
        return order;
    }

    std::string stored = Ridge().Write();
    MapCamera& camera = world.Create("Camera").AddComponent<MapCamera>();
};

TEST_F(ViewTest, ATapFindsThePointThatIsDrawnThere) {
    world.Instantiate("Ground");
    for (const glm::ivec2 window : {glm::ivec2(1280, 720), {2340, 1080}}) {
        SetCurrentScreen(ScreenSize::OfWindow(window));
        for (const glm::vec3 point : {glm::vec3(-7, 0.5f, -4), {9, 0.5f, 8}, {3, 1.5f, 0.5f}}) {
            const auto hit = camera.Raycast(camera.ScreenPointToRay(camera.WorldToCanvas(point)));
            EXPECT_LT(glm::distance(hit.value(), point), 0.01f);
        }
    }
    EXPECT_LT(glm::length(camera.WorldToCanvas({0, 0.5f, 0})), 0.01f);
    EXPECT_NEAR(camera.WorldToCanvas({11.45f, 0.5f, 0}).x, 640, 1);

    const Ray behindTheRidge = camera.ScreenPointToRay(camera.WorldToCanvas({0, 0.5f, 2.5f}));
    EXPECT_LT(camera.Raycast(behindTheRidge).value().z, 1);
    EXPECT_FALSE(camera.Raycast(behindTheRidge, 10));
}

TEST_F(ViewTest, CliffsHideWhatIsBehindThemButThePlayerShowsThrough) {
    world.Instantiate("Ground");
    Billboard &before = AddFigure({0, 0.5f, -0.5f}), &behind = AddFigure({0, 0.5f, 2.5f});
    Frames(1);
    EXPECT_EQ(DrawingOrder({&before, &behind}), "-b-a");

    behind.showsThrough = true;
    Frames(1);
    EXPECT_EQ(DrawingOrder({&before, &behind}), "-b-ab");
}

TEST_F(ViewTest, ACameraDrawsOnlyWhatItSeesOfItsOwnSceneAndNothingWhileItIsOff) {
    world.Instantiate("Ground");
    for (const auto loading = world.LoadScene("Other"); !loading.IsDone();) Frames(1);
    Billboard &seen = AddFigure({0, 0.5f, -2}), &aside = AddFigure({16, 0.5f, -2});
    Billboard& elsewhere = AddFigure({0, 0.5f, -3}, world.FindScene("Other"));
    Frames(1);
    EXPECT_EQ(DrawingOrder({&seen, &aside, &elsewhere}), "-a");
    EXPECT_TRUE(seen.WasDrawn());
    EXPECT_FALSE(aside.WasDrawn());
    EXPECT_FALSE(elsewhere.WasDrawn());

    camera.GetObject().place.position.x = 16;
    EXPECT_TRUE(aside.WasDrawn());
    camera.GetObject().SetActive(false);
    Frames(1);
    EXPECT_TRUE(painter.Vertices().empty());
    EXPECT_FALSE(aside.WasDrawn());
}

TEST_F(ViewTest, ANarrowPatchOfGroundIsDrawnWhileItsEndIsOnTheScreen) {
    TerrainData strip = Ridge();  // the screen's lower edge is at z = -7.2
    strip.vertices = {{{-0.1f, 0.5f, -7}, 0}, {{0.1f, 0.5f, -7}, 0}, {{-0.1f, 0.5f, -9}, 0}, {{0.1f, 0.5f, -9}, 0}};
    strip.indices.resize(6);
    strip.patches = {{strip.vertices[2].position, strip.vertices[1].position, 0, 6}};
    stored = strip.Write();
    world.Instantiate("Ground");
    Frames(1);
    EXPECT_FALSE(painter.Vertices().empty());

    camera.GetObject().place.position.z += 1;
    Frames(1);
    EXPECT_TRUE(painter.Vertices().empty());
}

TEST_F(ViewTest, TheLightmapInItsSlotLightsGroundAndFiguresAndBringsItsFog) {
    Terrain& terrain = *world.Instantiate("Ground")->GetComponent<Terrain>();
    AddFigure({0, 0.5f, -2});
    // A pixel of 64 stands for a quarter of the light, one of 180 for twice as much.
    SceneLighting::Current().maps = {{OnePixel("night", 64), OnePixel("", 0)},
                                     {OnePixel("noon", 180), OnePixel("", 180)}};
    struct Case {
        int slot, ground, figure;
        bool isFoggy;
    };
    for (const Case& c :
         {Case{-1, 100, 255, false}, Case{0, 25, 183, true}, Case{1, 199, 255, false}, Case{2, 100, 255, false}}) {
        SCOPED_TRACE(c.slot);
        terrain.lightmapIndex = c.slot;
        Frames(1);
        EXPECT_EQ(painter.Batches().front().page->ReadBytes()[0], c.ground);
        EXPECT_EQ(painter.Vertices().back().color[0], c.figure);
        EXPECT_EQ(painter.Vertices().front().cover[2] > 0, c.isFoggy);
    }
}

TEST_F(ViewTest, ADamagedTerrainIsLoggedAndTheRestIsStillDrawn) {
    for (std::size_t length = 0; length < stored.size(); ++length)
        EXPECT_FALSE(TerrainData::Read(stored.substr(0, length)));
    for (const auto damage : std::initializer_list<void (*)(TerrainData&)>{
             [](TerrainData& data) { data.indices[3] = 99; },
             [](TerrainData& data) { data.patches[1].firstIndex = ~0u; },
             [](TerrainData& data) { data.props.push_back({.firstSprite = 0, .frameCount = 1}); },
             [](TerrainData& data) { data.layout.texels.y = 300; },
         }) {
        TerrainData data = Ridge();
        damage(data);
        EXPECT_FALSE(TerrainData::Read(data.Write()));
    }
    TerrainData wrongPicture = Ridge();
    wrongPicture.layout.texels.x = 2;
    EXPECT_TRUE(Landscape(wrongPicture, {}).Ground().ReadBytes().empty());

    stored.pop_back();
    ExpectError("The terrain map/terrain is missing or damaged");
    world.Instantiate("Ground");
    const Billboard& figure = AddFigure({0, 0.5f, 0});
    Frames(1);
    EXPECT_EQ(DrawingOrder({&figure}), "a");
    EXPECT_FALSE(camera.Raycast(camera.ScreenPointToRay({0, 0})));
}

}  // namespace
