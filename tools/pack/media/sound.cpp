#include "media/sound.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <memory>
#include <sndfile.h>
#include <span>
#include <stdexcept>
#include <vector>

#include "media/library.h"
#include "media/ogg_cut.h"
#include "media/recipe.h"
#include "pack.h"

namespace {

constexpr int rate = 44100;

// How one recording is placed in the mix. Times are seconds.
struct SourceOptions {
    float gain = 1, pitch = 1;
    float start = 0, length = 60;  // of the recording
    float delay = 0, fade = 0.02f;

    void Fields(auto& f) {
        f("gain", gain);
        f("pitch", pitch);
        f("start", start);
        f("length", length);
        f("delay", delay);
        f("fade", fade);
    }
};

// Of an effect as a whole.
struct EffectOptions {
    float loudness = 0.2f;  // of its loudest moment; music and voices of the game are about as loud
    void Fields(auto& f) { f("loudness", loudness); }
};

using Samples = std::vector<float>;

// One channel, in the rate and pitch that the mix wants.
Samples Load(const std::filesystem::path& file, float pitch) {
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(sf_open(file.c_str(), SFM_READ, &info), sf_close);
    if (!sound) throw std::runtime_error(file.filename().string() + " cannot be read");
    Samples frames(static_cast<std::size_t>(info.frames * info.channels));
    const auto count = static_cast<std::size_t>(sf_readf_float(sound.get(), frames.data(), info.frames));
    const auto at = [&](std::size_t frame) {
        float sum = 0;
        for (int i = 0; i < info.channels; ++i)
            sum += frames[std::min(frame, count - 1) * static_cast<std::size_t>(info.channels) +
                          static_cast<std::size_t>(i)];
        return sum / static_cast<float>(info.channels);
    };
    const double step = static_cast<double>(info.samplerate) * pitch / rate;
    Samples samples(count == 0 ? 0 : static_cast<std::size_t>(static_cast<double>(count) / step));
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const double place = static_cast<double>(i) * step;
        const auto frame = static_cast<std::size_t>(place);
        samples[i] = std::lerp(at(frame), at(frame + 1), static_cast<float>(place - static_cast<double>(frame)));
    }
    return samples;
}

void AddSource(const std::filesystem::path& file, const SourceOptions& options, Samples& mix) {
    const auto frames = [](float seconds) { return static_cast<std::size_t>(seconds * rate); };
    const Samples all = Load(file, options.pitch);
    const std::size_t start = std::min(frames(options.start), all.size());
    const auto part = std::span(all).subspan(start, std::min(frames(options.length), all.size() - start));
    const std::size_t delay = frames(options.delay), fade = std::max<std::size_t>(1, frames(options.fade));
    mix.resize(std::max(mix.size(), delay + part.size()));
    for (std::size_t i = 0; i < part.size(); ++i) {
        const float left = static_cast<float>(part.size() - i) / static_cast<float>(fade);
        mix[delay + i] += part[i] * options.gain * std::min(1.0f, left);
    }
}

// Brings the loudest twentieth of a second to the wanted level, as far as single peaks allow.
void Level(Samples& mix, float loudness) {
    constexpr std::size_t window = rate / 20;
    float loudest = 1e-4f, peak = 1e-4f;
    for (std::size_t begin = 0; begin < mix.size(); begin += window) {
        float sum = 0;
        for (std::size_t i = begin; i < std::min(begin + window, mix.size()); ++i) {
            sum += mix[i] * mix[i];
            peak = std::max(peak, std::abs(mix[i]));
        }
        loudest = std::max(loudest, std::sqrt(sum / window));
    }
    const float gain = std::min(loudness / loudest, 0.95f / peak);
    for (float& sample : mix) sample *= gain;
}

std::string ToWav(const Samples& mix) {
    std::string wav;
    const auto put = [&](std::uint32_t value, int bytes) {
        for (int i = 0; i < bytes; ++i) wav += static_cast<char>(value >> (8 * i));
    };
    const auto size = static_cast<std::uint32_t>(mix.size() * 2);
    wav += "RIFF";
    put(36 + size, 4);
    wav += "WAVEfmt ";
    put(16, 4), put(1, 2), put(1, 2);                       // plain samples, one channel
    put(rate, 4), put(rate * 2, 4), put(2, 2), put(16, 2);  // of 16 bits
    wav += "data";
    put(size, 4);
    for (const float sample : mix) put(static_cast<std::uint16_t>(std::lround(sample * 32767)), 2);
    return wav;
}

Pack::Assets MakeEffect(const Recipe& recipe, const std::vector<std::filesystem::path>& files) {
    EffectOptions effect;
    Samples mix;
    for (std::size_t i = 0; i < files.size(); ++i) {
        SourceOptions options;
        if (Bind(recipe.sources[i].options, options).empty()) AddSource(files[i], options, mix);
    }
    if (Bind(recipe.options, effect).empty()) Level(mix, effect.loudness);
    return {{recipe.name + ".wav", ToWav(mix)}};
}

// Of a source's options, music uses only "start".
Pack::Assets MakeMusic(const Recipe& recipe, const std::filesystem::path& file) {
    SourceOptions options;
    const bool isCut = Bind(recipe.sources[0].options, options).empty() && options.start > 0;
    return {{recipe.name + ".ogg", isCut ? WithoutStart(ReadWhole(file), options.start) : ReadWhole(file)}};
}

std::string Fault(const Recipe& recipe, const Library& library) {
    EffectOptions effect;
    if (auto problem = Bind(recipe.options, effect); !problem.empty()) return problem;
    if (recipe.sources.empty()) return recipe.name + " has no source";
    for (const auto& source : recipe.sources) {
        SourceOptions options;
        if (const auto problem = Bind(source.options, options); !problem.empty()) return source.name + ": " + problem;
        if (!library.Find(source.name))
            return "no source " + source.name + "; the nearest is " + library.Nearest(source.name);
    }
    return {};
}

}  // namespace

void CompileSounds(Pack& pack) {
    const Library library(pack.content);
    for (const auto& block : ReadRecipes(pack, "sound")) {
        const bool isMusic = block.kind == "music";
        if (!isMusic && block.kind != "effects") pack.Error(block.file, block.line, "unknown kind " + block.kind);
        for (const auto& recipe : block.recipes) {
            if (const auto fault = Fault(recipe, library); !fault.empty()) {
                pack.Error(recipe.file, recipe.line, fault);
                continue;
            }
            std::vector<std::filesystem::path> files;
            std::string stamp = block.kind + " " + recipe.Text();
            for (const auto& source : recipe.sources) {
                files.push_back(*library.Find(source.name));
                stamp += Pack::StampOf(files.back());
            }
            pack.Provide(block.package + "/" + recipe.name);
            pack.Make(block.package, stamp, recipe.file, recipe.line,
                      [=] { return isMusic ? MakeMusic(recipe, files[0]) : MakeEffect(recipe, files); });
        }
    }
}
