// Measures how the game sounds: see `listen` without arguments.

#include <fmt/core.h>

#include "engine/base/storage/package.h"
#include "engine/base/storage/whole_file.h"
#include "pack.h"
#include "sounds/loudness.h"
#include "sounds/waveform.h"
#include "walk.h"

namespace {

constexpr const char* usage = R"(usage, in the project's folder:
  listen FILE...           recordings to choose from
  listen PACKAGE [WORD]    the sounds of a package, such as build/packages/*/sound, with WORD in their name
  listen walk FOLDER       plays through the main screens and saves what is heard in each as a WAV file

LUFS     loudness of the whole, without pauses
loudest  that of the loudest fifth of a second
opening  that of the first three seconds, against the whole
clicks   jumps from one sample to the next by more than full scale
before, after    silence at both ends, ms
hole     the longest pause, also where a loop starts again, s
attack   time until the loudest moment, ms
pitch    mean frequency, Hz
)";

void PrintHeader() {
    fmt::print("{:24} {:>7} {:>6} {:>7} {:>7} {:>5} {:>6} {:>6} {:>6} {:>6} {:>6} {:>6}\n", "", "seconds", "LUFS",
               "loudest", "opening", "peak", "clicks", "before", "after", "hole", "attack", "pitch");
}

void Print(std::string_view name, const Waveform& sound) {
    const SoundReport report = Examine(sound);
    fmt::print("{:24} {:7.2f} {:6.1f} {:7.1f} {:+7.1f} {:5.2f} {:6} {:6.0f} {:6.0f} {:6.2f} {:6.0f} {:6.0f}\n", name,
               report.length, report.whole, report.loudest, report.opening, report.peak, report.clicks,
               report.before * 1000, report.after * 1000, report.hole, report.attack * 1000, report.brightness);
}

int ListenToPackage(const std::filesystem::path& file, std::string_view word) {
    const auto package = Package::Open(file);
    if (!package) return 1;
    for (const auto& asset : package->Assets())
        if (asset.find(word) != asset.npos) Print(asset, ParseWaveform(package->Read(asset).value_or("")));
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print("{}", usage);
        return 2;
    }
    const std::filesystem::path first = arguments[1];
    PrintHeader();
    if (first == "walk") {
        const std::filesystem::path folder = count > 2 ? arguments[2] : ".";
        std::filesystem::create_directories(folder);
        WalkAndListen([&](std::string_view screen, const Waveform& heard) {
            Print(screen, heard);
            WriteFile(folder / fmt::format("{}.wav", screen), ToWav(heard));
        });
    } else if (!first.has_extension()) {
        return ListenToPackage(first, count > 2 ? arguments[2] : "");
    } else {
        for (int i = 1; i < count; ++i)
            Print(std::filesystem::path(arguments[i]).filename().string(), ReadWaveform(arguments[i]));
    }
}
