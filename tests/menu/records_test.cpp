#include "menu/rules/records.h"

#include "menu/rules/rewards.h"
#include "menu_test.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/SystemStringLabel.h"
#include "tables/all_rows.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

using namespace MenuRules;
using Text = SystemStringLabel;

TEST(Records, CompletionIsRoundedDownToATenth) {
    EXPECT_EQ(Completion(2, 3), (Percentage{66, 6}));
    EXPECT_EQ(Completion(1, 792), (Percentage{0, 1}));
    EXPECT_EQ(Completion(791, 792), (Percentage{99, 8}));
}

TEST(Records, MovesThroughElevenEntries) {
    EXPECT_EQ(PageCount(11), 3);
    EXPECT_EQ(PageCount(10), 2);
    EXPECT_EQ(TurnPage(4, -1, 11), 10) << "a short last page";
    EXPECT_EQ(TurnPage(10, 1, 11), 0);
    EXPECT_EQ(TurnPage(3, 1, 11), 8);

    const auto all = [](int) { return true; };
    EXPECT_EQ(StepEntry(0, -1, 11, all), 10);
    EXPECT_EQ(StepEntry(10, 1, 11, all), 0);
    EXPECT_EQ(StepEntry(8, 1, 11, [](int index) { return index == 2 || index == 7; }), 2);
    EXPECT_EQ(StepEntry(8, 1, 11, [](int) { return false; }), 8);
}

class RecordsTest : public MenuTest {
protected:
    static constexpr auto first = TrophyTableLabel::TROPHY_TABLE_M7SHOP_01,
                          second = TrophyTableLabel::TROPHY_TABLE_M7SHOP_02;
    static constexpr auto item = ItemLabel::ITEM_ELIXIR_BOTTLE_S;
    static constexpr auto parts = PartsLabel::PARTS_101;
    static constexpr auto rune = RuneLabel::ENCHANT_HP_UP_001;

    void OpenPanel(std::string_view command) {
        OpenMenu(eMenuState::BOOK);
        Choose(command);
    }

    // Three levels at 10, 50 and 100, without rewards.
    void SetUpTrophy(TrophyTableLabel trophy, int counter) {
        Edit(trophy).TrophyMaxRank = 3;
        for (int level = 0; const int goal : {10, 50, 100}) {
            db::TrophyPresent& reward = Reward(trophy, level++);
            reward.TrophyVal = goal;
            reward.TrophyItem = {};
            reward.TrophyParts = {};
            reward.TrophyEquip = {};
            reward.TrophyRune = {};
        }
        Game().trophyParam[trophy] = counter;
    }
    static db::TrophyPresent& Reward(TrophyTableLabel trophy, int index) {
        return Edit(Rules::Row(trophy).TrophyPresent[index]);
    }
    // Gaining goods moves the counters of the collectors' trophies.
    static void RetireOtherTrophies() {
        Rules::ForEachLabel<TrophyTableLabel>([](TrophyTableLabel trophy) {
            if (trophy != first && trophy != second) Game().trophyGet[trophy] = Rules::Row(trophy).TrophyMaxRank;
        });
    }
    static void Give(db::TrophyPresent& reward, ItemLabel label, int count) {
        std::tie(reward.TrophyItem, reward.TrophyItemNum) = std::pair(label, count);
    }
    static void Give(db::TrophyPresent& reward, PartsLabel label, int count) {
        std::tie(reward.TrophyParts, reward.TrophyFoodNum) = std::pair(label, count);
    }
    static void Give(db::TrophyPresent& reward, RuneLabel label, int count) {
        std::tie(reward.TrophyRune, reward.TrophyRuneNum) = std::pair(label, count);
    }

    void Dismiss() {
        Settle();
        TapAt({0, 0});
        Settle();
    }
};

