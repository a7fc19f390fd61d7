#include "engine/stage/audio/sound_output.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <fcntl.h>
#include <future>
#include <unistd.h>
#include <utility>

#include "engine/base/text/log.h"

namespace {

constexpr unsigned voiceCount = 112;  // effects, and music changing hands

// Of a stream. Together they bridge more than a second.
constexpr int bufferCount = 4;
constexpr std::size_t bufferFrames = 16384;

SoundOutput* g_Current = nullptr;

ALenum FormatOf(const SoundClip& clip) { return clip.Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }

void Upload(unsigned buffer, const SoundClip& clip, std::span<const std::int16_t> samples) {
    alBufferData(buffer, FormatOf(clip), samples.data(), static_cast<ALsizei>(samples.size_bytes()), clip.Rate());
}

int StateOf(unsigned source, ALenum what) {
    int value = 0;
    alGetSourcei(source, what, &value);
    return value;
}

// A lost device, whose server has ended, plays whatever it gets at once.
bool IsConnected(ALCdevice* device) {
    int isConnected = 0;
    alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    return isConnected != 0;
}

void DropPlayedBuffers(unsigned source) {
    for (int played = StateOf(source, AL_BUFFERS_PROCESSED); played > 0; --played) {
        unsigned buffer = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        alDeleteBuffers(1, &buffer);
    }
}

// A sound server that does not respond would delay the start by a minute.
ALCdevice* OpenDeviceInTime() {
    std::packaged_task<ALCdevice*()> task([] { return alcOpenDevice(nullptr); });
    auto device = task.get_future();
    std::thread(std::move(task)).detach();
    return device.wait_for(std::chrono::seconds(5)) == std::future_status::ready ? device.get() : nullptr;
}

// Each sound system that is tried in vain prints several lines of its own to the standard error stream.
ALCdevice* OpenDeviceQuietly() {
    const int errors = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
    const bool canMute = errors >= 0 && nowhere >= 0;
    if (canMute) dup2(nowhere, STDERR_FILENO);
    ALCdevice* device = OpenDeviceInTime();
    if (canMute) dup2(errors, STDERR_FILENO);
    close(errors);
    close(nowhere);
    return device;
}

}  // namespace

std::unique_ptr<SoundOutput> SoundOutput::Open() {
    setenv("ALSOFT_LOGLEVEL", "0", false);  // or each failed attempt to reconnect prints a line
    ALCdevice* device = OpenDeviceQuietly();
    if (device) return std::make_unique<SoundOutput>(device);
    Log::Notice("No sound device: the game is silent");
    return nullptr;
}

SoundOutput* SoundOutput::Current() { return g_Current; }

SoundOutput::SoundOutput(ALCdevice* device, const int* attributes) : m_Voices(voiceCount) {
    MoveTo(device, attributes);
    g_Current = this;
    m_Feeder = std::jthread([this](std::stop_token stop) { Feed(std::move(stop)); });
}

SoundOutput::~SoundOutput() {
    m_Feeder.request_stop();
    m_Feeder.join();
    g_Current = nullptr;
    for (Voice& voice : m_Voices) {
        Free(voice);
        alDeleteSources(1, &voice.source);
    }
    for (const auto& [clip, whole] : m_Wholes) alDeleteBuffers(1, &whole.buffer);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(m_Context);
    alcCloseDevice(m_Device);
}

void SoundOutput::MoveTo(ALCdevice* device, const int* attributes) {
    ALCcontext* context = alcCreateContext(device, attributes);  // null if its server has ended, too
    if (context) {
        const std::scoped_lock lock(m_Lock);
        std::swap(m_Device, device);
        std::swap(m_Context, context);
        alcMakeContextCurrent(m_Context);
        alDistanceModel(AL_NONE);
        m_Wholes.clear();
        for (Voice& voice : m_Voices) {
            alGenSources(1, &voice.source);
            SetGain(voice, voice.volume);
        }
    }
    // The former ones, with their sources and buffers, or those that failed.
    alcDestroyContext(context);
    alcCloseDevice(device);
}

void SoundOutput::SetGain(Voice& voice, float volume) {
    voice.volume = std::max(volume, 0.0f);
    alSourcef(voice.source, AL_GAIN, voice.volume);
}

SoundOutput::VoiceId SoundOutput::Start(const SoundClipPtr& clip, float volume, bool loop) {
    const std::scoped_lock lock(m_Lock);
    const auto free = std::find_if(m_Voices.begin(), m_Voices.end(), [](const Voice& voice) {
        return !voice.clip || (!voice.clip->IsStreamed() && StateOf(voice.source, AL_SOURCE_STATE) != AL_PLAYING);
    });
    if (free == m_Voices.end()) return 0;
    Voice& voice = *free;
    Free(voice);
    ++voice.turn;
    voice.clip = clip;
    voice.loop = loop;
    SetGain(voice, volume);
    alSourcei(voice.source, AL_LOOPING, loop && !clip->IsStreamed());
    if (clip->IsStreamed()) {
        m_HasNewStream = true;
        m_Wake.notify_one();
    } else {
        alSourcei(voice.source, AL_BUFFER, static_cast<int>(BufferOf(clip)));
        alSourcePlay(voice.source);
    }
    return static_cast<VoiceId>(free - m_Voices.begin()) + voiceCount * voice.turn;
}

