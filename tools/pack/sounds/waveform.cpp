#include "sounds/waveform.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <ogg/ogg.h>
#include <sndfile.hh>
#include <stdexcept>

#include "pack.h"

namespace {

// libsndfile reads from and writes to a string.
struct Memory {
    std::string bytes;
    sf_count_t place = 0;

    static Memory& Of(void* memory) { return *static_cast<Memory*>(memory); }
    sf_count_t Size() const { return std::ssize(bytes); }

    static SF_VIRTUAL_IO Functions() {
        return {[](void* memory) { return Of(memory).Size(); },
                [](sf_count_t offset, int whence, void* target) {
                    Memory& memory = Of(target);
                    const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? memory.place : memory.Size();
                    return memory.place = from + offset;
                },
                [](void* to, sf_count_t count, void* source) {
                    Memory& memory = Of(source);
                    count = std::clamp<sf_count_t>(memory.Size() - memory.place, 0, count);
                    std::memcpy(to, memory.bytes.data() + memory.place, static_cast<std::size_t>(count));
                    memory.place += count;
                    return count;
                },
                [](const void* from, sf_count_t count, void* target) {
                    Memory& memory = Of(target);
                    memory.bytes.resize(static_cast<std::size_t>(std::max(memory.Size(), memory.place + count)));
                    std::memcpy(memory.bytes.data() + memory.place, from, static_cast<std::size_t>(count));
                    memory.place += count;
                    return count;
                },
                [](void* memory) { return Of(memory).place; }};
    }
};

std::string Encode(const Waveform& sound, int format) {
    Memory memory;
    auto functions = Memory::Functions();
    {
        SndfileHandle file(functions, &memory, SFM_WRITE, format, sound.channels, sound.rate);
        double quality = 0.5;  // about 160 kbit/s; read by Vorbis only
        file.command(SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof(quality));
        file.command(SFC_SET_CLIPPING, nullptr, SF_TRUE);
        constexpr std::size_t piece = 4096;
        for (std::size_t frame = 0; frame < sound.Frames(); frame += piece)
            file.writef(&sound.samples[frame * static_cast<std::size_t>(sound.channels)],
                        static_cast<sf_count_t>(std::min(piece, sound.Frames() - frame)));
        if (file.error() != 0) throw std::runtime_error(file.strError());
    }
    return std::move(memory.bytes);
}

// The encoder numbers each stream at random.
std::string WithFixedNumber(std::string_view stream) {
    constexpr int numberOffset = 14, numberSize = 4;  // in a page's header
    ogg_sync_state state;
    ogg_sync_init(&state);
    const std::unique_ptr<ogg_sync_state, int (*)(ogg_sync_state*)> reader(&state, ogg_sync_clear);
    std::ranges::copy(stream, ogg_sync_buffer(&state, std::ssize(stream)));
    ogg_sync_wrote(&state, std::ssize(stream));

    std::string result;
    for (ogg_page page; ogg_sync_pageout(&state, &page) == 1;) {
        std::fill_n(page.header + numberOffset, numberSize, 1);
        ogg_page_checksum_set(&page);
        result.append(reinterpret_cast<const char*>(page.header), static_cast<std::size_t>(page.header_len));
        result.append(reinterpret_cast<const char*>(page.body), static_cast<std::size_t>(page.body_len));
    }
    return result;
}

}  // namespace

std::size_t Waveform::FrameAt(double seconds) const {
    return std::min(static_cast<std::size_t>(std::max(0.0, seconds) * rate), Frames());
}

float Waveform::Peak(std::size_t frame) const {
    const float* first = &samples[frame * static_cast<std::size_t>(channels)];
    return channels == 1 ? std::abs(*first) : std::max(std::abs(first[0]), std::abs(first[1]));
}

Waveform Waveform::Part(std::size_t begin, std::size_t end) const {
    const auto at = [this](std::size_t frame) { return samples.begin() + static_cast<long>(frame) * channels; };
    return {{at(begin), at(end)}, channels, rate};
}

void Waveform::Fade(double in, double out) {
    const auto width = static_cast<std::size_t>(channels);
    const auto ramp = [&](std::size_t length, bool atEnd) {
        for (std::size_t i = 0; i < length * width; ++i) {
            const std::size_t frame = i / width;
            samples[atEnd ? samples.size() - 1 - i : i] *= static_cast<float>(frame) / static_cast<float>(length);
        }
    };
    ramp(FrameAt(in), false);
    ramp(FrameAt(out), true);
}

void Waveform::Amplify(float gain) {
    for (float& sample : samples) sample *= gain;
}

void Waveform::Limit(float ceiling) {
    constexpr float attack = 0.002f, release = 0.06f;  // seconds for the whole way between silence and full level
    std::vector<float> gains(Frames());
    for (std::size_t i = 0; i < gains.size(); ++i) gains[i] = std::min(1.0f, ceiling / std::max(Peak(i), 1e-6f));
    const float rise = 1 / (release * static_cast<float>(rate)), fall = 1 / (attack * static_cast<float>(rate));
    for (std::size_t i = 1; i < gains.size(); ++i) gains[i] = std::min(gains[i], gains[i - 1] + rise);
    for (std::size_t i = gains.size(); i-- > 1;) gains[i - 1] = std::min(gains[i - 1], gains[i] + fall);
    const auto width = static_cast<std::size_t>(channels);
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] *= gains[i / width];
}

Waveform ParseWaveform(std::string bytes) {
    Memory memory{std::move(bytes)};
    auto functions = Memory::Functions();
    SndfileHandle file(functions, &memory);
    if (file.error() != 0 || file.frames() <= 0) throw std::runtime_error("no sound that can be read");
    if (file.channels() > 2) throw std::runtime_error("more than two channels");
    Waveform sound{{}, file.channels(), file.samplerate()};
    sound.samples.resize(static_cast<std::size_t>(file.frames() * file.channels()));
    const auto frames = file.readf(sound.samples.data(), file.frames());
    sound.samples.resize(static_cast<std::size_t>(std::max<sf_count_t>(0, frames) * file.channels()));
    return sound;
}

Waveform ReadWaveform(const std::filesystem::path& file) {
    try {
        return ParseWaveform(ReadWhole(file));
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(file.filename().string() + ": " + error.what());
    }
}

std::string ToWav(const Waveform& sound) { return Encode(sound, SF_FORMAT_WAV | SF_FORMAT_PCM_16); }
std::string ToOgg(const Waveform& sound) { return WithFixedNumber(Encode(sound, SF_FORMAT_OGG | SF_FORMAT_VORBIS)); }
