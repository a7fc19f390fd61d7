#pragma once

#include <deque>

#include "engine/base/objects/component.h"
#include "engine/stage/audio/sound_output.h"

// Plays one clip. It keeps time by the frames, not by the device, so sounds end on time without a device and in tests.
// The game's time scale does not affect it.
class AudioPlayer final : public Component {
public:
    SoundClipPtr clip;
    bool loop = false;

    void Play(float delay = 0);  // from the start; seconds
    void Stop();
    bool IsPlaying() const;  // while its delay runs, too
    float Time() const;      // seconds into the clip, 0 when it doesn't play
    float Length() const { return clip ? clip->Length() : 0; }

    float Volume() const { return m_Volume; }
    void SetVolume(float volume);  // heard at once

    void Update() override;
    void OnDisable() override { Stop(); }

    void Fields(auto& f) {
        f("loop", loop);
        f("volume", m_Volume);
    }

private:
    double Elapsed() const;  // since it is heard; negative while its delay runs

    SoundClipPtr m_Played;
    SoundOutput::VoiceId m_Voice = 0;
    double m_HeardFrom = 0;
    float m_Volume = 1;
    bool m_Waits = false;
};

// The sounds played most recently, the newest last; tests read it.
struct PlayedSound {
    std::string clip;
    float volume, delay;
    bool loop;
};
std::deque<PlayedSound>& SoundLog();
