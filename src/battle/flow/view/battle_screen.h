#pragma once

#include "core/common/singleton_component.h"
#include "engine/stage/canvas/image.h"

// A full-screen tint that effects can colour.
class BattleTint : public Component {
public:
    void Fields(auto& f) { f("image", image); }

    Ref<Image> image;
};

class BattleScreen final : public SingletonComponent<BattleScreen, BattleTint> {};            // behind the figures
class BattleScreenFront final : public SingletonComponent<BattleScreenFront, BattleTint> {};  // in front of them

// While the particle effect on their object plays, these give a tint its colour over life.
class BattleScreenSetting final : public Component {
public:
    void Update() override;
    void OnDestroy() override;  // clears the tint
};

class BattleScreenFrontSetting final : public SingletonComponent<BattleScreenFrontSetting> {
public:
    void Update() override;
};

// An aid for tuning effects: copies the state of the particle effect on its object to where a debugger can read it.
class BattleParticleSystemParamView final : public Component {
public:
    void Update() override;

    bool isPlaying = false;
    float time = 0, duration = 0;
    bool colorOverLifetimeEnabled = false;
    Color colorOverLifetimeColor;
};
