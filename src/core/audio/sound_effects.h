#pragma once

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"

// Plays the effect that an animation's event names by its row.
class SoundEvent final : public Component {
public:
    void OnSEEvent(int param) { PlaySound(static_cast<SELabel>(param)); }

    static void Handlers(auto& h) { h("OnSEEvent", &SoundEvent::OnSEEvent); }
};

// The sound of a particle effect: once for each time that it plays, from its object, so that it ends with it.
class SoundExecutePlay final : public Component {
public:
    void Update() override;

    void Fields(auto& f) {
        f("delayTime", delayTime);
        f("clip", clip);
    }

private:
    float delayTime = 0;  // seconds of game time
    SoundClipPtr clip;

    Ref<Object> m_Sound;
    float m_Elapsed = 0;
    bool m_Started = false;
};
