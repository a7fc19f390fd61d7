#include "sounds/sound.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fmt/core.h>
#include <functional>
#include <numbers>
#include <stdexcept>
#include <utility>
#include <vector>

#include "media/library.h"
#include "media/recipe.h"
#include "mixed_by.h"
#include "pack.h"
#include "sounds/loudness.h"
#include "sounds/waveform.h"

namespace {

constexpr int rate = 44100;
constexpr float ceiling = 0.9f;        // of single peaks; leaves room for what the encoder adds
constexpr float quietestOpening = -7;  // LU; most visits to a place are short

// How one recording is placed in the mix. Times are seconds.
struct SourceOptions {
    float gain = 1, pitch = 1;
    float start = 0, length = 60;  // of the recording
    float delay = 0, fade = 0.02f;
    int repeat = 1;
    float every = 0.3f;

    void Fields(auto& f) {
        f("gain", gain, Range{0.001f, 1000});
        f("pitch", pitch, Range{0.1f, 10});
        f("start", start, Range{0, 3600});
        f("length", length, Range{0.001f, 3600});
        f("delay", delay, Range{0, 60});
        f("fade", fade, Range{0, 60});
        f("repeat", repeat, Range{1, 100});
        f("every", every, Range{0.001f, 10});
    }
};

struct TrackOptions {
    float start = 0;  // of the recording, seconds
    void Fields(auto& f) { f("start", start, Range{0, 3600}); }
};

struct EffectOptions {
    float loudness = -20;  // LUFS of its loudest fifth of a second
    void Fields(auto& f) { f("loudness", loudness, Range{-50, 0}); }
};

struct MusicOptions {
    float loudness = -18;  // LUFS of the whole track
    bool loop = true;

