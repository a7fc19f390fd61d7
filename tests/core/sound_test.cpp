/*
 * Plays effects, music and jingles through the sound service and checks what was started, how loud
 * it is and which track counts as the present one. The fixture fills the effect and music tables
 * by hand and replaces the source of clips with generated hums, so no asset is read. Starts are
 * read from the shared SoundLog, while the sounds still running are counted on the children of the
 * service's object. Most timings are given in frames, thirty to the second.
 */
#include "core/audio/sound_effects.h"
#include "core/audio/sound_manager.h"
#include "data/excel.h"
#include "engine/base/templates/template_binder.h"
#include "engine/stage/install.h"
#include "rig/sounds.h"
#include "rig/world_test.h"
#include "tables/BGM.h"
#include "tables/BGMLabel.h"
#include "tables/SE.h"

namespace {

// The service over tables with a plain effect 1, one that is skipped, one that replaces itself, and three tracks.
class SoundManagerTest : public WorldTest {
protected:
    // The values serve as row indices in the tables. Both enums begin at 1 because 0 stands for no
    // track in GetPlayBGMID and PlayJingle.
    enum Effect { Plain = 1, Skipped, Replaced, Jingle };
    enum Track { First = 1, Second, Third };

    SoundManagerTest() {
        store.SEDataObject.ListArray.resize(SELabel::Num);
        store.BGMDataObject.ListArray.resize(BGMLabel::Num);
        for (auto& row : store.SEDataObject.ListArray) row.FilePath = "Sound/SE/effect", row.Volume = 0.8f;
        for (auto& row : store.BGMDataObject.ListArray) row.FilePath = "Sound/BGM/track", row.Volume = 0.5f;
        store.SEDataObject.ListArray[Skipped].MultipleSkip = true;
        store.SEDataObject.ListArray[Replaced].MultipleAfter = true;
        store.SEDataObject.ListArray[Jingle].FilePath = "Sound/SE/jingle";
        // A jingle lasts 2.4 seconds, which is 72 frames, and other clips last one second, which
        // is 30. The frame counts in the tests rest on these lengths.
        SetSoundSource([](std::string_view name) { return Hum(std::string(name), name == "jingle" ? 2.4f : 1); });
        // The log is shared by the tests, so entries of an earlier one would spoil the counts.
        SoundLog().clear();
    }
    // The source is global too, and must not stay set for the tests that follow.
    ~SoundManagerTest() override { SetSoundSource(nullptr); }

    // Counts how often a clip was started, whether or not it still plays. Effects that share a
    // file are counted together.
    static int Count(std::string_view clip) {
        return static_cast<int>(std::count_if(SoundLog().begin(), SoundLog().end(),
                                              [&](const PlayedSound& sound) { return sound.clip == clip; }));
    }

    // Counts what plays at this moment, music as well as effects. Each child of the service's
    // object must carry a SoundObject, since the pointer is used unchecked.
    int CountPlaying() const {
        int count = 0;
        for (const auto& object : sounds.GetObject().Children())
            count += object->GetComponent<SoundObject>()->IsPlaying();
        return count;
    }

