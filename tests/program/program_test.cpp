#include "core/platform/app_folders.h"
#include "engine/base/storage/whole_file.h"
#include "program/start_game.h"
#include "rig/game_test.h"
#include "rig/make_package.h"
#include "saving/m_save_load.h"

TEST_F(GameTest, TheTitleOffersANewGameAndNoSavedOne) {
    Start({});
    ExpectGoodLayout();
    TapAt({0, 0});
    Tap("Continue");
    Settle();
    EXPECT_EQ(Scene(), "Title");
    TapText("New Game");
    WaitFor("MessageWindowManager");
}

TEST_F(GameTest, ADamagedFirstLayoutIsReported) {
    AppFolders::I().builtIn = std::filesystem::temp_directory_path();
    std::string package = MakePackage("start", {{"start.xml", "<templates/>"}});
    package[package.find("start.xml") + 10] ^= 1;
    WriteFile(AppFolders::I().builtIn / "start", package);
    AllowErrors("start.xml in package start is damaged");
    EXPECT_NE(StartGame(world), "") << "an empty window";
}

TEST_F(GameTest, ALateGameSurvivesSavingAndLoading) {
    Begin(PreparedGame::LateGame);
    const std::size_t stacks = Game().equipList.size();
    EXPECT_GT(stacks, 300u);
    ASSERT_TRUE(MSaveLoad::Save(GlobalDefine::SAVE_BATTLE_SLOT, false, 0));
    Begin(PreparedGame::NewParty);
    ASSERT_TRUE(MSaveLoad::Load(GlobalDefine::SAVE_BATTLE_SLOT));
    EXPECT_EQ(Game().equipList.size(), stacks);
    EXPECT_EQ(Game().playerInfo[0].saveParam.lv, 99);
}
