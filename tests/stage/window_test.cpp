#include "engine/stage/render/window.h"

#include <SDL2/SDL.h>
#include <cstdlib>
#include <epoxy/gl.h>
#include <fmt/core.h>
#include <functional>

#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/render/renderer.h"
#include "engine/stage/render/target.h"
#include "engine/stage/render/texture.h"
#include "rig/stage_test.h"

namespace {

// The one place where tests draw for real, into an invisible window.
class WindowTest : public StageTest {
protected:
    struct Environment {
        Environment(const char* name, const char* value) : name(name), old(std::getenv(name) ? std::getenv(name) : "") {
            value ? setenv(name, value, 1) : unsetenv(name);
        }
        ~Environment() { old.empty() ? unsetenv(name) : setenv(name, old.c_str(), 1); }
        const char* name;
        std::string old;
    };

    Image& AddImage(glm::vec2 at, SpritePtr sprite = nullptr) {
        Object& object = world.Create("Image", &canvas);
        object.place.position = {at, 0};
        object.place.size = {100, 100};
        auto& image = object.AddComponent<Image>();
        image.sprite = std::move(sprite);
        image.filled = true;
        return image;
    }
    // Two columns: red, and green at half the alpha.
    static SpritePtr TwoColumns() {
        Sprite sprite;
        sprite.page = std::make_shared<Texture>(glm::ivec2(2, 1), Texture::Kind::Color, [] {
            return std::vector<std::uint8_t>{255, 0, 0, 255, 0, 128, 0, 128};
        });
        sprite.size = {100, 100};
        return std::make_shared<const Sprite>(std::move(sprite));
    }

    Object& canvas = AddCanvas().GetObject();
};

TEST_F(WindowTest, RefusesAnInvisibleWindowThatNobodyAskedFor) {
    const Environment driver("SDL_VIDEODRIVER", nullptr), x("DISPLAY", nullptr), wayland("WAYLAND_DISPLAY", nullptr);
    EXPECT_EQ(Window().Open({.title = "test"}).substr(0, 20), "No display was found");
}

class DrawingTest : public WindowTest {
protected:
    void SetUp() override {
        ASSERT_EQ(window.Open({.title = "test"}), "");
        SetCurrentScreen(ScreenSize::OfWindow({1280, 800}));
    }
    void Draw() {
        Frames(1);
        const Target target({1280, 800}, false);
        target.Use();
        Renderer().Draw(painter, CurrentScreen().window);
        pixels = target.Read();
    }
    std::string at(int x, int y) const {  // from the centre, y up
        const auto* pixel = &pixels[((400 - y) * 1280 + 640 + x) * 4];
        return fmt::format("{:02x}{:02x}{:02x}", pixel[0], pixel[1], pixel[2]);
    }

