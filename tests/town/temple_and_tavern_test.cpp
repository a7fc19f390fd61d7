#include "tables/ExpTableLabel.h"
#include "tables/SELabel.h"
#include "town/tavern/meals.h"
#include "visit_test.h"

namespace {

using Temple = VisitTest;

TEST_F(Temple, HealsThoseWhomThePartyCanPayFor) {
    Member(0).lv = 36;
    Member(1).lv = 26;
    Member(0).hpNow = Member(1).hpNow = 0;  // 600 and 500
    Game().mony = 1000;
    Visit("Town_05", 0);
    ExpectGoodLayout();
    EXPECT_EQ(TextOf("Everybody/Price"), "1100");
    EXPECT_FALSE(IsEnabled("Everybody/Pay"));
    EXPECT_TRUE(IsEnabled("Heal/Card1"));
    EXPECT_FALSE(IsEnabled("Heal/Card2")) << "unhurt";

    Tap("Heal/Card0");
    EXPECT_EQ(Member(0).hpNow, MaxHp(0));
    EXPECT_EQ(TextOf("TopWindowManager/Gold"), "400");
    EXPECT_FALSE(IsEnabled("Heal/Card1"));

    Member(2).hpNow = 0;  // 250
    Game().mony = 750;
    Back();
    Choose("Service0");
    Tap("Everybody/Pay");
    EXPECT_EQ(Game().mony, 0);
    EXPECT_EQ(Member(1).hpNow, MaxHp(1));
    EXPECT_TRUE(Find("Card2/Heal"));
    EXPECT_FALSE(Find("Card3/Heal"));
    EXPECT_EQ(TextOf("Everybody/Price"), Text(Label::TEXT_HYPHEN1));
}

TEST_F(Temple, ANewGodMayLowerHpButNeverRaisesIt) {
    const auto hardy = static_cast<GodLabel>(2), plain = static_cast<GodLabel>(3);
    Edit(hardy).EnchantMagicAbility = {RuneLabel::ENCHANT_HP_UP_001};
    Edit(plain).EnchantMagicAbility = {};
    const int blessedHp = Member(1).hpNow = MaxHp(1);
    Visit("Town_05", 1);
    Choose("Faith/Card1");
    ExpectGoodLayout();
    EXPECT_EQ(TextOf("Gods/ListRow#1/Mark"), Text(Label::TEXT_FORMATION_SET));
    Tap("Gods/ListRow#2");
    Back();
    EXPECT_EQ(Member(1).god, hardy);

    Choose("Faith/Card1");
    Tap("Gods/ListRow#2");
    Choose("Gods/ListRow#2");
    EXPECT_EQ(Member(1).god, plain);
    const int plainHp = Member(1).hpNow;
    EXPECT_LT(plainHp, blessedHp);
    EXPECT_EQ(TextOf("Faith/Card1/Strip"), Rules::Row(plain).GodName.en);

    Choose("Faith/Card1");
    Tap("Gods/ListRow#1");
    Choose("Gods/ListRow#1");
    EXPECT_EQ(MaxHp(1), blessedHp);
    EXPECT_EQ(Member(1).hpNow, plainHp);
}

class TavernVisit : public VisitTest {
protected:
    TavernVisit() {
        Rules::ForEachLabel<ExpTableLabel>([](ExpTableLabel level) { Edit(level).NextPoint = expPerLevel; });
    }

    static constexpr int expPerLevel = 30'000;  // more than any meal gives
};

TEST_F(TavernVisit, AMemberPicksThreeDishesWithinTheMoneyAndEatsOnce) {
    using namespace Tavern;
    const Order order{{Dishes(Drink)[0], Dishes(MainDish)[0], Dishes(SideDish)[1]}};
    Game().mony = order.Price();
    Visit("Town_03", 0);
    ExpectGoodLayout();
    Choose("Card0");
    Tap("DishRow#0");
    Tap("Categories/1");
    EXPECT_TRUE(Says(Label::LABEL_LIST_DRINK));
    EXPECT_EQ(TextOf("Course0/Name"), Text(Label::TEXT_HYPHEN5)) << "another member starts afresh";

    for (int course = 0; course < 3; ++course) Tap("DishRow#0");
    EXPECT_TRUE(IsShaded("DishRow#0"));
    EXPECT_FALSE(IsEnabled("Eat")) << "the best side dish is too dear";
    Tap("DishRow#1");
    Tap("DishRow#1");
    EXPECT_TRUE(Find("DishRow#1/Check")->GetComponent<Image>()->IsEnabled()) << "the pick is marked";
    ExpectGoodLayout();
    Tap("Eat");
    controls.input.PressBack();  // is ignored
    WaitUntil([] { return Member(1).eatPar == 1; }, "the meal to end");
    Settle();
    EXPECT_EQ(Member(1).exp, order.Exp());
    EXPECT_EQ(Game().mony, 0);
    EXPECT_EQ(Member(0).eatPar, 0);
    EXPECT_FALSE(IsEnabled("Card1"));
    EXPECT_FALSE(IsEnabled("Everybody/Pay"));
    Choose("Card0");
    EXPECT_FALSE(IsEnabled("Categories/1"));
}

TEST_F(TavernVisit, TheFullCourseFeedsEverybodyAndAnnouncesWhatOpened) {
    for (const int position : {0, 2}) {
        Member(position).lv = 9;
        Member(position).exp = expPerLevel - 1;
    }
    Member(4).hpNow = 0;
    Game().mony = 100'000;
    const int price = 4 * Tavern::FullCourse().Price();
    Visit("Town_03", 0);
    Tap("Everybody/Pay");
    Tap("TapFilter");
    Frames(2);
    EXPECT_EQ(Game().mony, 100'000 - price) << "the tap cut the meal short";

    for (const Label notice : {Label::TEXT_DIALOG_CHECK_SUBJOB, Label::TEXT_DIALOG_CHECK_PASSIVOPEN}) {
        WaitUntil([&] { return Says(notice); }, "a notice");
        Settle();
        TapAt({0, 0});
    }
    EXPECT_GT(TimesPlayed(SELabel::JIN_003), 0) << "the jingle of a new level";
    WaitUntil([] { return SoundManager::I()->isFadeBGM(); }, "the music to come back", 2);
    Frames(30);
    EXPECT_FALSE(IsDialogOpen());
    EXPECT_EQ(Game().mony, 100'000 - price);
    EXPECT_EQ(Member(4).eatPar, 0);
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::Flag_CharaLv), 10);
    Back();
    EXPECT_TRUE(Says(Label::SCENE_TITLE_BAR));
}

}  // namespace
