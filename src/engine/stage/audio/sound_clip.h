#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <streambuf>
#include <string>
#include <string_view>
#include <vector>

// A sound of a package. A short one is decoded once and kept by the device. A long one is streamed from its file.
class SoundClip {
public:
    // Opens the file at its beginning, on any thread. Null if it is missing.
    using OpenFile = std::function<std::unique_ptr<std::streambuf>()>;
    // WAV, Ogg Vorbis or FLAC. Null, with the reason logged, for anything else.
    static std::shared_ptr<const SoundClip> Read(std::string name, OpenFile openFile);

    const std::string& Name() const { return m_Name; }
    float Length() const { return static_cast<float>(m_Frames) / static_cast<float>(m_Rate); }  // seconds
    int Channels() const { return m_Channels; }
    int Rate() const { return m_Rate; }  // frames a second
    bool IsStreamed() const;
    std::vector<std::int16_t> Samples() const;  // decodes all of them

private:
    friend class SoundStream;

    std::string m_Name;
    OpenFile m_OpenFile;
    std::int64_t m_Frames = 0;
    int m_Channels = 1, m_Rate = 44100;
};
using SoundClipPtr = std::shared_ptr<const SoundClip>;

// The sound of that name in the packages that are open; null for an unknown one. Templates name sounds this way.
SoundClipPtr FindSound(std::string_view name);
// Set by the code that opens the packages.
void SetSoundSource(std::function<SoundClipPtr(std::string_view name)> source);

// An unknown name is logged and leaves the place silent.
bool FromText(std::string_view text, SoundClipPtr& clip);

// Reads a clip bit by bit.
class SoundStream {
public:
    explicit SoundStream(const SoundClip& clip);
    ~SoundStream();

    // The next samples, at most as many as there is room for; fewer at the end, from where a loop restarts.
    std::size_t Read(std::span<std::int16_t> room, bool loop);

private:
    friend class SoundClip;
    struct File;
    std::unique_ptr<File> m_File;
};
