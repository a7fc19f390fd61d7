#pragma once

#include <AL/alc.h>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

#include "engine/stage/audio/sound_clip.h"

// The audio device. Nothing waits for it: audio players keep their own time, so the game also runs without one.
class SoundOutput {
public:
    // Null, with a notice, where there is no device. Closing it waits for the sound server, which may hang: a program
    // that ends leaves it open.
    static std::unique_ptr<SoundOutput> Open();
    static SoundOutput* Current();  // null: silence

    explicit SoundOutput(ALCdevice* device, const int* attributes = nullptr);
    ~SoundOutput();
    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    // Music goes on there, and effects end. Waits for the sound server.
    void MoveTo(ALCdevice* device, const int* attributes = nullptr);

    // Returns an id for later calls, or 0 when every voice is taken. Ids of ended sounds are ignored.
    using VoiceId = unsigned;
    VoiceId Start(const SoundClipPtr& clip, float volume, bool loop);
    void SetVolume(VoiceId voice, float volume);
    void Stop(VoiceId voice);
    void SetPaused(bool paused);  // while the program is in the background

private:
    struct Voice {
        unsigned source = 0;
        unsigned turn = 0;  // how often it has been used
        SoundClipPtr clip;  // keeps what it plays
        float volume = 1;
        bool loop = false;
        std::unique_ptr<SoundStream> stream;  // of a clip that is streamed
    };

    Voice* Find(VoiceId voice);
    static void SetGain(Voice& voice, float volume);
    void Free(Voice& voice);
    unsigned BufferOf(const SoundClipPtr& clip);
    void Feed(std::stop_token stop);
    void PauseDevice(bool paused) const;
    void FeedVoice(Voice& voice, std::unique_lock<std::mutex>& lock);

    ALCdevice* m_Device = nullptr;
    ALCcontext* m_Context = nullptr;
    std::vector<Voice> m_Voices;
    struct Whole {
        std::weak_ptr<const SoundClip> clip;
        unsigned buffer;
    };
    std::unordered_map<const SoundClip*, Whole> m_Wholes;
    std::mutex m_Lock;  // over the voices: music is read and decoded on a thread of its own
    std::condition_variable_any m_Wake;
    bool m_HasNewStream = false, m_IsPaused = false;
    std::jthread m_Feeder;  // last: stops first
};
