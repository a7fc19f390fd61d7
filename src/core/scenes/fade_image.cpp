#include "core/scenes/fade_image.h"

#include <algorithm>

#include "engine/stage/render/painter.h"

void FadeImage::SetRange(float range) {
    cutoutRange = range;
    SetEnabled(range > 0);
}

void FadeImage::SetParamater(SpritePtr texture, Color mask_color) {
    maskTexture = std::move(texture);
    color = mask_color;
}

void FadeImage::Draw(Painter& painter, const Rect& area) {
    const Color tint = color * shade;
    if (!maskTexture) return painter.Fill(area, {tint.Faded(cutoutRange)});
    const float masked = std::min(cutoutRange * 2, 1.0f), rest = std::max(cutoutRange * 2 - 1, 0.0f);
    painter.Picture(*maskTexture, area, {tint.Faded(masked), tint.WithAlpha(1)});
    painter.Fill(area, {tint.Faded(rest)});
}
