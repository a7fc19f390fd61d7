#include "engine/stage/window.h"

#include <cstdlib>
#include <fmt/core.h>

#include "engine/stage/alpha_group.h"
#include "engine/stage/image.h"
#include "engine/stage/renderer.h"
#include "engine/stage/target.h"
#include "engine/stage/texture.h"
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

TEST_F(WindowTest, DrawsWhatThePainterCollected) {
    const Environment driver("SDL_VIDEODRIVER", "offscreen");
    Window window;
    ASSERT_EQ(window.Open({.title = "test"}), "");
    Renderer renderer;

    AddImage({0, 0}).color = {0, 0, 1};
    AddImage({0, 0}).GetObject().AddComponent<AlphaGroup>().alpha = 0.25f;  // white over blue
    AddImage({-200, 0}, TwoColumns());
    AddImage({200, 0}, TwoColumns()).GetObject().place.scale.x = -1;
    auto& covered = AddImage({400, 0}, TwoColumns());
    covered.cover = {1, 1, 1, 0.5f};
    Frames(1);

    SetCurrentScreen(ScreenSize::OfWindow({1280, 800}));
    const Target target({1280, 800}, false);
    target.Use();
    painter.Begin(CurrentScreen().pixels);
    DrawCanvases(painter);
    renderer.Draw(painter, CurrentScreen().Corner(), CurrentScreen().pixels);
    const auto pixels = target.Read();
    const auto at = [&](int x, int y) {  // from the centre, y up
        const auto* pixel = &pixels[((400 - y) * 1280 + 640 + x) * 4];
        return fmt::format("{:02x}{:02x}{:02x}", pixel[0], pixel[1], pixel[2]);
    };
    EXPECT_EQ(at(0, 0), "4040ff") << "a quarter of white over blue";
    EXPECT_EQ(at(-240, 20), "ff0000");
    EXPECT_EQ(at(-160, 20), "008000");
    EXPECT_EQ(at(240, 20), "ff0000") << "mirrored";
    EXPECT_EQ(at(160, 20), "008000");
    EXPECT_EQ(at(360, 0), "ff8080") << "half covered with white";
    EXPECT_EQ(at(0, 200), "000000");
}

}  // namespace
