#include "tables/Manual.h"

#include "menu_test.h"
#include "tables/ManualCategory.h"
#include "tables/ManualCategoryLabel.h"
#include "tables/SystemStringLabel.h"

namespace {

class ManualTest : public MenuTest {
protected:
    void OpenManual() {
        Begin(PreparedGame::NewParty);
        OpenMenu(eMenuState::SYSTEM);
        Choose("Manual");
    }
    // How often the Japanese text breaks within a phrase, because its box has no room for a further line.
    int SplitPhrases(const std::string& path) {
        const auto& label = *Find(path)->GetComponent<Label>();
        const glm::vec2 room = label.GetObject().Size();
        SetCurrentLanguage(Language::JP);
        const int split =
            LayOut(label.Text(), {.size = label.textSize, .width = room.x, .height = room.y}).splitPhrases;
        SetCurrentLanguage(Language::EN);
        return split;
    }
    void Swipe(glm::vec2 from, float distance) {
        Drag(from, from + glm::vec2(distance, 0));
        Frames(2);
    }
};

TEST_F(ManualTest, EveryPageHasItsTextsAndItsPicture) {
    OpenManual();
    ExpectGoodLayout();
    Rules::ForEachLabel<ManualCategoryLabel>([&](ManualCategoryLabel label) {
        const db::ManualCategory& chapter = Rules::Row(label);
        if (label == ManualCategoryLabel::Num - 1) Drag({0, -100}, {0, 100});
        Frames(30);
        if (label > 1) ChooseText(chapter.ManualCategoryName.en);
        ChooseText(chapter.ManualCategoryName.en);
        for (const std::string& page : chapter.Page) {
            SCOPED_TRACE(page);
            ASSERT_TRUE(Find(page));
            for (const auto* text : {"_TXT00", "_TXT01", "_TXT02"}) EXPECT_NE(TextOf(page + text), "");
            EXPECT_TRUE(Find(page + "_IMG01")->GetComponent<Image>()->sprite);
            ExpectGoodLayout();
            EXPECT_EQ(SplitPhrases(page + "_TXT01"), 0);
            Choose("Reader/Right");
        }
        EXPECT_TRUE(Find(chapter.Page[0])) << "the last page is followed by the first";
        GoBack();
    });
    GoBack();
    EXPECT_EQ(Page(), eMenuState::SYSTEM);
}

TEST_F(ManualTest, ArrowsAndSwipesTurnThePages) {
    OpenManual();
    Choose("ManualRow#1");
    Choose("ManualRow#1");
    Choose("Reader/Left");
    EXPECT_TRUE(Find("MANUAL_02_03"));
    EXPECT_FALSE(Find("MANUAL_02_01"));

    struct Case {
        const char* why;
        glm::vec2 from;
        float distance;
        const char* page;
    };
    for (const Case& c :
         {Case{"too short", {0, 0}, -100, "MANUAL_02_03"}, Case{"to the left", {0, 0}, -101, "MANUAL_02_01"},
          Case{"to the right", {0, 0}, 101, "MANUAL_02_03"},
          Case{"begun outside the window", {600, 200}, -300, "MANUAL_02_03"}}) {
        Swipe(c.from, c.distance);
        EXPECT_TRUE(Find(c.page)) << c.why;
    }

    GoBack();
    SoundLog().clear();
    Swipe({0, 0}, -200);
    EXPECT_EQ(TimesPlayed(SELabel::SE_SYSTEM_006), 0) << "the list is shown";
}

TEST_F(ManualTest, ChaptersWithOnePageOrNone) {
    OpenManual();
    auto& pages = Edit(ManualCategoryLabel::MANUAL_CATEGORY_01).Page;
    pages = {"", "MANUAL_01_01"};
    Choose("ManualRow#0");
    EXPECT_TRUE(Find("MANUAL_01_01"));
    EXPECT_FALSE(HasButton("Reader/Left") || HasButton("Reader/Right"));
    GoBack();

    pages = {""};
    ExpectError("Chapter 1 of the manual has no pages");
    Choose("ManualRow#0");
    EXPECT_TRUE(Says(SystemStringLabel::ANNOUNCE_MANUAL01));
}

}  // namespace