    const Environment driver{"SDL_VIDEODRIVER", "offscreen"};
    Window window;
    std::vector<std::uint8_t> pixels;
};

TEST_F(DrawingTest, DrawsWhatThePainterCollected) {
    AddImage({0, 0}).color = {0, 0, 1};
    AddImage({0, 0}).GetObject().AddComponent<AlphaGroup>().alpha = 0.25f;  // white over blue
    AddImage({-200, 0}, TwoColumns());
    AddImage({200, 0}, TwoColumns()).GetObject().place.scale.x = -1;
    auto& covered = AddImage({400, 0}, TwoColumns());
    covered.cover = {1, 1, 1, 0.5f};
    Draw();
    EXPECT_EQ(at(0, 0), "4040ff") << "a quarter of white over blue";
    EXPECT_EQ(at(-240, 20), "ff0000");
    EXPECT_EQ(at(-160, 20), "008000");
    EXPECT_EQ(at(240, 20), "ff0000") << "mirrored";
    EXPECT_EQ(at(160, 20), "008000");
    EXPECT_EQ(at(360, 0), "ff8080") << "half covered with white";
    EXPECT_EQ(at(0, 200), "000000");
}

TEST_F(DrawingTest, BlendsOverABackground) {
    auto& ground = AddImage({0, 0});
    ground.GetObject().place = Place::Fill();
    ground.color = {0, 0, 1};
    AddImage({0, 0}).color = {1, 1, 1, 0.25f};
    AddImage({200, 0}).gradient = {{1, 0, 0, 0}, {1, 0, 0, 1}};
    Draw();
    ASSERT_EQ(painter.Batches().size(), 1u) << "all three share the ground's batch";
    EXPECT_EQ(at(0, 200), "0000ff");
    EXPECT_EQ(at(0, 0), "4040ff");
    EXPECT_EQ(at(200, 40), "1b00e4");
    EXPECT_EQ(at(200, -39), "e4001b");
    EXPECT_EQ(at(0, 380), "0000ff") << "behind the bar above a square window too";
}

TEST_F(DrawingTest, ASmallPictureShowsTheMeanOfItsPixels) {
    Sprite sprite;
    sprite.page = std::make_shared<Texture>(glm::ivec2(8), Texture::Kind::Color, [] {
        std::vector<std::uint8_t> rgba(8 * 8 * 4);
        for (int y = 0; y < 8; ++y)
            std::ranges::copy(std::array{0xf8, 0x80, 0x40, 0xff}, &rgba[y * 8 * 4]);  // one column
        return rgba;
    });
    sprite.size = {8, 8};
    AddImage({0.5f, -0.5f}, std::make_shared<const Sprite>(sprite)).GetObject().place.size = {1, 1};
    Draw();
    EXPECT_EQ(at(0, 0), "1f1008");
}

TEST_F(DrawingTest, TexturesNotDrawnForLongestMakeRoomAndComeBack) {
    // The budget holds four of them, but not five.
    const glm::ivec2 size(4096, Texture::budget * 2 / 9 / 4096 / 4);
    std::array<int, 5> loads{};
    std::vector<Image*> images;
    for (int i = 0; i < 5; ++i) {
        Sprite sprite{.size = {100, 100}};
        sprite.page = std::make_shared<Texture>(size, Texture::Kind::Color, [&, i] {
            ++loads[i];
            return std::vector<std::uint8_t>(std::size_t{4} * size.x * size.y, 255);
        });
        images.push_back(&AddImage({i * 110, 0}, std::make_shared<const Sprite>(sprite)));
    }
    const auto draw = [&](std::initializer_list<int> shown) {
        for (int i = 0; i < 5; ++i) images[i]->SetEnabled(std::ranges::count(shown, i));
        Draw();
        for (const int i : shown) EXPECT_EQ(at(i * 110, 0), "ffffff") << i;
    };
    draw({0, 1});
    draw({0, 2, 3});
    draw({4});
    EXPECT_LE(Texture::UploadedBytes(), Texture::budget);
    draw({0, 1, 2, 3, 4});  // more than the budget, all at once
    EXPECT_EQ(loads, (std::array{1, 2, 1, 1, 1}));
}

TEST_F(DrawingTest, APictureInStripsMayBeLargerThanTheDriversTextures) {
    GLint largest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    const glm::ivec2 size(largest + 2, 4);
    Sprite sprite{.size = {100, 100}};
    sprite.page = std::make_shared<Texture>(size, [&](const Texture::TakeRows& take) {
        take(0, std::vector<std::uint8_t>(std::size_t{2} * size.x * 4, 255));
        take(2, std::vector<std::uint8_t>(std::size_t{2} * size.x * 4, 128));
        return true;
    });
    AddImage({0, 0}, std::make_shared<const Sprite>(sprite));
    Draw();
    EXPECT_EQ(at(0, 40), "ffffff");
    EXPECT_EQ(at(0, -40), "808080");
}

TEST_F(DrawingTest, AScreenAtRestIsNotDrawnAgain) {
    Image& image = AddImage({0, 0}, TwoColumns());
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"the first frame", [] {}},
        {"a move", [&] { image.GetObject().place.position.x += 10; }},
        {"another picture in the same place", [&] { image.sprite = TwoColumns(); }},
        {"new pixels in a texture", Texture::MarkChange},
        {"an empty screen", [&] { image.SetEnabled(false); }},
    };
    for (const auto& [what, change] : changes) {
        change();
        EXPECT_TRUE(window.Draw()) << what;
        Frames(1);
        EXPECT_FALSE(window.Draw()) << "after " << what;
    }
}

TEST_F(WindowTest, PausesWhileMinimised) {
    const Environment driver("SDL_VIDEODRIVER", "offscreen");
    Window window;
    ASSERT_EQ(window.Open({.title = "test"}), "");
    const auto isPausedAfter = [&](SDL_WindowEventID change) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(change)}};
        SDL_PushEvent(&event);
        window.PollEvents(controls.input);
        return window.IsPaused();
    };
    isPausedAfter(SDL_WINDOWEVENT_SHOWN);
    for (const auto comeback : {SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MAXIMIZED}) {
        EXPECT_TRUE(isPausedAfter(SDL_WINDOWEVENT_MINIMIZED));
        EXPECT_FALSE(isPausedAfter(comeback));
    }
}

}  // namespace
