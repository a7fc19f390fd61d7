/*
 * Checks how the range of a fade is split between its two layers: the mask reaches full alpha over
 * the first half, and the plain colour is opaque by the end.
 */
#include "core/scenes/fade_image.h"

#include "engine/stage/render/texture.h"
#include "rig/stage_test.h"

namespace {

class FadeImageTest : public StageTest {
protected:
    // The alpha with which the mask and the plain colour are drawn.
    std::pair<int, int> Drawn(float range) {
        fade.SetRange(range);
        Frames(1);
        std::pair<int, int> alphas;
        // A batch with a page is the mask, one without is the plain colour. A layer that was not
        // drawn keeps the pair's initial 0.
        for (const auto& batch : painter.Batches())
            (batch.page ? alphas.first : alphas.second) = painter.Vertices()[batch.indices[0]].color[3];
        return alphas;
    }

    Object& canvas = AddCanvas().GetObject();
    FadeImage& fade = canvas.AddChild("fade").AddComponent<FadeImage>();
};

TEST_F(FadeImageTest, TheMaskIsCoveredFirst) {
    const auto page = std::make_shared<Texture>(glm::ivec2(8), Texture::Kind::Color, nullptr);
    fade.GetObject().place = Place::Fill(0);
    fade.SetParamater(std::make_shared<Sprite>(Sprite{.page = page, .size = {8, 8}}), {0, 0, 0, 1});
    EXPECT_EQ(Drawn(0), std::pair(0, 0));
    EXPECT_FALSE(fade.IsEnabled());
    // A quarter of the range is half of the mask's share: 0.25 * 2 * 255 = 127.5, drawn as 128.
    EXPECT_EQ(Drawn(0.25f), std::pair(128, 0));
    EXPECT_EQ(Drawn(0.5f), std::pair(255, 0));
    EXPECT_EQ(Drawn(1).second, 255) << "everything";
}

}  // namespace
