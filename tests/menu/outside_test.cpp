// Where the menu meets the rest of the game: the map, the title, the publisher's pages and the shipped tables.

#include <glm/geometric.hpp>
#include <set>

#include "field/player/map_player_controller.h"
#include "menu/rules/use.h"
#include "menu_test.h"
#include "pilot/maps.h"
#include "tables/SystemStringLabel.h"
#include "tables/all_rows.h"

namespace {

using Rules::Row;
using Text = SystemStringLabel;

glm::vec3 PlayerPosition() { return MapPlayerController::I()->Position(); }

TEST_F(MenuTest, AGameSavedOnAMapIsLoadedThereFromTheMenuAndFromTheTitle) {
    Begin(PreparedGame::NewParty);
    SetOutFor(*this, DungeonLabel::DUNGEON_01_GRASSLAND_A_N);
    AwaitControl(*this);
    const std::string map = Scene();
    const glm::vec3 entrance = PlayerPosition();
    HoldStick({0, 1}, 12);
    Frames(10);
    const glm::vec3 saved = PlayerPosition();
    ASSERT_GT(glm::distance(saved, entrance), 0.3f);

    const auto useFirstSlot = [&] {
        Choose("SaveSlotRow#0/Button");
        ChooseText("Yes");
    };
    const auto expectSavedPlace = [&] {
        AwaitControl(*this);
        EXPECT_EQ(Scene(), map);
        EXPECT_FALSE(IsMenuOpen());
        EXPECT_FALSE(Says(Text::ANNOUNCE_SAVELOAD02));
        EXPECT_LT(glm::distance(PlayerPosition(), saved), 0.05f);
        HoldStick({1, 0}, 8);
        EXPECT_GT(glm::distance(PlayerPosition(), saved), 0.1f) << "the player can walk";
    };

    GoBack();  // on a map the back key opens the menu
    for (const char* path : {"SaveLoad", "Command0"}) Choose(path);
    useFirstSlot();
    Choose("Home");
    expectSavedPlace();

    GoBack();
    for (const char* path : {"SaveLoad", "Command1"}) Choose(path);
    useFirstSlot();
    expectSavedPlace();

    GoBack();
    for (const char* path : {"System", "ToTitle"}) Choose(path);
    ChooseText("Yes");
    ASSERT_EQ(Scene(), "Title");
    WaitUntil([&] { return TapAt({0, 0}), Frames(20), Says(Text::BUTTON_LOAD); }, "the title's buttons");
    ChooseText(Row(Text::BUTTON_LOAD).text.en);
    useFirstSlot();
    expectSavedPlace();
}

// This build has no addresses, which a window reports.
TEST_F(MenuTest, ThePublishersPagesLeaveTheSystemPageOpen) {
    Begin(PreparedGame::NewParty);
    OpenMenu();
    Choose("System");
    for (const auto& [button, window] : {std::pair{Text::BUTTON_SUPPORT, "no address"},
                                         {Text::BUTTON_FACEBOOK, "no address"},
                                         {Text::BUTTON_EULA, "accept the terms"}}) {
        ChooseText(Row(button).text.en);
        EXPECT_TRUE(Shows(window));
        GoBack();
        EXPECT_FALSE(Shows(window));
        ASSERT_EQ(Page(), eMenuState::SYSTEM) << "the back key closes only the window";
    }
}

// Any other skill would spend its MP for nothing.
TEST_F(MenuTest, ThePartyCanUseOnlyHealsAndTheRevivalOutsideBattle) {
    Begin(PreparedGame::LateGame);
    std::set<int> usable;
    for (int label = 1; label < SkillLabel::Num; ++label) {
        const auto skill = static_cast<SkillLabel>(label);
        const bool isEnemys = NameOf(skill).find("_ENEMY_") != std::string_view::npos;
        if (!isEnemys && Row(skill).SkillLvMax > 0 && MenuRules::IsUsableHere(skill, MenuRules::Member(2)))
            usable.insert(label);
    }
    EXPECT_EQ(usable, (std::set{3, 12, 51, 81, 82}));
}

}  // namespace
