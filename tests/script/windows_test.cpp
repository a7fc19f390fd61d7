#include "rig/script_test.h"
#include "script/chara_bustup_controller.h"
#include "script/full_tap_plate_controller.h"

namespace {

class ScriptWindows : public PeopleTest {
protected:
    std::size_t LettersShown() const {
        Painter letters;
        letters.Begin({1280, 720});
        window.textTypingView->textObject->Draw(letters, {{0, 0}, {900, 130}});
        return letters.Vertices().size() / 4;
    }
    void SetAnswer(Message1Label label, const std::string& text) {
        tables.Message1DataObject.ListArray[label].MessageText = {text, text};
    }
};

TEST_F(ScriptWindows, TypesALetterATickAndNeverTwoAFrame) {
    struct Case {
        double frame;
        std::vector<int> letterOn;
    };
    for (const Case& c : {Case{0.04, {1, 4, 7, 10, 13}}, Case{0.5, {1, 2, 3, 4, 5}}}) {
        window.SetMessage("鍛冶屋です", "smith", "", "");
        EXPECT_FALSE(window.nameWindow->IsActive());
        EXPECT_EQ(LettersShown(), 0u);
        std::vector<int> letterOn;
        for (int i = 1; i <= 15; ++i) {
            const auto before = LettersShown();
            Frames(1, c.frame);
            if (LettersShown() > before) letterOn.push_back(i);
        }
        EXPECT_EQ(letterOn, c.letterOn) << c.frame;
        EXPECT_EQ(window.textTypingView->tapObject->GetAnimationPlayType(), eUIAnimationPlayType::START);
    }
}

TEST_F(ScriptWindows, TypingGoesOnInTheOtherLanguage) {
    window.SetMessage("鍛冶屋です", "the smith", "父", "Father");
    Frames(3, 0.1);
    SetCurrentLanguage(Language::EN);
    EXPECT_TRUE(window.nameWindow->IsActive());
    EXPECT_EQ(window.nameText->Text(), "Father");
    EXPECT_EQ(LettersShown(), 3u);
    Frames(6, 0.1);
    EXPECT_TRUE(window.textTypingView->IsLastIndex());
    SetCurrentLanguage(Language::JP);
    Frames(1);
    EXPECT_EQ(LettersShown(), 5u);
}

TEST_F(ScriptWindows, MessagesAreReadWhileTheGateIsClosed) {
    controls.input.SetGateSwitch(false);
    Run("msg . SET MES_001_0010\nmsg . SET MES_001_0010\nwit . TIME 9000");
    Frames(2);
    Tap(glm::vec2(0));
    EXPECT_EQ(LettersShown(), 1u) << "it waits for the next tick";
    Frames(2);
    EXPECT_EQ(LettersShown(), 5u);
    EXPECT_TRUE(SoundLog().empty());
    EXPECT_EQ(Controller().activeData->linePos, 0);
    Tap(glm::vec2(0));
    ASSERT_EQ(SoundLog().size(), 1u);
    EXPECT_EQ(SoundLog()[0].clip, "SE_SYSTEM_015");
    EXPECT_EQ(Controller().activeData->linePos, 1);
    Frames(3);
    EXPECT_EQ(LettersShown(), 1u) << "the next message is typed again";
}

TEST_F(ScriptWindows, AnswersAreAsWideAsTheLongest) {
    struct Case {
        int answers;
        float box, frame;
    };
    SetAnswer(Message1Label::MES_SEL_001, "はい");
    SetAnswer(Message1Label::MES_SEL_002, "もう少し詳しくね");  // 208 wide
    auto& answers = *SelectWindowController::I();
    for (const Case& c : {Case{3, 240, 864}, Case{6, 172.33333f, 1216}}) {
        std::vector<std::string> list(static_cast<std::size_t>(c.answers), "MES_SEL_001");
        list[1] = "MES_SEL_002";
        answers.StartAnimation(list, 0);
        Frames(10);
        const Object& frame = *Find("Answers")->Find("Frame");
        EXPECT_EQ(frame.Size(), glm::vec2(c.frame, 96));
        for (const auto& box : frame.Children()) {
            EXPECT_FLOAT_EQ(box->Size().x, c.box);
            EXPECT_LE(std::abs(box->place.position.x) + c.box / 2, c.frame / 2) << "within the frame";
        }
    }
}

TEST_F(ScriptWindows, ATapOnTheSecondAnswerGivesTwo) {
    for (const auto label : {Message1Label::MES_SEL_001, Message1Label::MES_SEL_002}) SetAnswer(label, "はい");
    Run("sel . SET MES_SEL_001 MES_SEL_002\nFlag_001 $SET sel . GET\nwit . TAP");
    Frames(3);
    const glm::vec2 second = FromLocal(*FindIn(*Find("Answers"), "Frame")->Children()[1], {0, 0});
    Tap(second);
    Frames(12);
    EXPECT_EQ(Flag(FlagLabel::Flag_001), 0) << "a tap too early counts for nothing";
    Tap(second);
    Frames(2);
    EXPECT_EQ(Flag(FlagLabel::Flag_001), 2);
    EXPECT_EQ(SoundLog().back().clip, "SE_SYSTEM_004");
    EXPECT_FALSE(Find("Answers"));

    ExpectError("Select Message List Error");
    SelectWindowController::I()->StartAnimation({}, 0);
    EXPECT_FALSE(Find("Answers"));
}

TEST_F(ScriptWindows, PortraitsChangePlaces) {
    window.SetBustup(0, smith, 1, false);
    Frames(12);
    EXPECT_EQ(PlaceOf("Smith"), "LeftIn");
    window.SetBustup(0, clerk, 1, false);
    EXPECT_EQ(PlaceOf("Smith"), "LeftOut");
    EXPECT_EQ(PlaceOf("Clerk"), "LeftIn");
    window.SetBustup(0, smith, 1, false);
    EXPECT_EQ(PlaceOf("Smith"), "LeftIn") << "back before he was gone";
    Frames(20);
    EXPECT_EQ(PlaceOf("Smith"), "LeftIn");
    EXPECT_EQ(PlaceOf("Clerk"), "");
    window.SetBustup(1, smith, 1, true);
    window.DeleteObject(0);
    EXPECT_EQ(PlaceOf("Smith"), "RightIn") << "there is one of him";
    window.SetBustup(0, smith, 1, false);
    window.SetBustup(1, smith, 1, false);
    window.SetBustup(0, smith, 1, false);
    window.SetBustup(0, clerk, 1, false);
    EXPECT_EQ(PlaceOf("Smith"), "LeftOut") << "he leaves the place that he came back to";
    window.SetBustup(1, smith, 1, true);
    window.SetBustup(1, BustupLabel::NONE, 0, true);
    window.SetColor(1, {0, 0, 0});
    EXPECT_EQ(window.GetColor(1), Color()) << "the place is empty";
    Frames(20);
    EXPECT_EQ(PlaceOf("Smith"), "");
}

TEST_F(ScriptWindows, AnEndSendsEverybodyHomeAtOnce) {
    Run("bup . LEFT IN BUP_01_VOL 1\nbup . LEFT IN BUP_02_VAL 1\nscp . END");
    Frames(2);
    EXPECT_EQ(PlaceOf("Smith"), "LeftOut");
    Frames(1);
    EXPECT_EQ(PlaceOf("Smith") + PlaceOf("Clerk"), "");
    EXPECT_TRUE(ObjectPoolManager::I()->GetObject().Find("Bustup/Smith"));
}

TEST_F(ScriptWindows, TheLentOutliveTheWindow) {
    window.SetBustup(1, smith, 1, true);
    world.Destroy(&window.GetObject());
    EXPECT_TRUE(ObjectPoolManager::I()->GetObject().Find("Bustup/Smith"));
}

TEST_F(ScriptWindows, APortraitShowsOneFaceAtMost) {
    auto& portrait = *world.Instantiate("Smith")->GetComponent<CharaBustupController>();
    const auto faces = [&] {
        std::string shown;
        for (const auto* face : {"Calm", "Angry"})
            if (FindIn(portrait.GetObject(), face)->GetComponent<Image>()->IsEnabled()) shown += face;
        return shown;
    };
    EXPECT_EQ(faces(), "");
    for (const auto& [number, shown] :
         {std::pair{1, "Calm"}, {2, "Angry"}, {2, "Angry"}, {3, ""}, {1, "Calm"}, {0, ""}}) {
        portrait.SetFaceNo(number);
        EXPECT_EQ(faces(), shown) << number;
    }
}

TEST_F(ScriptWindows, APlateTakesOneTap) {
    world.templates.LoadText(
        R"(<template name="Plate" fill="0"><image name="Screen" fill="0"><Button onTap="..:OnTap"/></image>
        <FullTapPlate_Controller image="Screen"/></template>)",
        "plate.xml");
    auto& plate =
        *world.Instantiate("Plate", &FrontCanvasController::I()->GetObject())->GetComponent<FullTapPlate_Controller>();
    int taps = 0;
    Tap(glm::vec2(0));
    plate.SetActive(true, {&plate, [&] { ++taps; }});
    Tap(glm::vec2(0));
    Tap(glm::vec2(0));
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(SoundLog().size(), 1u);
}

TEST_F(ScriptWindows, FitEveryScreen) {
    window.SetMessage(
        "お前の父親は、この町でいちばんの鍛冶屋だった。剣を打てば騎士が列をなし、鍋を打てば女将たちが喧嘩をした。",
        "Your father was the finest smith this town ever had. When he forged a sword, knights stood in "
        "line; when he forged a pot, the innkeepers fought over it.",
        "サー・バルタザール", "Sir Balthasar");
    window.textTypingView->TypingSkip = true;
    SetAnswer(Message1Label::MES_SEL_001, "Tell me a little more about it");
    SelectWindowController::I()->StartAnimation(std::vector<std::string>(6, "MES_SEL_001"), 0);
    Controller().ActiveSkipButton(true);
    Frames(20);
    ExpectGoodLayout();
}

}  // namespace
