#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/base/objects/object.h"
#include "engine/stage/animation/timeline.h"
#include "engine/stage/canvas/image.h"

// The clips of the ending's timeline, and its clouds.

// Scrolls a block of text from below its parent until it has left at the top.
class Ending_Text final : public TimelineClip {
public:
    void OnClipStart() override { OnClipFrame(0); }
    void OnClipFrame(float time) override;

    void Fields(auto& f) {
        TimelineClip::Fields(f);
        f("TargetText", TargetText);
    }

private:
    Ref<Object> TargetText;  // hangs from its parent's lower edge by its top
};

// Moves and scales a picture evenly.
class Ending_ScaleBG final : public TimelineClip {
public:
    void OnClipFrame(float time) override;

    void Fields(auto& f) {
        TimelineClip::Fields(f);
        f("Target", Target);
        f("StartPos", StartPos);
        f("EndPos", EndPos);
        f("StartScale", StartScale);
        f("EndScale", EndScale);
    }

private:
    Ref<Object> Target;
    glm::vec2 StartPos{0}, EndPos{0};
    glm::vec3 StartScale{1}, EndScale{1};
};

// The pictures of an Ending_ScreenShot clip, in the order in which they show.
class Ending_ScreenShot_Connect final : public Component {
public:
    void Fields(auto& f) { f("childRects", childRects); }

    std::vector<Ref<Image>> childRects;
};

// Shows pictures for equal shares of the clip. Each fades in over the one before while it shrinks to its size; at the
// end all fade out together.
class Ending_ScreenShot final : public TimelineClip {
public:
    void OnTimelineStart() override;
    void OnClipFrame(float time) override;

    void Fields(auto& f) {
        TimelineClip::Fields(f);
        f("ParentRect", ParentRect);
        f("FadeTime", FadeTime);
        f("FadeStartScale", FadeStartScale);
        f("LastFadeTime", LastFadeTime);
    }

private:
    static constexpr float LastFadeTimeSpace = 0.05f;  // seconds between the end of the last fade and that of the clip

    Ref<Ending_ScreenShot_Connect> ParentRect;
    float FadeTime = 0.5f, FadeStartScale = 1.1f, LastFadeTime = 1;

    std::vector<glm::vec3> childScale;  // as the scene has them
};

// Lets clouds drift to the right across their parent, over and over. It does not depend on the timeline.
class Ending_CloudMove final : public Component {
public:
    void Update() override;

    void Fields(auto& f) {
        f("TargetImage", TargetImage);
        f("Speed", Speed);
    }

private:
    std::vector<Ref<Object>> TargetImage;  // anchored at the parent's left edge
    std::vector<float> Speed;              // units a second, one for each cloud
};
