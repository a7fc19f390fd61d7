#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/canvas/row.h"
#include "engine/stage/render/texture.h"
#include "engine/stage/text/label.h"
#include "rig/stage_test.h"

namespace {

class CanvasTest : public StageTest {
protected:
    Object& AddBox(std::string name, Object& parent, glm::vec2 size = {100, 100}) {
        Object& object = world.Create(std::move(name), &parent);
        object.place.size = size;
        object.AddComponent<Image>().filled = true;
        return object;
    }
    int DrawnAlpha() {
        Frames(1);
        return painter.Vertices().empty() ? 0 : painter.Vertices().front().color[3];
    }
    std::string Hits(glm::vec2 at) {
        std::string names;
        for (const Object* object : HitList(at)) names += object->Name();
        return names;
    }

    Object& canvas = AddCanvas().GetObject();
};

TEST_F(CanvasTest, AlphaIsClampedWhereItIsDrawn) {
    Object& outer = world.Create("Outer", &canvas);
    Object& inner = world.Create("Inner", &outer);
    outer.AddComponent<AlphaGroup>().alpha = 0.5f;
    inner.AddComponent<AlphaGroup>().alpha = 0.5f;
    Object& box = AddBox("Box", inner);
    auto& own = box.AddComponent<AlphaGroup>();
    own.alpha = 1.0877f;
    EXPECT_EQ(DrawnAlpha(), 64);
    EXPECT_EQ(own.alpha, 1.0877f);
    own.alpha = -0.1f;
    EXPECT_EQ(DrawnAlpha(), 0);
}

TEST_F(CanvasTest, GroupsSayHowTouchesMeetThem) {
    std::string taps;
    AddBox("B", canvas).AddComponent<Button>().onTap.Add({&canvas, [&taps] { taps += "B"; }});
    Object& front = AddBox("A", canvas);
    auto& group = front.AddComponent<AlphaGroup>();
    const auto tap = [&] {
        taps.clear();
        StageTest::Tap(glm::vec2(0));
        return taps;
    };
    group.takesTouches = false;
    EXPECT_EQ(tap(), "B") << "falls through";
    group.takesTouches = true;
    group.alpha = 0;
    EXPECT_EQ(tap(), "") << "invisible, yet in front";
    front.SetActive(false);
    EXPECT_EQ(tap(), "B");

    front.SetActive(true);
    front.AddComponent<Button>().SetInteractable(false);
    EXPECT_EQ(tap(), "") << "a disabled button swallows it";
    world.Destroy(&front);
    canvas.AddComponent<AlphaGroup>().blocked = true;
    EXPECT_EQ(tap(), "") << "blocked";
}

TEST_F(CanvasTest, HitsGoFromFrontToBackWithinTheMasks) {
    AddBox("a", canvas);
    Object& window = AddBox("b", canvas, {50, 50});
    window.AddComponent<Mask>();
    AddBox("c", window, {100, 100});
    AddBox("d", AddCanvas("Behind", -1).GetObject());
    Object& flat = AddBox("e", canvas);
    flat.place.scale = {0, 0, 1};
    EXPECT_EQ(Hits({20, 20}), "cbad");
    EXPECT_EQ(Hits({40, 20}), "ad");
    EXPECT_EQ(Hits({60, 0}), "");
    canvas.GetComponent<Canvas>()->visible = false;
    EXPECT_EQ(Hits({20, 20}), "d");
}

TEST_F(CanvasTest, MasksCutWhatIsDrawn) {
    Object& window = world.Create("Window", &canvas);
    window.place.size = {50, 50};
    window.AddComponent<Mask>();
    AddBox("Large", window, {200, 40}).place.rotation = 45;
    AddBox("Outside", window, {10, 10}).place.position = {80, 0, 0};
    Frames(1);
    ASSERT_FALSE(painter.Vertices().empty());
    for (const auto& vertex : painter.Vertices()) {
        EXPECT_LE(std::abs(vertex.position.x), 25.01f);
        EXPECT_LE(std::abs(vertex.position.y), 25.01f);
    }
}

TEST_F(CanvasTest, RowsOfPicturesAndFillsBecomeFewBatches) {
    auto page = [](const char* name) {
        Sprite sprite;
        sprite.name = name;
        sprite.page = std::make_shared<Texture>(glm::ivec2(4), Texture::Kind::Color, nullptr);
        sprite.size = {10, 10};
        return std::make_shared<const Sprite>(sprite);
    };
    const SpritePtr frames = page("frames"), icons = page("icons");
    for (int i = 0; i < 9; ++i) {
        Object& row = AddBox("Row", canvas, {200, 30});
        row.place.position.y = 40.0f * static_cast<float>(i);
        row.GetComponent<Image>()->sprite = frames;
        AddBox("Icon", row, {20, 20}).GetComponent<Image>()->sprite = icons;
    }
    Frames(1);
    EXPECT_EQ(painter.Batches().size(), 2u);
    AddBox("Cover", canvas, {200, 300}).GetComponent<Image>()->sprite = frames;  // must stay in front of the icons
    Frames(1);
    EXPECT_EQ(painter.Batches().size(), 3u);
}

TEST_F(CanvasTest, SidesOfLowFramesAreNotSqueezed) {
    Sprite frame;
    frame.page = std::make_shared<Texture>(glm::ivec2(64), Texture::Kind::Color, nullptr);
    frame.size = {64, 64};
    frame.border = glm::vec4(20);
    AddBox("Field", canvas, {200, 48}).GetComponent<Image>()->sprite = std::make_shared<const Sprite>(frame);
    Frames(1);
    float shown = 0;
    const auto vertices = painter.Vertices();
    for (std::size_t i = 0; i + 3 < vertices.size(); i += 4) {
        if (vertices[i + 2].position.x > -79) continue;  // not of the left side
        const glm::vec2 size = vertices[i + 2].position - vertices[i].position;
        EXPECT_NEAR(std::abs(vertices[i + 2].uv.y - vertices[i].uv.y) * 64, size.y, 0.01f) << "texels for each unit";
        shown += size.y;
    }
    EXPECT_FLOAT_EQ(shown, 48) << "without a gap";
}

TEST_F(CanvasTest, DrawsNothingBehindADarkScreen) {
    AddBox("Box", canvas);
    Object& cover = AddBox("Cover", canvas);
    cover.place = Place::Fill();
    auto& color = cover.GetComponent<Image>()->color;
    for (const float alpha : {0.0f, 0.99f, 1.0f}) {
        color = {0, 0, 0, alpha};
        Frames(1);
        EXPECT_EQ(painter.Vertices().size(), alpha > 0 && alpha < 1 ? 8u : 4u) << alpha;
    }
    cover.place.position.x = 1;
    Frames(1);
    EXPECT_EQ(painter.Vertices().size(), 8u) << "a gap is left";
}

TEST_F(CanvasTest, CoversTheWindowAndGetsBarsInSquarerOnes) {
    struct Case {
        glm::ivec2 window, pixels;
        glm::vec2 units;
    };
    for (const Case& c : {Case{{1280, 720}, {1280, 720}, {1280, 720}}, Case{{1560, 720}, {1560, 720}, {1560, 720}},
                          Case{{2340, 1080}, {2340, 1080}, {1560, 720}}, Case{{1024, 768}, {1024, 576}, {1280, 720}}}) {
        SetCurrentScreen(ScreenSize::OfWindow(c.window));
        EXPECT_EQ(CurrentScreen().pixels, c.pixels);
        EXPECT_EQ(canvas.Size(), c.units);
        EXPECT_EQ(CurrentScreen().ToCanvas(glm::vec2(c.window) * 0.5f), glm::vec2(0));
    }
    SetCurrentScreen(ScreenSize::OfWindow({1024, 768}, 0.5f));
    EXPECT_EQ(CurrentScreen().pixels, glm::ivec2(512, 288));
    EXPECT_EQ(CurrentScreen().ToCanvas({1024, 96}), glm::vec2(640, 360)) << "top right corner, below the bar";
}

TEST_F(CanvasTest, BackdropsGoOnBehindTheBarsAndPanelsEndThere) {
    SetCurrentScreen(ScreenSize::OfWindow({1280, 960}));
    const auto drawnHeights = [&](Object& box) {
        Frames(1);
        glm::vec2 heights(0);
        for (const auto& vertex : painter.Vertices()) {
            heights.x = std::min(heights.x, vertex.position.y);
            heights.y = std::max(heights.y, vertex.position.y);
        }
        world.Destroy(&box);
        return heights;
    };
    Object& room = AddBox("Room", canvas);
    room.place = Place::Fill();
    EXPECT_EQ(Hits({0, -470}), "Room") << "a tap anywhere";
    EXPECT_EQ(drawnHeights(room), glm::vec2(-480, 480));

    Object& shade = AddBox("Shade", canvas, {0, 100});
    shade.place.anchorMin = {0, 0};
    shade.place.anchorMax = {1, 0};
    EXPECT_EQ(drawnHeights(shade), glm::vec2(-480, 0)) << "only at the edge that it touches";

    Object& above = AddBox("Above", canvas, {0, 10});
    above.place.anchorMin = {0, 1};
    above.place.anchorMax = {1, 1};
    above.place.position.y = 20;
    EXPECT_EQ(drawnHeights(above), glm::vec2(0)) << "what is outside the canvas stays outside the window";

    Object& panel = AddBox("Panel", canvas, {300, 900});
    EXPECT_EQ(drawnHeights(panel), glm::vec2(-360, 360));

    Object& edges = AddBox("Edges", canvas);
    edges.place = Place::Fill();
    edges.AddComponent<Canvas>().coversBars = true;
    SetCurrentScreen(CurrentScreen());
    Object& header = AddBox("Header", edges);
    header.place.anchorMin = header.place.anchorMax = {0.5f, 1};
    EXPECT_EQ(Hits({0, 470}), "HeaderEdges");
    EXPECT_EQ(drawnHeights(edges), glm::vec2(-480, 530)) << "as high as the window";
}

TEST_F(CanvasTest, TellsWhatIsCutOff) {
    Object& button = AddBox("Edge", canvas);
    button.AddComponent<Button>();
    button.place.anchorMin = button.place.anchorMax = {1, 0.5f};
    button.place.position.x = -50;
    auto& label = world.Create("Label", &button).AddComponent<Label>();
    label.GetObject().place.size = {60, 30};
    label.textSize = 20;
    label.SetTexts("閉じる", "Close");
    ExpectGoodLayout();

    label.textSize = 24;
    label.shrinks = true;
    label.SetText("Close it");
    ASSERT_EQ(FindLayoutFaults(), std::vector<std::string>{"Canvas/Edge/Label: \"Close it\" is smaller than 20 units"});
    label.shrinks = false;

    label.SetText("A longer text");
    button.place.position.x = -40;
    const auto faults = FindLayoutFaults();
    ASSERT_EQ(faults.size(), 2u);
    EXPECT_EQ(faults[0], "Canvas/Edge: the button lies beyond the safe area");
    EXPECT_NE(faults[1].find("Canvas/Edge/Label: \"A longer text\" needs "), std::string::npos) << faults[1];
}

TEST_F(CanvasTest, RowsPlaceWhatIsActive) {
    Object& object = world.Create("Row", &canvas);
    object.place.size = {200, 50};
    auto& row = object.AddComponent<Row>();
    row.gap = 10;
    for (int i = 0; i < 3; ++i) AddBox("Box", object, {20, 20});
    const auto centers = [&] {
        row.Arrange();
        std::vector<float> x;
        for (const auto& child : object.Children())
            if (child->IsActive()) x.push_back(child->WorldPosition().x);
        return x;
    };
    EXPECT_EQ(centers(), (std::vector<float>{-90, -60, -30}));
    object.Children()[1]->SetActive(false);
    row.align = 0.5f;
    EXPECT_EQ(centers(), (std::vector<float>{-15, 15}));
    row.fits = true;
    EXPECT_EQ(centers(), (std::vector<float>{-15, 15}));
    EXPECT_EQ(object.Size().x, 50);
}

}  // namespace
