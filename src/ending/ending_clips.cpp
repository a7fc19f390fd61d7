#include "ending/ending_clips.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/base/objects/world.h"

namespace {

// How far `time` is into a span, from 0 to 1. A span without length is over as soon as it begins.
float Progress(float time, float length) {
    if (length > 0) return std::clamp(time / length, 0.f, 1.f);
    return time < 0 ? 0.f : 1.f;
}

}  // namespace

void Ending_Text::OnClipFrame(float time) {
    const float way = TargetText->Size().y + TargetText->Parent()->Size().y;
    TargetText->place.position.y = Progress(time, duration) * way;
}

void Ending_ScaleBG::OnClipFrame(float time) {
    const float progress = Progress(time, duration);
    Target->place.position = {glm::mix(StartPos, EndPos, progress), 0};
    Target->place.scale = glm::mix(StartScale, EndScale, progress);
}

void Ending_ScreenShot::OnTimelineStart() {
    childScale.clear();
    for (const auto& picture : ParentRect->childRects) {
        picture->color = {1, 1, 1, 0};
        childScale.push_back(picture->GetObject().place.scale);
    }
}

// Every picture follows from the time alone, so a slow frame cannot leave one half shown.
void Ending_ScreenShot::OnClipFrame(float time) {
    const auto& pictures = ParentRect->childRects;
    const float oneTime = duration / static_cast<float>(pictures.size());
    const float timeLeft = duration - LastFadeTimeSpace - time;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        Image& picture = *pictures[i];
        if (timeLeft <= LastFadeTime) {
            picture.color.a = Progress(timeLeft, LastFadeTime);
            continue;
        }
        picture.color.a = Progress(time - static_cast<float>(i) * oneTime, FadeTime);
        picture.GetObject().place.scale = childScale[i] * glm::mix(FadeStartScale, 1.f, picture.color.a);
    }
}

void Ending_CloudMove::Update() {
    for (std::size_t i = 0; i < std::min(TargetImage.size(), Speed.size()); ++i) {
        Object& cloud = *TargetImage[i];
        const float halfWidth = cloud.Size().x / 2;
        float& x = cloud.place.position.x;
        x += Speed[i] * World::Current().clock.Delta();
        if (x - halfWidth > TargetImage.front()->Parent()->Size().x) x = -halfWidth;
    }
}
