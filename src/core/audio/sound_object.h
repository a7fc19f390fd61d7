#pragma once

#include <string>

#include "engine/base/objects/component.h"
#include "engine/stage/audio/audio_player.h"

// A row of the sound tables.
struct SoundInfo {
    int SoundID = -1;
    std::string FileName;  // in package "sound"
    float Volume = 0;
    bool IsLoop = false;
    bool MultipleAfter = false;  // a new start stops the newest copy
    bool MultipleSkip = false;   // a new start is dropped while a copy plays
};

// One playing sound. Its volume is its base level times its fade level.
class SoundObject final : public Component {
public:
    void Play(const SoundInfo& info, float level, float delay);  // `info` lives as long as the sound service

    // Fades in to full level, starting the sound if necessary; or fades to any level and optionally stops. Times are
    // seconds of game time. A new fade replaces a running one.
    void FadeIn(float time, float delay = 0);
    void FadeOut(float time, float level, bool stop);
    bool isFade() const { return m_Fade.IsRunning(); }

    void Stop();
    void SetVolume(float level);                               // the base level
    void SetFadeVolume(float level) { m_FadeVolume = level; }  // takes effect with the next change

    bool IsPlaying() const { return m_Player->IsPlaying(); }
    float PlayTime() const { return m_Player->Time(); }
    float Length() const { return m_Player->Length(); }  // 0 without a clip
    void ClipisNull() { m_Player->clip = nullptr; }
    const SoundInfo& Info() const { return *m_Info; }

    void OnAwake() override;

private:
    Routine Fade(float time, float level, bool stop);
    void Apply() { m_Player->SetVolume(m_BaseVolume * m_FadeVolume); }

    Ref<AudioPlayer> m_Player;
    const SoundInfo* m_Info = nullptr;
    float m_BaseVolume = 1, m_FadeVolume = 1;
    RoutineHandle m_Fade;
};
