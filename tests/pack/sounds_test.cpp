#include <cmath>
#include <gtest/gtest.h>

#include "core/packages/package_places.h"
#include "engine/base/storage/package.h"
#include "engine/base/storage/whole_file.h"
#include "pack.h"
#include "sounds/loudness.h"
#include "sounds/sound.h"
#include "sounds/waveform.h"

namespace fs = std::filesystem;

namespace {

struct Stretch {
    double seconds;
    float height;  // of a tone
};

Waveform Tones(std::initializer_list<Stretch> stretches) {
    Waveform sound{{}, 1, 8000};
    for (const auto& [seconds, height] : stretches)
        for (int i = 0; i < seconds * sound.rate; ++i)
            sound.samples.push_back(height * std::sin(static_cast<float>(i) * 0.4f));
    return sound;
}

// Compiles recipes over recordings that the test makes.
class SoundPackTest : public testing::Test {
protected:
    SoundPackTest() {
        fs::remove_all(folder);
        for (const char* name : {"content/sound", "content/ui", "out"}) fs::create_directories(folder / name);
        WriteFile(folder / "content/ui/style.xml", "<style/>");
    }
    ~SoundPackTest() override { fs::remove_all(folder); }

    void Record(const std::string& name, std::initializer_list<Stretch> stretches) {
        WriteFile(folder / "content/sound" / name, ToWav(Tones(stretches)));
    }

    // What the compiler reports.
    std::string Compile(const std::string& recipes) {
        WriteFile(folder / "content/sound/a.txt", recipes);
        testing::internal::CaptureStderr();
        Pack pack(folder / "content", folder / "out");
        CompileSounds(pack);
        pack.Write();
        return testing::internal::GetCapturedStderr();
    }

    std::string Packed(const std::string& name) const {
        return Package::Open(folder / "out" / PackagePlaces::VersionName / "sound")->Read(name).value_or("");
    }
    SoundReport Listen(const std::string& name) const { return Examine(ParseWaveform(Packed(name))); }

    const fs::path folder = fs::temp_directory_path() / "sound-pack-test";
};

TEST_F(SoundPackTest, EffectsStartAtOnceAndAreEquallyLoud) {
    Record("quiet.wav", {{0.3, 0}, {0.5, 0.01f}, {0.2, 0}});
    Record("loud.wav", {{0.5, 0.9f}});
    ASSERT_EQ(Compile("[effects sound/all loudness=-20]\n{quiet,loud} {quiet,loud}.wav\n"
                      "both loud.wav length=0.2  loud.wav pitch=2 delay=0.5 repeat=2 every=0.5\n"),
              "");
    for (const char* name : {"quiet.wav", "loud.wav"}) {
        const SoundReport report = Listen(name);
        EXPECT_NEAR(report.loudest, -20, 0.3) << name;
        EXPECT_NEAR(report.length, 0.5, 0.01) << name;
        EXPECT_LT(report.before, 0.005) << name;
    }
    EXPECT_NEAR(Listen("both.wav").length, 1.25, 0.01);
}

TEST_F(SoundPackTest, MusicStartsInFullSwingAndLoopsWithoutAHole) {
    Record("song.wav", {{1, 0}, {6, 0.02f}, {12, 0.5f}, {4, 0}});
    const std::string recipe = "[music sound/music]\nsong song.wav start=7\n";
    ASSERT_EQ(Compile(recipe), "");
    const SoundReport report = Listen("song.ogg");
    EXPECT_NEAR(report.length, 17.5, 0.1) << "what it skips is played last";
    EXPECT_NEAR(report.whole, -18, 0.5);
    EXPECT_GT(report.opening, -1);
    EXPECT_LT(report.hole, 0.1);

    const std::string first = Packed("song.ogg");
    fs::remove_all(folder / "out");
    ASSERT_EQ(Compile(recipe), "");
    EXPECT_EQ(Packed("song.ogg"), first) << "equal sources, equal bytes";
}

TEST_F(SoundPackTest, UnusableSoundsAreRefused) {
    Record("nothing.wav", {{1, 0}});
    Record("click.wav", {{0.002, 0.5f}});
    Record("song.wav", {{5, 0.02f}, {12, 0.5f}});
    EXPECT_NE(Compile("[effects sound/all]\nx nothing.wav\n").find("a.txt:2: error: is silent"), std::string::npos);
    EXPECT_NE(Compile("[effects sound/all loudness=-15]\nx click.wav\n").find("would clip"), std::string::npos);
    EXPECT_NE(Compile("[music sound/all]\nx song.wav\n").find("too quietly: give it start=3.0"), std::string::npos);
    EXPECT_EQ(Compile("[music sound/all]\nx song.wav start=3\n"), "");
    EXPECT_NE(Compile("[music sound/all]\nx song.wav start=70\n").find("a.txt:2: error: is over"), std::string::npos);
    EXPECT_NE(Compile("[effects sound/all]\nx song.wav  click.wav start=1\n").find("a.txt:2: error: click.wav is over"),
              std::string::npos);
    EXPECT_EQ(Compile("[effects sound/all]\nx song.wav delay=-0.6\n"),
              "content/sound/a.txt:2: error: song.wav: delay=-0.6 must be from 0 to 60\n");
}

}  // namespace