    // Reads no asset and its clock stands still; the constructor writes the rows straight into it.
    ExcelDBController store{[](std::string_view) { return std::nullopt; }, [] { return 0.0; }};
    SoundManager& sounds = world.Create("Sounds").AddComponent<SoundManager>();
};

TEST_F(SoundManagerTest, IsSilentUntilInitialised) {
    EXPECT_EQ(sounds.PlaySE(Plain), nullptr);
    // This request is dropped and not kept for later: after Initialize the present track is 0, not
    // First.
    sounds.PlayBGM(First, 0);
    EXPECT_EQ(sounds.GetPlayBGMID(), -1);
    sounds.Initialize();
    ExpectError("Initialize Error::isActive");
    sounds.Initialize();
    EXPECT_EQ(sounds.GetPlayBGMID(), 0);
    sounds.SetSEVolume(0.7f);
    sounds.PlaySE(Plain, 0.1f);
    ASSERT_EQ(SoundLog().size(), 1u);
    EXPECT_FLOAT_EQ(SoundLog()[0].volume, 0.56f) << "option 7, row 0.8, factor 1";
    EXPECT_EQ(SoundLog()[0].delay, 0.1f);
}

TEST_F(SoundManagerTest, CopiesOfAnEffectFollowItsRow) {
    sounds.Initialize();
    SoundObject* first = sounds.PlaySE(Skipped);
    // While a copy still plays, a row with MultipleSkip gives back that same object and starts
    // nothing new.
    EXPECT_EQ(sounds.PlaySE(Skipped), first);
    EXPECT_EQ(Count("effect"), 1);

    // One frame more than the clip's 30, so the skipped effect has ended and does not show up in
    // CountPlaying.
    Frames(31);
    for (int start = 1; start <= 3; ++start) {
        sounds.PlaySE(Replaced);
        EXPECT_EQ(CountPlaying(), 1) << "the earlier copy stops at once";
        Frames(3);
    }
    // One start of Skipped and three of Replaced, which use the same clip.
    EXPECT_EQ(Count("effect"), 4);
    sounds.StopSE(Replaced);
    EXPECT_EQ(CountPlaying(), 0);
}

TEST_F(SoundManagerTest, AHundredEffectsAtMost) {
    sounds.Initialize();
    for (int i = 0; i < 100; ++i) EXPECT_NE(sounds.PlaySE(Plain), nullptr);
    // Taken while a hundred effects are playing, to be compared after one more has been played on
    // a reused object.
    const std::size_t objects = world.CountObjects();
    ExpectWarning("Add SoundObject Count 100");
    EXPECT_EQ(sounds.PlaySE(Plain), nullptr);

    sounds.StopAllSE(0.1f);
    // The fade of 0.1 seconds takes about 3 frames and the hundred objects one frame each, so 105
    // frames are enough.
    Frames(105);  // one is taken back a frame
    EXPECT_NE(sounds.PlaySE(Plain), nullptr);
    EXPECT_EQ(SoundLog().back().volume, 0.8f) << "the fade of its last use is forgotten";
    EXPECT_EQ(world.CountObjects(), objects) << "objects are used again";
}

TEST_F(SoundManagerTest, MusicHandsOver) {
    sounds.Initialize();
    sounds.PlayBGM(First, 0);
    Frames(3);
    EXPECT_EQ(sounds.GetPlayBGMID(), First);

    sounds.PlayBGM(Second, 0);
    ExpectWarning("Set BGMLabel is ChangeDouble");
    // A change to Second is already under way, so this request is refused with a warning and
    // Second still follows.
    sounds.PlayBGM(Third, 0);
    Frames(3);
    EXPECT_EQ(sounds.GetPlayBGMID(), Second);

    sounds.FadeOutBGM(1, 0, true);
    // Half of the 30 frames that the fade of one second takes.
    Frames(15);
    EXPECT_TRUE(sounds.isFadeBGM());
    sounds.PlayBGM(Second, 0.2f);
    Frames(60);
    EXPECT_EQ(sounds.GetPlayBGMID(), Second) << "asked for again half faded out, it comes back";
    // First and Second were started once each. Third never was, and Second came back without a new
    // start.
    EXPECT_EQ(Count("track"), 2);

    sounds.StopBGM(0.5f);
    Frames(20);
    EXPECT_EQ(sounds.GetPlayBGMID(), 0);
}

TEST_F(SoundManagerTest, ReturningToATrackDropsTheNextOne) {
    sounds.Initialize();
    sounds.PlayBGM(First, 0);
    Frames(3);
    sounds.PlayBGM(Second, 1);
    Frames(10);
    // Only 10 of the change's 30 frames have passed, so First can simply stay and Second is given
    // up.
    sounds.PlayBGM(First, 1);
    Frames(60);
    EXPECT_EQ(sounds.GetPlayBGMID(), First);
    EXPECT_EQ(CountPlaying(), 1);
}

TEST_F(SoundManagerTest, AFadeDuringAChangeReachesTheNextTrack) {
    sounds.Initialize();
    sounds.PlayBGM(First, 0);
    Frames(3);
    sounds.PlayBGM(Second, 0.5f);
    // The fade is asked for while First is still handing over, yet it is Second that ends up at
    // volume 0, still playing.
    sounds.FadeOutBGM(0.2f, 0, false);
    Frames(20);
    // Looks the object up by name at each call, so the reading belongs to whichever one is called
    // BGM at that moment.
    const auto volume = [&] { return FindIn(sounds.GetObject(), "BGM")->GetComponent<AudioPlayer>()->Volume(); };
    EXPECT_EQ(std::tuple(sounds.GetPlayBGMID(), CountPlaying(), volume()), std::tuple(Second, 1, 0.0f));
    sounds.PlayBGM(Second, 0.2f);
    Frames(20);
    EXPECT_EQ(volume(), 0.5f);
    EXPECT_EQ(Count("track"), 2) << "it was not started again";
}

TEST_F(SoundManagerTest, TwoTracksFromSilenceNeverPlayOn) {
    sounds.Initialize();
    sounds.PlayBGM(First, 0);
    // No frame has passed since the first request, so both tracks are asked for out of silence.
    sounds.PlayBGM(Second, 0);
    Frames(3);
    EXPECT_EQ(sounds.GetPlayBGMID(), Second);
    sounds.StopBGM(0);
    Frames(3);
    const std::size_t objects = world.CountObjects();
    sounds.PlayBGM(Third, 0);
    // Just one object may be added, the one for Third.
    EXPECT_EQ(world.CountObjects(), objects + 1) << "no forgotten track";
}

TEST_F(SoundManagerTest, AJingleBringsItsMusicWhenItHasEnded) {
    sounds.Initialize();
    // With 0 as the track no music follows, even after 90 frames, well past the jingle's 72.
    sounds.PlayJingle(Jingle, 0, 1);
    Frames(90);
    EXPECT_EQ(sounds.GetPlayBGMID(), 0);
    world.clock.timeScale = 1.8f;  // a battle's, which sounds don't follow
    sounds.PlayJingle(Jingle, First, 1);
    // Two frames short of the jingle's end. If the clip followed the time scale of 1.8 it would be
    // over after 40 frames and the music would already have started.
    Frames(70);
    EXPECT_EQ(Count("track"), 0);
    Frames(5);
    EXPECT_EQ(sounds.GetPlayBGMID(), First);
    EXPECT_EQ(Count("track"), 1);

    sounds.PlayJingle(Jingle, Second, 1);
    Frames(10);
    // Music asked for during the jingle takes the place of the track the jingle was to bring, so
    // Second does not appear later.
    sounds.PlayBGM(Third, 0);
    Frames(90);
    EXPECT_EQ(sounds.GetPlayBGMID(), Third) << "the player has gone on to a place with music of its own";
}

TEST_F(SoundManagerTest, MusicIsSilentDuringAJingle) {
    sounds.Initialize();
    sounds.PlayBGM(First, 0);
    Frames(3);
    const auto volume = [&] { return FindIn(sounds.GetObject(), "BGM")->GetComponent<AudioPlayer>()->Volume(); };
    sounds.PlayJingle(Jingle, 1);
    Frames(10);
    EXPECT_EQ(volume(), 0);
    EXPECT_EQ(sounds.GetPlayBGMID(), First) << "silent, but still there";
    Frames(80);
    EXPECT_EQ(volume(), 0.5f);
}

TEST_F(SoundManagerTest, AParticleEffectSoundsOnceEachTimeItPlays) {
    InstallStage();
    RegisterComponents<SoundExecutePlay>();
    sounds.Initialize();
    sounds.SetSEVolume(0.3f);
    world.templates.LoadText(R"(<template name="Bang"><ParticleEffect duration="1"/>
        <SoundExecutePlay delayTime="0.2" clip="bang"/></template>)",
                             "test.xml");
    Object& bang = *world.Instantiate("Bang");
    // The delay of 0.2 seconds is 6 frames, so nothing may sound yet.
    Frames(5);
    EXPECT_EQ(Count("bang"), 0);
    // Now 45 frames have passed, more than the effect's one second, and there is still a single
    // start.
    Frames(40);
    EXPECT_EQ(Count("bang"), 1);
    // The clip is named directly and has no table row, so the option volume of 0.3 stands alone.
    EXPECT_EQ(SoundLog().back().volume, 0.3f) << "as loud as the player wants effects";
    bang.SetActive(false);
    // Switching the object on again counts as a new play, and the delay runs once more before the
    // sound.
    bang.SetActive(true);
    Frames(10);
    EXPECT_EQ(Count("bang"), 2);
}

}  // namespace
