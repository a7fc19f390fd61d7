#include "engine/stage/audio/sound_clip.h"

#include <algorithm>
#include <cstring>
#include <sndfile.hh>

#include "engine/base/log.h"

namespace {

std::function<SoundClipPtr(std::string_view)> g_Source;

constexpr float longestWhole = 15;  // seconds; anything longer is streamed

// libsndfile's view of bytes in memory.
struct Memory {
    std::string bytes;
    sf_count_t at = 0;

    static SF_VIRTUAL_IO Functions() {
        const auto self = [](void* memory) -> Memory& { return *static_cast<Memory*>(memory); };
        static const auto the = self;
        return {[](void* m) { return static_cast<sf_count_t>(the(m).bytes.size()); },
                [](sf_count_t offset, int whence, void* m) {
                    const auto size = static_cast<sf_count_t>(the(m).bytes.size());
                    const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? the(m).at : size;
                    return the(m).at = std::clamp<sf_count_t>(from + offset, 0, size);
                },
                [](void* target, sf_count_t count, void* m) {
                    count = std::min(count, static_cast<sf_count_t>(the(m).bytes.size()) - the(m).at);
                    std::memcpy(target, the(m).bytes.data() + the(m).at, static_cast<std::size_t>(count));
                    the(m).at += count;
                    return count;
                },
                [](const void*, sf_count_t, void*) { return sf_count_t{0}; }, [](void* m) { return the(m).at; }};
    }
};

}  // namespace

void SetSoundSource(std::function<SoundClipPtr(std::string_view)> source) { g_Source = std::move(source); }

SoundClipPtr FindSound(std::string_view name) { return g_Source ? g_Source(name) : nullptr; }

bool FromText(std::string_view text, SoundClipPtr& clip) {
    clip = FindSound(text);
    if (!clip && !text.empty()) Log::Error("There is no sound \"{}\"", text);
    return true;
}

struct SoundStream::File {
    explicit File(std::string bytes) : memory{std::move(bytes)}, handle(functions, &memory) {}

    SF_VIRTUAL_IO functions = Memory::Functions();
    Memory memory;
    SndfileHandle handle;
};

SoundClipPtr SoundClip::Read(std::string name, ReadFile readFile) {
    auto clip = std::make_shared<SoundClip>();
    clip->m_Name = std::move(name);
    clip->m_ReadFile = std::move(readFile);
    SoundStream stream(clip);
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
    samples.resize(SoundStream(shared_from_this()).Read(samples, false));
    return samples;
}

SoundStream::SoundStream(SoundClipPtr clip)
    : m_Clip(std::move(clip)), m_File(std::make_unique<File>(m_Clip->m_ReadFile())) {}
SoundStream::~SoundStream() = default;

std::size_t SoundStream::Read(std::span<std::int16_t> room, bool loop) {
    std::size_t count = 0;
    for (bool atStart = false; count < room.size();) {
        const auto read = m_File->handle.read(room.data() + count, static_cast<sf_count_t>(room.size() - count));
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