TEST_F(RecordsTest, TheEncyclopediaShowsWhatIsKnown) {
    Begin(PreparedGame::NewParty);
    const auto monster = static_cast<EnemyLabel>(7);
    const auto newRune = static_cast<RuneLabel>(ListRecords(eBookType::RUNE).entries[1]);
    MBook::Set(monster, MBook::eBookMons::ENCNT);
    MBook::SetNew(newRune);
    OpenPanel("Command0");

    ChooseText("Monsters");
    EXPECT_EQ(TextOf("Book/Whole") + "." + TextOf("Book/Tenths"), "0.1");
    EXPECT_FALSE(Shows(Rules::Row(EnemyLabel(1)).CharacterName.en));
    Choose("Book/Next");
    EXPECT_EQ(TextOf("Book/List/Page"), "2") << "stepping skips unknown entries";
    EXPECT_EQ(TextOf("Book/Rows/Row1/Name"), Rules::Row(monster).CharacterName.en);
    EXPECT_FALSE(Find("Book/Rows/Row1/Check")->GetComponent<Image>()->IsEnabled()) << "five records are missing";
    ExpectGoodLayout();

    ChooseText("Equipment");
    const auto piece = static_cast<EquipLabel>(ListRecords(eBookType::EQUIP).entries[4]);
    ASSERT_EQ(MBook::GetRecipe(piece), 0);
    Choose("Book/Rows/Row4");
    EXPECT_FALSE(MBook::GetQuest(piece)) << "the workshop's tree would name it from now on";

    ChooseText("Runes");
    EXPECT_TRUE(Find("Book/Rows/Row1/New"));
    Choose("Book/Rows/Row1");
    EXPECT_FALSE(Find("Book/Rows/Row1/New"));
    EXPECT_EQ(MBook::Get(newRune), 2);

    GoBack();
    EXPECT_EQ(Page(), eMenuState::BOOK);
    ExpectGoodLayout();
    GoBack();
    EXPECT_EQ(Page(), eMenuState::TOP);
}

TEST_F(RecordsTest, TheHeaderBarHasAColorOfItsOwnOnlyHere) {
    Begin(PreparedGame::NewParty);
    const auto color = [this] { return Find("TopWindowManager/Panel/Clip")->GetComponent<Image>()->color; };
    OpenMenu();
    const Color ofTheMenu = color();
    Choose("Records");
    EXPECT_NE(color(), ofTheMenu);
    GoBack();
    EXPECT_EQ(color(), ofTheMenu);
}

TEST_F(RecordsTest, TheEquipmentPageIsKeptUntilTheEncyclopediaCloses) {
    Begin(PreparedGame::NewParty);
    Game().debugFlag[static_cast<int>(eDebugType::BookAll)] = 1;
    OpenPanel("Command0");
    ChooseText("Equipment");
    EXPECT_TRUE(Shows("Complete"));
    const auto showsRecipe = [&] { return Says(Text::LABEL_INFO_NEED_PARTS); };
    ASSERT_TRUE(showsRecipe());
    Choose("Book/Equip/PageButton");
    Choose("Book/PageLeft");
    EXPECT_FALSE(showsRecipe());
    ExpectGoodLayout();
    GoBack();
    Choose("Command0");
    ChooseText("Equipment");
    EXPECT_TRUE(showsRecipe());
}

TEST_F(RecordsTest, ANoteShowsItsConditionAndLaterItsStory) {
    Begin(PreparedGame::NewParty);
    Rules::ForEachLabel<EventNoteLabel>([](EventNoteLabel label) { Edit(label).EventCategory = 0; });
    for (int id = 1; id <= 3; ++id) {
        db::EventNote& note = Edit(static_cast<EventNoteLabel>(id));
        note.FlagLabel = static_cast<FlagLabel>(FlagLabel::QuestCount_05 + id);
        note.EventNoteID = id;
        note.EventCategory = 1;
        note.EventInvocation = {"条件", "Caught #QuestCount_03#, yes #QuestCount_03#"};
        note.EventInfo = {"結末", "The end"};
        MFunc::SetFlagParam(note.FlagLabel, id - 1);
    }
    MFunc::SetFlagParam(FlagLabel::QuestCount_03, 12);
    OpenPanel("Command1");
    EXPECT_EQ(TextOf("Notes/Whole"), "50");
    EXPECT_FALSE(Shows("Caught"));
    Choose("Notes/Next");
    EXPECT_TRUE(Shows("Caught 12, yes 12"));
    EXPECT_FALSE(Shows("The end"));
    Choose("Notes/Next");
    EXPECT_TRUE(Shows("The end"));
    ExpectGoodLayout();

    ChooseText("Side");
    for (const auto* button : {"Notes/Next", "Notes/Previous", "Notes/PageLeft", "Notes/PageRight"}) Choose(button);
    EXPECT_EQ(TextOf("Notes/List/Page") + "/" + TextOf("Notes/List/Pages"), "0/0");
    EXPECT_FALSE(Shows("Caught") || Shows("No.001"));
}

