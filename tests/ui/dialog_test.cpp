/*
 * Checks the shared message dialog from opening to closing: which inputs count, how often it
 * answers, and what it shows. A test fills the parts it wants, starts the dialog, lets the opening
 * clips run and then taps or presses back. Answers are gathered in a list, so a doubled or lost
 * one shows up. The last test runs the dialog with the scene changer, because fades hold back the
 * back key.
 */
#include "rig/frame_test.h"
#include "rig/ui_test.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/standard_dialogs.h"

namespace {

using Type = eDialogMessageButtonType;

class DialogTest : public UiTest {
protected:
    // Yes answers 1, while No and the back key answer 0. The callback itself ends the dialog,
    // which starts the closing clips.
    void Ask(bool event_system = false) {
        dialog.buttonArea->InitializeYesNo();
        dialog.textMiddle->SetParam(SystemStringLabel::TEXT_DIALOG_CHECK_GO_TITLE);
        dialog.StartDialog(SystemStringLabel::LABEL_DIALOG_CHECK_TITLE, 0,
                           {&dialog,
                            [this](int id) {
                                answers.push_back(id);
                                if (closes) dialog.EndDialog();
                            }},
                           event_system);
    }
    // A message without a choice. Its callback notes 9 and does not end the dialog, so a test that
    // wants it gone calls CloseDialog.
    void Tell() {
        dialog.buttonArea->Initialize(Type::TAP);
        dialog.textTop->SetParam("はい", "Yes");
        dialog.StartDialog(SystemStringLabel::LABEL_DIALOG_GET_TITLE, {&dialog, [this] { answers.push_back(9); }},
                           false);
    }
    void Back() {
        controls.input.PressBack();
        Frames(2);
    }
    bool Shows(std::string_view name) const { return Find(name) != nullptr; }

