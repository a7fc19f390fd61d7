#include "menu/widgets/time_and_place.h"
#include "menu_test.h"
#include "saving/m_save_load.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

using Text = SystemStringLabel;
constexpr SELabel backSound = SELabel::SE_SYSTEM_003, successSound = SELabel::SE_SYSTEM_016;

TEST(PlayTime, ShowsWholeHoursAndMinutes) {
    for (const auto& [seconds, text] :
         {std::pair{0.0f, "00:00"}, {3599.9f, "00:59"}, {3600.0f, "01:00"}, {359999.0f, "99:59"}})
        EXPECT_EQ(PlayTimeText(seconds), text);
}

TEST_F(MenuTest, TheTopPageShowsThePartyAndClosesTheMenu) {
    Begin(PreparedGame::LateGame);
    Game().CalendarTime = 3595;
    OpenMenu();
    ExpectGoodLayout();
    EXPECT_TRUE(Shows("Wilhelm"));
    EXPECT_TRUE(Shows("Town Square"));
    WaitUntil([&] { return Shows("01:00"); }, "the clock to go on", 6);

    const Object* page = Find("Menu_01_Top");
    Menu_Manager::I()->ChangeState(eMenuState::TOP);
    EXPECT_TRUE(CanTap(*Find("System/Button"))) << "asking for the open page does not reopen it";
    Choose("System");
    ExpectGoodLayout();
    GoBack();
    EXPECT_EQ(FindAll("Menu_01_Top"), std::vector{const_cast<Object*>(page)}) << "a page is made once";

    GoBack();
    EXPECT_FALSE(IsMenuOpen());
    EXPECT_EQ(menuEnds, 1);
}

TEST_F(MenuTest, NothingIsAcceptedWhileAPageOpens) {
    Begin(PreparedGame::NewParty);
    OpenMenu();
    const glm::vec2 home = CenterOf(*Find("Home"));
    Tap("Cards/Card3");
    int taps = 0;
    for (; Menu_Manager::I()->GetBusy() && taps < 3; ++taps) {
        Menu_Manager::I()->ChangeState(eMenuState::SYSTEM);
        TapAt(home);
    }
    Settle();
    EXPECT_GE(taps, 2);
    ASSERT_TRUE(IsMenuOpen());
    EXPECT_EQ(Page(), eMenuState::STATUS);
    EXPECT_EQ(TextOf("Member/Card/Name"), "Lena");

    // Home destroys the page with the pooled buttons still in it.
    Choose("Home");
    ASSERT_FALSE(IsMenuOpen());
    OpenMenu();
    Choose("Cards/Card0");
    ChooseText("Mira");
    EXPECT_EQ(TextOf("Member/Card/Name"), "Mira");
}

TEST_F(MenuTest, SavesIntoTheTenthSlot) {
    Begin(PreparedGame::LateGame);
    OpenMenu();
    Choose("SaveLoad");
    EXPECT_EQ(TextOf("Command1"), Rules::Row(Text::BUTTON_LOAD).text.en);
    Choose("Command0");
    for (int i = 0; i < 2; ++i) Drag({0, -150}, {0, 250});
    Frames(60);
    std::string row;  // rows are recycled, so the tenth slot is not in the tenth object
    for (int i = 0; i < std::ssize(FindAll("SaveSlotRow")); ++i)
        if (const auto path = "SaveSlotRow#" + std::to_string(i); TextOf(path + "/Slot") == "Slot 10") row = path;
    EXPECT_EQ(TextOf(row + "/RankCaption"), Rules::Row(Text::BOX_SHOPRANK).text.en) << "also while the slot is empty";
    Choose(row + "/Button");
    EXPECT_TRUE(Shows("<size=28>Slot 10\n</size>Save here?"));
    GoBack();
    EXPECT_FALSE(Game().saveSlotHeader.header[9].enabled) << "the back key answers no";

    Choose(row + "/Button");
    SoundLog().clear();
    ChooseText("Yes");
    EXPECT_TRUE(Preferences::Current().Get("vorna_quorvellane_10").starts_with("{\"randomPos\""));
    EXPECT_EQ(Game().saveSlotHeader.selectSlot, 9);
    EXPECT_EQ(TimesPlayed(successSound), 1);
    EXPECT_EQ(TextOf(row + "/Name"), "Wilhelm");
    EXPECT_EQ(TextOf(row + "/Place"), "Town Square");
    EXPECT_EQ(TextOf(row + "/Money"), std::to_string(Game().mony));
    ExpectGoodLayout();

    Choose(row + "/Button");
    EXPECT_TRUE(Says(Text::TEXT_DIALOG_CHECK_OVERWRITE_SAVE));
    ChooseText("No");
    GoBack();
    EXPECT_TRUE(Says(Text::ANNOUNCE_SAVELOAD01));
    GoBack();
    EXPECT_EQ(Page(), eMenuState::TOP);
}

