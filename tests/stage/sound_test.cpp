#include <AL/alext.h>
#include <algorithm>
#include <cmath>
#include <cstring>
#include <numeric>

#include "engine/stage/audio/audio_player.h"
#include "rig/sounds.h"
#include "rig/world_test.h"

namespace {

class SoundTest : public WorldTest {
protected:
    SoundTest() { SoundLog().clear(); }
    AudioPlayer& player = world.Create("Sound").AddComponent<AudioPlayer>();
};

TEST_F(SoundTest, EndsOnTimeWithoutADevice) {
    player.clip = Hum("jingle", 1);
    EXPECT_EQ(player.Length(), 1);
    world.clock.timeScale = 2;
    player.SetVolume(0.5f);
    player.Play(0.2f);
    Frames(5);
    EXPECT_TRUE(player.IsPlaying()) << "its delay counts";
    EXPECT_EQ(player.Time(), 0);
    Frames(16);
    EXPECT_NEAR(player.Time(), 0.5f, 1e-4f) << "whatever the game's time scale";
    Frames(16);
    EXPECT_FALSE(player.IsPlaying());

    player.loop = true;
    player.Play();
    Frames(45);
    EXPECT_NEAR(player.Time(), 0.5f, 1e-4f);
    player.GetObject().SetActive(false);
    EXPECT_FALSE(player.IsPlaying());
    player.clip = nullptr;
    player.Play();
    ASSERT_EQ(SoundLog().size(), 2u);
    EXPECT_EQ(SoundLog()[0].clip, "jingle");
    EXPECT_EQ(SoundLog()[0].volume, 0.5f);

    ExpectError("\"noise\" is no sound that can be played");
    EXPECT_EQ(SoundClip::Read("noise", [] { return std::make_unique<std::stringbuf>("RIFF"); }), nullptr);
}

TEST_F(SoundTest, PeaksBeyondFullScaleAreCutOff) {
    const auto samples = Hum("loud", 0.1f, 1.5f)->Samples();
    ASSERT_FALSE(samples.empty());
    EXPECT_EQ(std::ranges::max(samples), 32767);
    for (std::size_t i = 1; i < samples.size(); ++i) ASSERT_LT(std::abs(samples[i] - samples[i - 1]), 32767) << i;
}

// The device's own mixer, which moves only by the samples that are asked for.
class MixerTest : public SoundTest {
protected:
    static constexpr int format[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_MONO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, humRate, 0};
    template <class Function>
    Function* Call(const char* name) {
        return reinterpret_cast<Function*>(alcGetProcAddress(nullptr, name));
    }
    // How loud the next stretch is.
    float Listen(float seconds) {
        std::vector<float> samples(static_cast<std::size_t>(seconds * humRate));
        Call<void(ALCdevice*, void*, ALCsizei)>("alcRenderSamplesSOFT")(device, samples.data(),
                                                                        static_cast<int>(samples.size()));
        const float power = std::inner_product(samples.begin(), samples.end(), samples.begin(), 0.0f);
        return std::sqrt(power / static_cast<float>(samples.size()));
    }

    // Waits for the thread that reads music, which may be late on a busy machine.
    float ListenToMusic(float seconds) {
        float power = 0;
        for (int i = 0; i < 50 && power <= 0.1f; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(60));
            power = Listen(seconds);
        }
        return power;
    }

    ALCdevice* OpenDevice() { return Call<ALCdevice*(const char*)>("alcLoopbackOpenDeviceSOFT")(nullptr); }

    ALCdevice* device = OpenDevice();
    SoundOutput output{device, format};
};

TEST_F(MixerTest, PlaysAtTheVolumeAskedFor) {
    player.clip = Hum("hum", 2);
    player.Play();
    const float full = Listen(0.5f);
    EXPECT_GT(full, 0.1f);
    player.SetVolume(0.5f);
    Listen(0.1f);
    EXPECT_NEAR(Listen(0.5f) / full, 0.5f, 0.05f);
    player.Stop();
    Listen(0.1f);
    EXPECT_EQ(Listen(0.5f), 0);
}

TEST_F(MixerTest, MusicIsStreamedRoundItsLoop) {
    player.clip = Hum("music", 16);
    ASSERT_TRUE(player.clip->IsStreamed());
    player.loop = true;
    player.Play();
    for (int i = 0; i < 6; ++i) EXPECT_GT(ListenToMusic(4), 0.1f) << i;
    player.loop = false;
    player.Play();
    float last = ListenToMusic(4);
    for (int i = 0; i < 30 && last > 0; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(60));
        last = Listen(4);
    }
    EXPECT_EQ(last, 0) << "music that plays once ends";

    for (int i = 0; i < 20; ++i) {
        player.Play();
        std::this_thread::sleep_for(std::chrono::microseconds(100 * i));
        player.Stop();
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(60));
    EXPECT_EQ(Listen(0.5f), 0) << "music that is stopped while its file is read stays silent";
}

TEST_F(MixerTest, MusicGoesOnWithAnotherDevice) {
    auto& effect = world.Create("Effect").AddComponent<AudioPlayer>();
    effect.clip = Hum("effect", 2);
    effect.Play();
    player.clip = Hum("music", 16);
    player.Play();
    player.SetVolume(0.5f);

    output.MoveTo(device = OpenDevice(), format);
    const float half = ListenToMusic(0.5f);
    EXPECT_GT(half, 0.1f);
    player.SetVolume(1);
    Listen(0.1f);
    EXPECT_NEAR(half / Listen(0.5f), 0.5f, 0.05f);
    player.Stop();
    Listen(0.1f);
    EXPECT_EQ(Listen(0.1f), 0) << "the effect has ended";
    effect.Play();
    EXPECT_GT(Listen(0.5f), 0.1f);
}

}  // namespace