    DialogMessageManager& dialog = MakeScreen<DialogMessageManager>("DialogMessageManager");
    std::vector<int> answers;
    bool closes = true;
};

constexpr glm::vec2 yes{150, -92}, middle{0, 0}, beside{-600, 300};
constexpr int opening = 9;  // frames

TEST_F(DialogTest, NothingCountsUntilItIsOpen) {
    Ask();
    // Three of the nine opening frames: the tap and the back key arrive too early. They are
    // dropped rather than kept for later, since no answer follows once the dialog is open.
    Frames(3);
    Tap(yes);
    Back();
    EXPECT_TRUE(answers.empty());
    Frames(opening);
    const auto look = [&](std::string_view button) {
        // Looked up within Set2, the buttons of the yes-or-no form, as the names of the buttons
        // need not be unique in the whole dialog.
        return FindIn(*Find("Set2"), button)->GetComponentInChildren<SpriteChanger>()->GetSpriteNo();
    };
    EXPECT_NE(look("Button0"), look("Button1")) << "No and Yes have colours of their own";
    Tap(beside);
    EXPECT_TRUE(answers.empty()) << "only the buttons answer";
    Back();
    EXPECT_EQ(answers, std::vector{0});
}

TEST_F(DialogTest, TwoQuickTapsOnYesAnswerOnce) {
    Ask();
    Frames(opening);
    Tap(yes);
    Tap(yes);
    // The second tap and the back key fall into the closing clips and must not add a 1 or a 0.
    Back();
    EXPECT_EQ(answers, std::vector{1});
    EXPECT_TRUE(dialog.isActive()) << "still closing";
    Frames(opening);
    EXPECT_FALSE(dialog.isActive());
    EXPECT_FALSE(Shows("Dialog"));
}

TEST_F(DialogTest, OneOpenedDuringTheClosingClipsStays) {
    Ask();
    Frames(opening);
    Tap(yes);
    Frames(2);
    // The old dialog is two frames into its closing when the new one starts on the same manager.
    // The end of those clips must not hide the new one, hence the wait of three opening times.
    Tell();
    Frames(3 * opening);
    EXPECT_TRUE(dialog.isActive());
    EXPECT_TRUE(Shows("TextTop"));
    EXPECT_FALSE(Shows("TextMiddle")) << "only what the new one was given";
    EXPECT_FALSE(Shows("Set2"));
}

TEST_F(DialogTest, AnAnswerMayAskTheNextQuestion) {
    const Callback<int> note(&dialog, [this](int id) { answers.push_back(id); });
    // The second question is opened from inside the first one's callback. That callback notes
    // nothing itself, so the single 1 at the end comes from the second answer. It holds a copy of
    // the other callback.
    const Callback<int> askAgain(&dialog,
                                 [note](int) { AskYesNo(SystemStringLabel::TEXT_DIALOG_CHECK_GO_TITLE, note); });
    AskYesNo(SystemStringLabel::TEXT_DIALOG_CHECK_GO_TITLE, askAgain);
    Frames(opening);
    Tap(yes);
    Frames(opening);
    EXPECT_TRUE(Shows("TextMiddle"));
    Tap(yes);
    EXPECT_EQ(answers, std::vector{1});
}

TEST_F(DialogTest, ATapAnywhereAnswersOnceForEachStart) {
    Tell();
    Frames(opening);
    Tap(beside);
    Tap(middle);
    EXPECT_EQ(answers, std::vector{9});
    // Closes without clips. The next start then accepts one answer again, although the earlier one
    // had used up its own.
    dialog.CloseDialog();
    Tell();
    Frames(opening);
    Tap(middle);
    EXPECT_EQ(answers, (std::vector{9, 9}));
}

TEST_F(DialogTest, ClosedWhileItOpensItStillGivesTheTouchesBack) {
    Ask();
    Frames(2);
    // Touches are shut out while the dialog opens. Closing it halfway skips the rest of the
    // opening, so the gate has to be opened again without that.
    EXPECT_FALSE(controls.input.IsGateOpen());
    dialog.CloseDialog();
    EXPECT_FALSE(dialog.isActive());
    Frames(2);
    EXPECT_TRUE(controls.input.IsGateOpen());
}

TEST_F(DialogTest, TheFrameGrowsAroundWhatIsShown) {
    // World height of an object's lower edge for side 0 and its upper edge for side 1. With a
    // pivot of 0.5 and a height of 100, side 1 lies 50 above the object's position.
    const auto edge = [&](std::string_view name, float side) {
        const Object& object = *Find(name);
        return object.ToWorld()((glm::vec2(0.5f, side) - object.place.pivot) * object.Size()).y;
    };
    Tell();
    Frames(opening);
    const float small = Find("Main")->Size().y;
    // This line is added to a dialog that is already open; one frame lets the frame around it
    // grow.
    dialog.money3->SetParamReportNum(SystemStringLabel::BOX_DIALOG_SALE, false, 1, 2);
    Frames(1);
    EXPECT_GT(Find("Main")->Size().y, small);
    EXPECT_GT(edge("Money3", 0), edge("Buttons", 1));
    EXPECT_LT(edge("TextTop", 1), edge("Title", 0));
}

TEST_F(DialogTest, AListAnswersByItsButton) {
    Tell();
    // The message leaves its tap-anywhere callback behind. The list must not answer by it, or a 9
    // would appear below.
    dialog.CloseDialog();
    int rows = 0;
    dialog.StartDialogList(SystemStringLabel::LABEL_DIALOG_GET_TITLE, 3, {&dialog, [&](int, Object&) { ++rows; }},
                           {&dialog,
                            [this] {
                                answers.push_back(5);
                                dialog.EndDialog();
                            }},
                           false);
    // The rows are filled during the call itself, before a frame has run.
    EXPECT_EQ(rows, 3);
    Frames(opening);
    Tap("Ok");
    Tap(glm::vec2(0, -220));
    EXPECT_EQ(answers, std::vector{5});
}

TEST_F(DialogTest, ReportLinesHideWhatIsMet) {
    dialog.buttonArea->Initialize(Type::TAP);
    dialog.money1->SetParamReportNum(SystemStringLabel::BOX_DIALOG_SALE, true, 300, false);
    dialog.money2->SetParamReportNum(SystemStringLabel::BOX_DIALOG_HAPPY, false, 20, true);
    dialog.money3->SetParamReportNum(SystemStringLabel::BOX_DIALOG_OFFERING, false, 10, 4);
    dialog.proficiency->SetParam(SystemStringLabel::BOX_DIALOG_SALE, 100, {});
    // The dialog has not been started, and Find passes over what is hidden, so the lines are
    // reached by their path.
    const Object& parts = *FindIn(dialog.GetObject(), "Dialog/Clip/Body/Main/Parts");
    struct Case {
        const char *line, *part;
        bool shown;
    };
    for (const Case& c :
         {Case{"Money1", "Clear", true}, Case{"Money1", "Number1", false}, Case{"Money1", "Gold", false},
          Case{"Money2", "Clear", false}, Case{"Money2", "Number1", true}, Case{"Money2", "Gold", false},
          Case{"Money3", "Percent", true}, Case{"Money3", "Number2", true}})
        EXPECT_EQ(FindIn(*FindIn(parts, c.line), c.part)->GetComponent<Graphic>()->IsEnabled(), c.shown)
            << c.line << " " << c.part;
    EXPECT_EQ(FindIn(dialog.proficiency->GetObject(), "Number")->GetComponent<Label>()->Text(), "100.0");
}

class DialogInGameTest : public FrameTest {
protected:
    // Members are initialised in this order, so the content is in place before the dialog is
    // instantiated.
    UiContent content{world, tables};
    DialogMessageManager& dialog = *world.Instantiate("DialogMessageManager")->GetComponent<DialogMessageManager>();
};

TEST_F(DialogInGameTest, TheBackKeyWaitsForFades) {
    int answers = 0;
    dialog.buttonArea->InitializeYesNo();
    dialog.StartDialog(SystemStringLabel::LABEL_DIALOG_CHECK_TITLE, 0, {&dialog, [&](int) { ++answers; }}, false);
    Frames(opening);
    const auto pressBack = [&] {
        FramesUntil([&] { return !Changer().isFade(); });
        // Opens the gate by hand after the fade has ended, so that a missing answer is due to the
        // dark screen and not to shut touches.
        controls.input.SetGateSwitch(true);
        controls.input.PressBack();
        Frames(2);
    };
    Changer().StartFadeOut();
    pressBack();
    EXPECT_EQ(answers, 0) << "the screen is dark";
    Changer().StartFadeIn();
    pressBack();
    EXPECT_EQ(answers, 1);
}

}  // namespace