TEST_F(MenuTest, EachCallerGetsItsOwnSavePage) {
    struct Case {
        eMenuSaveLoadType entry;
        bool saves, hasHome, showsGame;
    };
    Begin(PreparedGame::NewParty);
    for (const Case& c : {Case{eMenuSaveLoadType::TitleLoadSlotSelect, false, true, false},
                          Case{eMenuSaveLoadType::FieldSaveSlotSelect, true, true, true},
                          Case{eMenuSaveLoadType::Ending, true, false, true}}) {
        SCOPED_TRACE(static_cast<int>(c.entry));
        Game().menuSaveLoadType = c.entry;
        OpenMenu(eMenuState::SAVE_LOAD);
        EXPECT_EQ(HasButton("Home"), c.hasHome);
        EXPECT_EQ(Says(Text::TEXT_PLAYTIME), c.showsGame);
        EXPECT_EQ(Find("TopWindowManager/Gold") != nullptr, c.showsGame);
        TapAt(CenterOf(*Find("SaveSlotRow#1/Button")));
        Settle();
        ASSERT_EQ(DialogMessageManager::I()->isActive(), c.saves) << "an empty slot cannot be loaded";
        if (c.saves) ChooseText("Yes");
        EXPECT_EQ(Says(Text::TEXT_CLEARDATA), c.entry == eMenuSaveLoadType::Ending);
        GoBack();
        EXPECT_FALSE(IsMenuOpen());
    }
    EXPECT_EQ(menuEnds, 3);
}

TEST_F(MenuTest, LoadingLeadsToTheSavedSceneUnlessTheSlotIsDamaged) {
    Begin(PreparedGame::LateGame);
    for (const int slot : {0, 1}) ASSERT_TRUE(MSaveLoad::Save(slot, false, 0));
    Begin(PreparedGame::NewParty);
    Game().menuSaveLoadType = eMenuSaveLoadType::TitleLoadSlotSelect;
    OpenMenu(eMenuState::SAVE_LOAD);

    Preferences::Current().Set("vorna_quorvellane_01", "{\"mony\":");
    FailOnWarnings([](std::string_view) { return true; });
    Choose("SaveSlotRow#0/Button");
    SoundLog().clear();
    ChooseText("Yes");
    EXPECT_TRUE(Shows("could not be loaded"));
    EXPECT_EQ(TimesPlayed(backSound), 1);
    EXPECT_EQ(TimesPlayed(successSound), 0);
    EXPECT_EQ(Saved(0).sName, "Kai");
    EXPECT_EQ(TextOf("SaveSlotRow#0/Name"), "") << "the slot now shows as empty";
    GoBack();  // the notice
    GoBack();
    ASSERT_FALSE(IsMenuOpen()) << "the back key is still bound";

    OpenMenu(eMenuState::SAVE_LOAD);
    Choose("SaveSlotRow#1/Button");
    ChooseText("Yes");
    EXPECT_EQ(Scene(), "Town_00");
    EXPECT_EQ(Saved(0).sName, "Wilhelm");
    EXPECT_FALSE(IsMenuOpen());
    EXPECT_EQ(menuEnds, 1) << "loading does not return to the caller";
}

TEST_F(MenuTest, AFailedSaveDoesNotLeadToTheJewelShop) {
    Begin(PreparedGame::NewParty);
    OpenMenu();
    Choose("Jewels");
    GoBack();  // the notice cannot be declined
    ASSERT_EQ(Page(), eMenuState::SAVE_LOAD);

    AllowErrors("");
    FailOnWarnings([](std::string_view) { return true; });
    const Preferences unwritable("/dev/null/preferences");
    Choose("SaveSlotRow#0/Button");
    SoundLog().clear();
    ChooseText("Yes");
    EXPECT_TRUE(Shows("could not be saved"));
    EXPECT_EQ(TimesPlayed(successSound), 0);
    EXPECT_FALSE(Game().saveSlotHeader.header[0].enabled);
    GoBack();
    EXPECT_EQ(Page(), eMenuState::SAVE_LOAD);
    GoBack();
    EXPECT_EQ(Page(), eMenuState::TOP);
}

TEST_F(MenuTest, ReturningToTheTitleAsksAndSavesNothing) {
    Begin(PreparedGame::NewParty);
    Open("Town_00");
    OpenMenu(eMenuState::TOP, true);
    TakeAutoSave();
    Game().mony = 777;
    Choose("Formation");
    GoBack();
    Choose("System");
    Choose("ToTitle");
    ChooseText("No");
    EXPECT_EQ(Page(), eMenuState::SYSTEM);
    Choose("ToTitle");
    ChooseText("Yes");
    EXPECT_EQ(Scene(), "Title");
    EXPECT_FALSE(IsMenuOpen());
    EXPECT_FALSE(TakeAutoSave());
}

}  // namespace
