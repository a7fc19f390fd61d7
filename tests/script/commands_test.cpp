#include <algorithm>

#include "rig/script_test.h"
#include "tables/BGMLabel.h"

namespace {

class Commands : public PeopleTest {
protected:
    int Line() const { return Controller().activeData->linePos; }
    // Runs the commands one after another, until the tap that follows them.
    void Do(const std::string& commands) {
        Run(commands + "\nwit . TAP");
        Controller().screenTapWaitState = 0;
        FramesUntil([&] { return Controller().screenTapWaitState == 1; });
    }
    bool IsLit(int side) const { return window.GetColor(side) == Color(); }
};

TEST_F(Commands, TapsReadAMessage) {
    Run("msg . SET MES_001_0010\nmsg . CLOSE\nwit . TAP");
    Frames(3);
    Tap(glm::vec2(0));
    Frames(4);
    EXPECT_EQ(Controller().MessageSeq, eMsgSeq::WAIT) << "the first tap shows all of it";
    EXPECT_TRUE(SoundLog().empty());
    Tap(glm::vec2(0));
    ASSERT_EQ(SoundLog().size(), 1u);
    EXPECT_EQ(SoundLog()[0].clip, "SE_SYSTEM_015");
    EXPECT_EQ(Line(), 1);
    FramesUntil([&] { return Line() == 2; });
    EXPECT_EQ(window.windowBase->GetAnimationPlayType(), eUIAnimationPlayType::END);
}

TEST_F(Commands, PortraitsComeSpeakAndLeave) {
    Run("bup . RIGHT MOVE_IN BUP_01_VOL 1\nbup . IN BUP_02_VAL 1\nwit . TAP");
    Frames(2);
    EXPECT_EQ(PlaceOf("Smith"), "RightIn");
    EXPECT_EQ(PlaceOf("Clerk"), "") << "the first one is still on the way";
    FramesUntil([&] { return Line() == 2; });
    EXPECT_EQ(PlaceOf("Clerk"), "LeftIn") << "left, unless told otherwise";
    Do("bup . RIGHT ACTIVE FALSE\nbup . ACTIVE maybe");
    EXPECT_TRUE(IsLit(0) && !IsLit(1));
    Do("bup . ACTIVE_CHANGE x");
    EXPECT_TRUE(!IsLit(0) && IsLit(1));
    Do("bup . OUT\nbup . RIGHT MOVE_OUT");
    EXPECT_EQ(PlaceOf("Clerk") + PlaceOf("Smith"), "");
}

TEST_F(Commands, FacilitiesTakeTheirKeeperFromAScript) {
    Do("msg . TOWN MES_001_0010\nbup . RIGHT TOWN BUP_02_VAL 2");
    EXPECT_EQ(Controller().MessageText_jp, "abcde");
    EXPECT_NE(window.windowBase->GetAnimationPlayType(), eUIAnimationPlayType::END);
    EXPECT_EQ(GlobalParam::I()->townBustupLabel, clerk);
    EXPECT_EQ(GlobalParam::I()->townBustupFaceNo, 2);
    ExpectError("施設は右表示しかできません");
    Do("bup . LEFT TOWN BUP_01_VOL 1");
    EXPECT_EQ(GlobalParam::I()->townBustupLabel, smith);
}

TEST_F(Commands, MusicAndDarkness) {
    Do("snd . BGM BGM_TITLE\nsnd . SE SE_SYSTEM_004 50");
    FramesUntil([&] { return SoundManager::I()->GetPlayBGMID() == BGMLabel::BGM_TITLE; });
    const auto effect = std::ranges::find(SoundLog(), "SE_SYSTEM_004", &PlayedSound::clip);
    ASSERT_NE(effect, SoundLog().end());
    EXPECT_FLOAT_EQ(effect->volume, SoundManager::I()->GetSEVolume() / 2);
    Do("dsp . FADE_OUT 200 255 0 0");
    EXPECT_TRUE(Changer().isFadeWait());
    Do("dsp . FADE_IN 200 0 0 0");
    EXPECT_TRUE(Changer().isIdle());
}

// The log's words for families are older than the families.
TEST_F(Commands, UnknownOnesAreToldAndTheScriptGoesOn) {
    struct Case {
        const char *command, *problem;
    };
    for (const Case& c :
         {Case{"msg . SING", "None define meg type::SING"}, Case{"bup . LEFT SING", "None define meg type::SING"},
          Case{"sel . SING", "None define sel type::SING"}, Case{"wit", "None define wit type::"},
          Case{"itm . SING", "None define chara type::SING"}, Case{"qst . SING", "None define twn type::SING"},
          Case{"scp . SING", "None define scp type::SING"}, Case{"dsp . SING", "None define type::SING"},
          Case{"img . SING", "None define image type::SING"}, Case{"eft . SING", "None define chara type::SING"},
          Case{"chara . SPEED Player 2", "script command without effect: chara SPEED"}}) {
        ExpectError(c.problem);
        Do(c.command);
    }
}

TEST_F(Commands, OneTapEndsOneWait) {
    Run("wit . TAP\nwit . TAP\nwit . TAP");
    Frames(3);
    Press(glm::vec2(0));
    Frames(5);
    Release(glm::vec2(0));
    Frames(5);
    EXPECT_EQ(Line(), 1);
}

}  // namespace
