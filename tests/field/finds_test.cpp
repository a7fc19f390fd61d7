// Chests and gathering points.

#include "engine/stage/view/lighting.h"
#include "field/events/gathering_point.h"
#include "field/events/map_drop_item.h"
#include "field/events/map_treasure_point.h"
#include "field/hud/minimap_item.h"
#include "field_test.h"
#include "rules/m_item.h"
#include "tables/SELabel.h"
#include "town/hub/dungeon_rules.h"

namespace {

// The tests use one chest, one vein and one ore throughout, all of them on or found on the map
// that Enter() leads to.
constexpr auto chest = TreasureLabel::TREASURE_GRASSLAND_A01_01;
constexpr auto vein = PartsPointLabel::PARTS_GRASSLAND_A01_02;
constexpr auto ore = PartsLabel::PARTS_001;

// Chest and vein are edited to yield the same ore, so the one count from Ore() measures what
// either of them gave.
class FindsTest : public FieldTest {
protected:
    FindsTest() {
        db::Treasure& contents = Edit(chest);
        // The item and the rune are cleared so that two pieces of ore are all the chest holds.
        contents.TreasureItem = ItemLabel::NONE, contents.TreasureRune = RuneLabel::NONE;
        contents.TreasureParts = ore, contents.TreasurNum = 2;
        // Every slot gets the ore, so whichever one a search picks, the find is known beforehand.
        Edit(vein).Parts.fill(ore);
    }

    static int Ore() { return MItem::GetInfo(ore).have; }
    static int Cap() { return MItem::GetItemHaveMax(ITEM_TYPE::PARTS); }

    void TapChest(int room) {
        // AddItem adds to the stock instead of setting it, so what is already owned is subtracted.
        // With a limit of 99, a room of 1 and 4 pieces owned, 94 are added and 98 are held.
        MItem::AddItem(ITEM_TYPE::PARTS, ore, Cap() - room - Ore());
        Enter();
        StandBefore(*this, NameOf(chest));
        // Asking for the save mark also clears it, so the check after the tap cannot be met by a
        // save made on arrival.
        TakeAutoSave();
        Tap("CommandBar/OK");
        EXPECT_TRUE(TakeAutoSave());
    }

    // Returns the stored count for the vein, which grows by one with a search and turns negative
    // with the last one allowed. The frames let the search finish before the count is read.
    int Search() {
        Tap("CommandBar/OK");
        Frames(25);
        return Game().partsSearchNum[vein];
    }
};

}  // namespace

TEST_F(FindsTest, AChestWhoseContentsFitIsOpenedOnceAndForAll) {
    // Room for two and two pieces inside: an exact fit, so the chest opens without a question.
    TapChest(2);
    WaitFor("Dialog");
    EXPECT_EQ(TimesPlayed(SELabel::JIN_002), 1) << "its jingle";
    ExpectGoodLayout();
    EXPECT_FALSE(Shows("Yes"));
    TapAt({0, 0});
    AwaitControl(*this);
    EXPECT_EQ(Ore(), Cap());
    EXPECT_EQ(Game().trophyParam[TrophyTableLabel::TROPHY_TABLE_M7ADV_05], 1);
    EXPECT_TRUE(Game().treasureOpenFlag[chest]);
    EXPECT_FALSE(Find(std::string(NameOf(chest)) + "/Marker")->GetComponent<qLib_MiniMapItem>()->Icon())
        << "the minimap still marks it";
    // The save came with the tap and was taken in TapChest; closing the dialog must not cause a
    // second one.
    EXPECT_FALSE(TakeAutoSave());

    // Loading the map anew shows that the chest is built from the stored flag, already open and
    // with no action to offer.
    Open("Grassland_A01");
    AwaitControl(*this);
    StandBefore(*this, NameOf(chest));
    EXPECT_TRUE(Game().activeEvent.empty());
    EXPECT_EQ(Find(std::string(NameOf(chest)) + "/Body")->GetComponent<Image>()->sprite->name, "chest_open");
}

TEST_F(FindsTest, AChestThatWouldOverflowTheBagMayBeLeftClosed) {
    // Room for one but two pieces inside, so the player is asked first.
    TapChest(1);
    WaitFor("Dialog");
    ExpectGoodLayout();
    PressBack();
    AwaitControl(*this);
    EXPECT_EQ(Ore(), Cap() - 1);
    EXPECT_FALSE(Game().treasureOpenFlag[chest]);
    // Walking off and coming back makes the refused chest offer itself again.
    const glm::vec3 place = Player().Position();
    StandAt(*this, place - glm::vec3(0, 0, 5));
    EXPECT_TRUE(Game().activeEvent.empty()) << "its button stays behind";
    StandAt(*this, place);

    Tap(std::string(NameOf(chest)) + "/Action");
    TapText("Yes");
    AwaitControl(*this);
    // Of the two pieces one fits and the other is lost: the count goes from one below the limit to
    // the limit, not past it.
    EXPECT_EQ(Ore(), Cap());
    EXPECT_TRUE(Game().treasureOpenFlag[chest]);
    ExpectBackKeyOpensMenu();
}

TEST_F(FindsTest, AChestWaitsForTheQuestionAboutTheTitle) {
    TapChest(1);
    // Back is pressed before the chest has asked its question, so two questions compete and the
    // one about the title has to go first.
    controls.input.PressBack();
    Frames(60);
    EXPECT_TRUE(Shows("Return to the title"));
    EXPECT_FALSE(Shows("Take"));
    // The first answer belongs to the title and the second to the chest. Were they mixed up, the
    // scene or the flag checked below would differ.
    TapText("No");
    TapText("Yes");
    AwaitControl(*this);
    EXPECT_EQ(Scene(), "Grassland_A01");
    EXPECT_TRUE(Game().treasureOpenFlag[chest]);
}

