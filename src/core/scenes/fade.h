#pragma once

#include "engine/base/objects/callback.h"
#include "engine/base/objects/object.h"
#include "engine/stage/canvas/graphic.h"

// The image that covers the whole screen during a fade.
class FadeImageCustom final : public Component {
public:
    enum { Darken = 1, Brighten = -1 };

    void SetRange(int type, float range, Color fade_color);
    float GetRange() const { return cutoutRange; }  // how far the last fade has come, 0 to 1
    bool HidesAll() const { return fedeImage && fedeImage->IsEnabled() && fedeImage->color.a >= 1; }

    void OnAwake() override { fedeImage->SetEnabled(false); }

    void Fields(auto& f) { f("fedeImage", fedeImage); }

private:
    void UpdateMaskCutout(int type, float range, Color fade_color);

    Ref<Graphic> fedeImage;
    float cutoutRange = 0;
};

// Darkens and brightens the screen in scaled game time. A time of 0 takes one frame.
class Fade final : public Component {
public:
    void FadeIn(Ref<FadeImageCustom> fade_image, float time, Color fade_color, Callback<> action = nullptr);  // to dark
    void FadeOut(Ref<FadeImageCustom> fade_image, float time, Color fade_color,
                 Callback<> action = nullptr);  // to bright

private:
    Routine FadeRoutine(int type, Ref<FadeImageCustom> fade_image, float time, Color fade_color, Callback<> action);

    float m_Range = 0;  // 1: fully dark
    RoutineHandle m_Running;
};