    void Fields(auto& f) {
        f("loudness", loudness, Range{-50, 0});
        f("loop", loop);
    }
};

Waveform WithOneChannel(Waveform sound) {
    if (sound.channels == 1) return sound;
    for (std::size_t i = 0; i < sound.Frames(); ++i)
        sound.samples[i] = (sound.samples[2 * i] + sound.samples[2 * i + 1]) / 2;
    sound.samples.resize(sound.Frames());
    sound.channels = 1;
    return sound;
}

// Every `step`-th sample, between the given ones by a windowed sinc: simpler ways add false overtones.
std::vector<float> Resample(const std::vector<float>& from, double step) {
    if (step == 1) return from;
    const double cutoff = std::min(1.0, 1 / step), reach = 12 / cutoff;
    std::vector<float> to(static_cast<std::size_t>(static_cast<double>(from.size()) / step));
    for (std::size_t i = 0; i < to.size(); ++i) {
        const double place = static_cast<double>(i) * step;
        const auto first = static_cast<std::size_t>(std::max(0.0, std::ceil(place - reach)));
        double sum = 0;
        for (std::size_t k = first; k < from.size() && static_cast<double>(k) < place + reach; ++k) {
            const double x = (static_cast<double>(k) - place) * std::numbers::pi;
            const double sinc = x == 0 ? cutoff : std::sin(x * cutoff) / x;
            sum += from[k] * sinc * (1 + std::cos(x / reach)) / 2;
        }
        to[i] = static_cast<float>(sum);
    }
    return to;
}

void AddSource(const std::filesystem::path& file, const SourceOptions& options, Waveform& mix) {
    const Waveform recording = WithOneChannel(ReadWaveform(file));
    const double step = static_cast<double>(recording.rate) * options.pitch / rate;
    Waveform part{Resample(recording.samples, step), 1, rate};
    part = part.Part(part.FrameAt(options.start), part.FrameAt(options.start + options.length));
    if (part.samples.empty()) throw std::runtime_error(file.filename().string() + " is over before its start");
    part.Fade(0.001, options.fade);  // a cut in mid-wave would click
    for (int copy = 0; copy < options.repeat; ++copy) {
        const auto begin = static_cast<std::size_t>((options.delay + static_cast<float>(copy) * options.every) * rate);
        mix.samples.resize(std::max(mix.samples.size(), begin + part.samples.size()));
        for (std::size_t i = 0; i < part.samples.size(); ++i) mix.samples[begin + i] += part.samples[i] * options.gain;
    }
}

// The frames from the first to the last that exceed these parts of the peak.
std::pair<std::size_t, std::size_t> Heard(const Waveform& sound, float start, float end) {
    float peak = 0;
    for (std::size_t i = 0; i < sound.Frames(); ++i) peak = std::max(peak, sound.Peak(i));
    if (peak < 1e-4f) throw std::runtime_error("is silent");
    std::size_t first = 0, last = sound.Frames();
    while (sound.Peak(first) <= peak * start) ++first;
    while (sound.Peak(last - 1) <= peak * end) --last;
    return {first, last};
}

// Peaks that prevent the wanted loudness are lowered, but only as far as the sound keeps its character.
void Level(Waveform& sound, float loudness, const std::function<float(const Loudness&)>& measure) {
    constexpr float tolerance = 2;
    float missing = loudness - measure(Loudness(sound));
    for (int round = 0; round < 5 && std::abs(missing) > 0.2f; ++round) {
        sound.Amplify(std::pow(10.0f, missing / 20));
        sound.Limit(ceiling);
        missing = loudness - measure(Loudness(sound));
    }
    if (missing > tolerance)
        throw std::runtime_error(
            fmt::format("would clip: it is {:.0f} LU too quiet when its peaks reach full scale", missing));
}

Pack::Assets MakeEffect(const Recipe& recipe, const std::vector<std::filesystem::path>& files) {
    EffectOptions effect;
    Waveform mix{{}, 1, rate};
    for (std::size_t i = 0; i < files.size(); ++i) {
        SourceOptions options;
        if (Bind(recipe.sources[i].options, options).empty()) AddSource(files[i], options, mix);
    }
    const auto [first, last] = Heard(mix, 0.02f, 0.002f);  // it must start with the tap that causes it
    mix = mix.Part(first, last);
    mix.Fade(0, 0.005);
    if (Bind(recipe.options, effect).empty())
        Level(mix, effect.loudness, [](const Loudness& sound) { return sound.Loudest(0.2); });
    return {{recipe.name + ".wav", ToWav(mix)}};
}

// The end of a loop runs into its beginning. A track that starts later than its recording plays the skipped part last.
Waveform Loop(const Waveform& track, double start) {
    constexpr double overlap = 0.5;
    const std::size_t first = track.FrameAt(start);
    Waveform loop = track.Part(first, track.Frames());
    loop.Fade(0, overlap);
    if (start < overlap) return loop;
    if (loop.Frames() <= track.FrameAt(overlap)) throw std::runtime_error("is over before its start");
    const Waveform skipped = track.Part(0, first);
    const std::size_t join = loop.samples.size() - track.FrameAt(overlap) * static_cast<std::size_t>(track.channels);
    loop.samples.resize(join + skipped.samples.size());
    for (std::size_t i = 0; i < skipped.samples.size(); ++i) loop.samples[join + i] += skipped.samples[i];
    return loop;
}

// Players hear a loop's beginning most.
void CheckOpening(const Waveform& loop, double start) {
    const Loudness loudness(loop);
    const double whole = loudness.Whole();
    const auto isQuiet = [&](double from) { return loudness.Between(from, from + 3) - whole < quietestOpening; };
    if (!isQuiet(0)) return;
    const double end = static_cast<double>(loudness.Steps()) * Loudness::step;
    double from = 0;
    while (from < end && isQuiet(from)) from += 0.5;
    throw std::runtime_error(fmt::format("begins too quietly: give it start={:.1f}", start + from));
}

Pack::Assets MakeMusic(const Recipe& recipe, const std::filesystem::path& file) {
    TrackOptions options;
    MusicOptions music;
    Bind(recipe.sources[0].options, options);
    Bind(recipe.options, music);
    const Waveform recording = ReadWaveform(file);
    const auto [first, last] = Heard(recording, 0.02f, music.loop ? 0.1f : 0.002f);
    Waveform track = recording.Part(first, last);
    const double silence = static_cast<double>(first) / recording.rate;
    const double start = std::max<double>(options.start, silence);
    if (music.loop) track = Loop(track, start - silence);
    track.Fade(0.005, 0.005);
    Level(track, music.loudness, &Loudness::Whole);
    if (music.loop) CheckOpening(track, start);
    return {{recipe.name + ".ogg", ToOgg(track)}};
}

std::string Fault(const Recipe& recipe, bool isMusic, const Library& library) {
    EffectOptions effect;
    MusicOptions music;
    auto problem = isMusic ? Bind(recipe.options, music) : Bind(recipe.options, effect);
    if (!problem.empty()) return problem;
    if (recipe.sources.empty()) return recipe.name + " has no source";
    if (isMusic && recipe.sources.size() > 1) return "music has one source";
    for (const auto& source : recipe.sources) {
        SourceOptions options;
        TrackOptions track;
        problem = isMusic ? Bind(source.options, track) : Bind(source.options, options);
        if (!problem.empty()) return source.name + ": " + problem;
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
            pack.Provide(block.package + "/" + recipe.name);
            if (const auto fault = Fault(recipe, isMusic, library); !fault.empty()) {
                pack.Error(recipe.file, block.LineOf(fault, recipe), fault);
                continue;
            }
            std::vector<std::filesystem::path> files;
            std::string stamp = block.kind + " " + recipe.Text();
            for (const auto& source : recipe.sources) {
                files.push_back(*library.Find(source.name));
                stamp += Pack::StampOf(files.back());
            }
            pack.MakeWith(mixedBy, block.package, stamp, recipe.file, recipe.line,
                          [=] { return isMusic ? MakeMusic(recipe, files[0]) : MakeEffect(recipe, files); });
        }
    }
}