TEST_F(FindsTest, TheBestToolDecidesHowOftenAPointCanBeSearchedOnATrip) {
    Enter();
    StandBefore(*this, NameOf(vein));
    EXPECT_TRUE(Find(std::string(NameOf(vein)) + "/Sparkle"));
    // Without a tool a single search is allowed, so the first is also the last and its count is
    // stored as -1.
    EXPECT_EQ(Search(), -1);
    EXPECT_FALSE(Find(std::string(NameOf(vein)) + "/Sparkle")) << "nothing is left there";
    EXPECT_EQ(Find("CommandBar/OK/Frame")->GetComponent<Image>()->sprite->name, "round_off");
    EXPECT_TRUE(Game().activeEvent.empty());

    // The tools allow 3 and 5 searches. Five are expected below, so the better tool counts and the
    // two are not added up to 8.
    Edit(ItemLabel::TOP_MENU_01_01).ValA = 3;
    Edit(ItemLabel::TOP_MENU_01_03).ValA = 5;
    for (const ItemLabel tool : {ItemLabel::TOP_MENU_01_01, ItemLabel::TOP_MENU_01_03})
        MItem::AddItem(ITEM_TYPE::ITEM, tool, 1);
    // A visit to the town ends the trip; without it the vein would still be used up.
    Open("Town_00");
    Enter();
    StandBefore(*this, NameOf(vein));
    TakeAutoSave();
    for (const int searches : {1, 2, 3, 4, -5}) EXPECT_EQ(Search(), searches);
    // Unlike a chest, a search does not save the game.
    EXPECT_FALSE(TakeAutoSave());
    EXPECT_TRUE(Game().activeEvent.empty());
    ExpectBackKeyOpensMenu();
}

TEST_F(FindsTest, SomePointsExistOnTheHardWayOnly) {
    Edit(vein).HardFlag = true;
    for (const MAP_MODE mode : {MAP_MODE::NORMAL, MAP_MODE::HARD}) {
        // The mode has to be set before the map is opened, since it decides which points and which
        // light maps are loaded.
        Game().mapMode = mode;
        Open("Grassland_A01");
        AwaitControl(*this);
        EXPECT_EQ(Find(NameOf(vein)) != nullptr, mode == MAP_MODE::HARD);
        const SpritePtr& light = SceneLighting::Current().maps.at(0).color;
        EXPECT_EQ(light && light->name.find("_hard") != std::string::npos, mode == MAP_MODE::HARD);
    }
}

TEST_F(FindsTest, OneMayLeaveDuringASearch) {
    Enter();
    StandBefore(*this, NameOf(vein));
    Tap("CommandBar/OK");
    // Return is tapped right after the search has begun, without the wait that Search() has, so
    // the two overlap.
    Tap("CommandBar/Return");
    TapText("Yes");
    WaitUntil([&] { return Scene() == "Town_00"; }, "the town");
}

TEST_F(FindsTest, AFindIsOwnedAtOnceAndAnnouncedWhenItHasFlownToThePlayer) {
    Enter();
    StandBefore(*this, NameOf(vein));
    const std::string name = Rules::Row(ore).PartsName.en;
    Search();
    EXPECT_EQ(TimesPlayed(SELabel::SE_SYSTEM_011), 1);
    // The count is taken while the find is still in the air, and compared again after it has
    // arrived to show that landing adds nothing more.
    const int owned = Ore();
    EXPECT_GT(owned, 0);
    const SpritePtr& picture = Find("MapDropItem/Icon")->GetComponent<Image>()->sprite;
    EXPECT_TRUE(picture && picture->name == Rules::Row(ore).IconName) << "it shows what it is";
    EXPECT_FALSE(Shows(name));
    WaitUntil([&] { return Shows(name); }, "the notice", 2);
    EXPECT_FALSE(Find("MapDropItem"));
    EXPECT_EQ(Ore(), owned);
}

TEST_F(FindsTest, APickUpIsThrownBySavedNumbersAndCollectedEvenIfItLandsOnThePlayer) {
    Enter();
    // A fixed table makes the throw repeatable, so start and speed can be compared with exact
    // numbers.
    Game().random = RandomTableManager({1234, 77, 9, 500, 333, 40, 0});
    MapDropItem* pickUp = MapDropItem::Create("MapDropItem", Player().Body());
    pickUp->Initialize({ITEM_TYPE::PARTS, ore, 3}, {0.5f, 1, 0.5f});
    EXPECT_LT(glm::distance(pickUp->GetObject().place.position, {0.09f, 0.77f, -0.16f}), 0.001f);
    EXPECT_LT(glm::distance(pickUp->GetComponent<FallingBody>()->Velocity(), {-0.25f, 4.33f, -0.35f}), 0.001f);
    // At 30 frames a second the pick-up is still there after almost one second and has been
    // collected 8 frames later.
    Frames(29);
    EXPECT_TRUE(Find("MapDropItem"));
    Frames(8);
    EXPECT_FALSE(Find("MapDropItem"));
    WaitFor("Notices");
    Frames(5);
    EXPECT_EQ(TextOf("Notices/Count"), "3");
}