SoundOutput::Voice* SoundOutput::Find(VoiceId id) {
    Voice& voice = m_Voices[id % voiceCount];
    return id != 0 && voice.clip && voice.turn == id / voiceCount ? &voice : nullptr;
}

void SoundOutput::SetVolume(VoiceId id, float volume) {
    const std::scoped_lock lock(m_Lock);
    if (Voice* voice = Find(id)) SetGain(*voice, volume);
}

void SoundOutput::Stop(VoiceId id) {
    const std::scoped_lock lock(m_Lock);
    if (Voice* voice = Find(id)) Free(*voice);
}

void SoundOutput::SetPaused(bool paused) {
    const std::scoped_lock lock(m_Lock);
    m_IsPaused = paused;
}

// Waits for the sound server.
void SoundOutput::PauseDevice(bool paused) const {
    if (!alcIsExtensionPresent(m_Device, "ALC_SOFT_pause_device")) return;
    const auto change = reinterpret_cast<LPALCDEVICEPAUSESOFT>(
        alcGetProcAddress(m_Device, paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"));
    change(m_Device);
}

void SoundOutput::Free(Voice& voice) {
    alSourceStop(voice.source);
    if (voice.clip && voice.clip->IsStreamed()) DropPlayedBuffers(voice.source);
    alSourcei(voice.source, AL_BUFFER, 0);
    voice.stream = nullptr;
    voice.clip = nullptr;
}

unsigned SoundOutput::BufferOf(const SoundClipPtr& clip) {
    if (const auto known = m_Wholes.find(clip.get()); known != m_Wholes.end() && !known->second.clip.expired())
        return known->second.buffer;
    std::erase_if(m_Wholes, [](const auto& entry) {
        if (entry.second.clip.expired()) alDeleteBuffers(1, &entry.second.buffer);
        return entry.second.clip.expired();
    });
    Whole whole{clip, 0};
    alGenBuffers(1, &whole.buffer);
    Upload(whole.buffer, *clip, clip->Samples());
    m_Wholes[clip.get()] = whole;
    return whole.buffer;
}

void SoundOutput::Feed(std::stop_token stop) {
    std::unique_lock lock(m_Lock);
    bool isPaused = false;
    while (!stop.stop_requested()) {
        if (!IsConnected(m_Device)) {  // a new server may start soon
            m_Wake.wait_for(lock, stop, std::chrono::seconds(3), [] { return false; });
            lock.unlock();
            if (ALCdevice* device = alcOpenDevice(nullptr)) MoveTo(device);
            lock.lock();
            isPaused = false;
            continue;
        }
        m_Wake.wait_for(lock, stop, std::chrono::milliseconds(50),
                        [this] { return std::exchange(m_HasNewStream, false); });
        if (isPaused != m_IsPaused) {
            isPaused = m_IsPaused;
            lock.unlock();
            PauseDevice(isPaused);
            lock.lock();
        }
        for (Voice& voice : m_Voices)
            if (voice.clip && voice.clip->IsStreamed()) FeedVoice(voice, lock);
    }
}

// Reads and decodes without the lock, so that the game never waits for it.
void SoundOutput::FeedVoice(Voice& voice, std::unique_lock<std::mutex>& lock) {
    const SoundClipPtr clip = voice.clip;
    const unsigned turn = voice.turn;
    const bool loop = voice.loop;
    auto stream = std::move(voice.stream);
    DropPlayedBuffers(voice.source);
    while (StateOf(voice.source, AL_BUFFERS_QUEUED) < bufferCount) {
        lock.unlock();
        if (!stream) stream = std::make_unique<SoundStream>(*clip);
        std::vector<std::int16_t> samples(bufferFrames * static_cast<std::size_t>(clip->Channels()));
        samples.resize(stream->Read(samples, loop));
        lock.lock();
        if (!voice.clip || voice.turn != turn) return;  // it was stopped meanwhile
        if (samples.empty()) break;
        unsigned buffer = 0;
        alGenBuffers(1, &buffer);
        Upload(buffer, *clip, samples);
        alSourceQueueBuffers(voice.source, 1, &buffer);
        if (StateOf(voice.source, AL_SOURCE_STATE) != AL_PLAYING) alSourcePlay(voice.source);  // new, or had run dry
    }
    voice.stream = std::move(stream);
    if (StateOf(voice.source, AL_BUFFERS_QUEUED) == 0) Free(voice);
}
