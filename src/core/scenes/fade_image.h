#pragma once

#include "engine/stage/canvas/graphic.h"
#include "engine/stage/render/sprite.h"

// A fade that belongs to one scene. Its colour first covers the area where the mask is opaque, then everything.
class FadeImage final : public Graphic {
public:
    float Range() const { return cutoutRange; }
    void SetRange(float range);  // 0: switched off, 1: covers everything
    void SetParamater(SpritePtr texture, Color mask_color);

    void Draw(Painter& painter, const Rect& area) override;

    void Fields(auto& f) {
        Graphic::Fields(f);
        f("maskTexture", maskTexture);
        f("cutoutRange", cutoutRange);
    }

private:
    SpritePtr maskTexture;
    float cutoutRange = 0;
};
