#include "engine/stage/audio/sound_clip.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <sndfile.hh>
#include <sstream>

#include "engine/base/text/log.h"

namespace {

std::function<SoundClipPtr(std::string_view)> g_Source;

constexpr float longestWhole = 5;  // seconds; anything longer is streamed

// How libsndfile reads a file that it did not open itself.
std::streambuf& Bytes(void* file) { return *static_cast<std::streambuf*>(file); }

sf_count_t Seek(sf_count_t offset, int whence, void* file) {
    const auto from = whence == SEEK_SET ? std::ios::beg : whence == SEEK_CUR ? std::ios::cur : std::ios::end;
    return Bytes(file).pubseekoff(offset, from, std::ios::in);
}

sf_count_t Position(void* file) { return Seek(0, SEEK_CUR, file); }

sf_count_t Size(void* file) {
    const sf_count_t position = Position(file), size = Seek(0, SEEK_END, file);
    Seek(position, SEEK_SET, file);
    return size;
}

SF_VIRTUAL_IO Functions() {
    return {Size, Seek,
            [](void* target, sf_count_t count, void* file) -> sf_count_t {
                return Bytes(file).sgetn(static_cast<char*>(target), count);
            },
            [](const void*, sf_count_t, void*) { return sf_count_t{0}; }, Position};
}

}  // namespace

void SetSoundSource(std::function<SoundClipPtr(std::string_view)> source) { g_Source = std::move(source); }

SoundClipPtr FindSound(std::string_view name) { return g_Source ? g_Source(name) : nullptr; }

bool FromText(std::string_view text, SoundClipPtr& clip) {
    clip = FindSound(text);
    if (!clip && !text.empty()) Log::Error("There is no sound \"{}\"", text);
    return true;
}

namespace {

// Compressed music can exceed full scale. Read as 16-bit samples, its peaks would wrap round and crackle.
sf_count_t ReadClamped(SndfileHandle& file, std::span<std::int16_t> room) {
    std::array<float, 4096> samples;
    const auto count = file.read(samples.data(), static_cast<sf_count_t>(std::min(room.size(), samples.size())));
    for (std::size_t i = 0; i < static_cast<std::size_t>(std::max<sf_count_t>(count, 0)); ++i)
        room[i] = static_cast<std::int16_t>(std::lround(std::clamp(samples[i], -1.0f, 1.0f) * 32767));
    return count;
}

}  // namespace

struct SoundStream::File {
    explicit File(std::unique_ptr<std::streambuf> opened)
        : bytes(opened ? std::move(opened) : std::make_unique<std::stringbuf>()), handle(functions, bytes.get()) {}

    SF_VIRTUAL_IO functions = Functions();
    std::unique_ptr<std::streambuf> bytes;
    SndfileHandle handle;
};

SoundClipPtr SoundClip::Read(std::string name, OpenFile openFile) {
    auto clip = std::make_shared<SoundClip>();
    clip->m_Name = std::move(name);
    clip->m_OpenFile = std::move(openFile);
    const SoundStream stream(*clip);
    const SndfileHandle& file = stream.m_File->handle;
    if (file.error() != 0 || file.frames() <= 0 || file.channels() < 1 || file.channels() > 2 ||
        file.samplerate() <= 0) {
        Log::Error("\"{}\" is no sound that can be played", clip->m_Name);
        return nullptr;
    }
    clip->m_Frames = file.frames();
    clip->m_Channels = file.channels();
    clip->m_Rate = file.samplerate();
    return clip;
}

bool SoundClip::IsStreamed() const { return Length() > longestWhole; }

std::vector<std::int16_t> SoundClip::Samples() const {
    std::vector<std::int16_t> samples(static_cast<std::size_t>(m_Frames * m_Channels));
    samples.resize(SoundStream(*this).Read(samples, false));
    return samples;
}

SoundStream::SoundStream(const SoundClip& clip) : m_File(std::make_unique<File>(clip.m_OpenFile())) {}
SoundStream::~SoundStream() = default;

std::size_t SoundStream::Read(std::span<std::int16_t> room, bool loop) {
    std::size_t count = 0;
    for (bool atStart = false; count < room.size();) {
        const auto read = ReadClamped(m_File->handle, room.subspan(count));
        count += static_cast<std::size_t>(std::max<sf_count_t>(read, 0));
        if (read > 0) {
            atStart = false;
        } else {
            if (!loop || atStart) break;
            m_File->handle.seek(0, SEEK_SET);
            atStart = true;
        }
    }
    return count;
}
