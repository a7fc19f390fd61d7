#include <cstdlib>
#include <epoxy/gl.h>

#include "engine/stage/render/texture.h"
#include "engine/stage/render/window.h"
#include "rig/game_test.h"

namespace {

// The game with its invisible window.
class DrawnGameTest : public GameTest {
protected:
    void SetUp() override {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        ASSERT_EQ(window.Open({.title = "test"}), "");
        world.OnPhase(Phase::Draw, [this] { window.Draw(); });
    }

    static std::vector<std::uint32_t> ReadPixels() {
        std::vector<std::uint32_t> pixels(1280 * 720);
        glReadPixels(0, 0, 1280, 720, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        return pixels;
    }

    // How many pixels would differ if the last frame had been drawn whole.
    std::size_t WrongPixels() {
        const auto shown = ReadPixels();
        Texture::MarkChange();
        EXPECT_TRUE(window.Draw());
        const auto whole = ReadPixels();
        std::size_t wrong = 0;
        for (std::size_t i = 0; i < whole.size(); ++i) wrong += shown[i] != whole[i];
        return wrong;
    }

    Window window;
};

// A software driver draws only the parts of a frame that have changed.
TEST_F(DrawnGameTest, PartlyDrawnFramesLookLikeWholeOnes) {
    Begin(PreparedGame::LateGame);
    Open("Town_00");
    for (const char* target : {"", "Top/Menu", "Page/Items", "TopWindowManager/Home", "Points/TOWN_07",
                               "TopWindowManager/Back", "Points/TOWN_02", "Service0", "Tab1"}) {
        if (*target) Tap(target);
        for (int sample = 0; sample < 8; ++sample) {
            Frames(4);
            EXPECT_EQ(WrongPixels(), 0) << "sample " << sample << " after a tap on \"" << target << "\"";
        }
        Settle();
    }
}

}  // namespace