TEST_F(RecordsTest, RewardsAreClaimedInOrderAndAFullBagAsksFirst) {
    Begin(PreparedGame::NewParty);
    SetUpTrophy(first, 50);
    Give(Reward(first, 0), rune, 1);
    Give(Reward(first, 1), item, 5);
    MItem::AddItem(ITEM_TYPE::ITEM, item, 97);
    RetireOtherTrophies();
    OpenMenu();
    EXPECT_EQ(TextOf("Records/Badge"), "2");
    Choose("Records");
    EXPECT_EQ(TextOf("Command2/Badge"), "2");
    Choose("Command2");
    ExpectGoodLayout();
    const auto frameOf = [&](const char* star) { return Find(star)->GetComponent<SpriteChanger>()->GetSpriteNo(); };
    EXPECT_EQ(frameOf("Trophies/Rows/Row0/Star1"), 1);
    EXPECT_EQ(frameOf("Trophies/Rows/Row0/Star2"), 0);
    EXPECT_FALSE(Find("Trophies/Rows/Row0/Star3"));

    Tap("Trophies/Row0/Claim");
    Dismiss();
    EXPECT_EQ(Game().trophyGet[first], 1);
    EXPECT_EQ(MItem::GetInfo(rune).have, 1);
    EXPECT_FALSE(Find("ClaimAll")->GetComponent<Button>()->IsInteractable()) << "the next reward does not fit";

    Choose("Trophies/Row0/Claim");
    ExpectGoodLayout();
    GoBack();
    EXPECT_EQ(std::pair(Game().trophyGet[first], MItem::GetInfo(item).have), std::pair(1, 97));
    Choose("Trophies/Row0/Claim");
    TapText("Yes");
    Dismiss();
    EXPECT_EQ(std::pair(Game().trophyGet[first], MItem::GetInfo(item).have), std::pair(2, 99));
    EXPECT_EQ(TextOf("Trophies/Row0/Progress/Goal"), "100");

    GoBack();
    EXPECT_EQ(Find("Command2/Badge")->GetComponent<AlphaGroup>()->alpha, 0);
    GoBack();
    EXPECT_EQ(Find("Records/Badge")->GetComponent<AlphaGroup>()->alpha, 0);
}

TEST_F(RecordsTest, ClaimAllGivesEveryKindAndLeavesWhatDoesNotFit) {
    Begin(PreparedGame::NewParty);
    const int cap = MItem::GetItemHaveMax(ITEM_TYPE::PARTS);
    SetUpTrophy(first, 100);
    SetUpTrophy(second, 100);
    Give(Reward(first, 0), parts, 30);
    Give(Reward(first, 1), item, 90);
    Give(Reward(first, 1), rune, 20);
    Give(Reward(first, 2), item, 1);  // 90 items in the batch are no reason to refuse runes
    Give(Reward(first, 2), rune, 20);
    Give(Reward(second, 1), parts, 30);  // its first level has no goods
    Give(Reward(second, 2), rune, 1);
    MItem::AddItem(ITEM_TYPE::PARTS, parts, cap - 40);
    RetireOtherTrophies();
    OpenPanel("Command2");

    Choose("ClaimAll");
    ExpectGoodLayout();
    Choose("Dialog/List/Ok");
    EXPECT_TRUE(Says(Text::TEXT_DIALOG_CHECK_REWARD_OVER));
    Dismiss();
    WaitUntil([] { return !DialogMessageManager::I()->isActive(); }, "the notice to close", 1);
    EXPECT_EQ(std::pair(Game().trophyGet[first], Game().trophyGet[second]), std::pair(3, 1));
    EXPECT_EQ(std::tuple(MItem::GetInfo(parts).have, MItem::GetInfo(item).have, MItem::GetInfo(rune).have),
              std::tuple(cap - 10, 91, 40));
    EXPECT_FALSE(Find("Trophies/Row0/Claim"));
    EXPECT_TRUE(Find("Trophies/Row1/Claim"));
}

}  // namespace
