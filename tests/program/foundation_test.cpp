#include "core/audio/sound_manager.h"
#include "core/scenes/mmenu.h"
#include "ports/upward_port.h"
#include "rig/game_test.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "script/language/commands.h"
#include "script/scp_func.h"
#include "tables/BGMLabel.h"
#include "tables/SELabel.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/ui_item_name_set.h"

TEST_F(GameTest, EveryPortIsSetAfterTheStart) {
    Start({});
    EXPECT_EQ(Ports::FindUnset(), std::vector<std::string>());
}

// The compiler groups the lines of a script by what the list of commands says of them.
TEST_F(GameTest, EveryScriptCommandHasAHandlerThatWaitsAsListed) {
    Start({});
    for (const ScpCommand& command : AllScpCommands()) {
        const ScpFunc* family = FindScpFunc(command.family);
        if (!family) continue;
        const ScpHandler* handler = family->FindHandler(command.name);
        ASSERT_NE(handler, nullptr) << NameOf(command.family) << " " << command.name;
        EXPECT_EQ(handler->isDone != nullptr, command.Is(ScpCommand::Waits))
            << NameOf(command.family) << " " << command.name;
    }
}

TEST_F(GameTest, TheMenusMusicEndsInAPlaceWithoutMusic) {
    Begin(PreparedGame::NewParty);
    Open("Town_00");
    SoundManager::I()->StopBGM(0);
    Frames(5);
    for (int visit = 0; visit < 2; ++visit) {
        MMenu::StartMenu(eMenuState::TOP, false, nullptr, nullptr, nullptr);
        Settle();
        EXPECT_EQ(SoundManager::I()->GetPlayBGMID(), BGMLabel::BGM_MENU);
        MMenu::EndMenu();
        Settle();
        EXPECT_EQ(SoundManager::I()->GetPlayBGMID(), 0) << "visit " << visit;
    }
}

TEST_F(GameTest, TheMenuGivesWayToTheMusicThatWasAboutToStart) {
    Begin(PreparedGame::NewParty);
    Open("Town_00");
    SoundManager& sounds = *SoundManager::I();
    const auto visitMenu = [this] {
        MMenu::StartMenu(eMenuState::TOP, false, nullptr, nullptr, nullptr);
        Settle();
        MMenu::EndMenu();
        Settle();
    };
    sounds.StopBGM(0);
    sounds.PlayJingle(SELabel::JIN_007, BGMLabel::BGM_SMITH, 1);
    visitMenu();
    EXPECT_EQ(sounds.GetPlayBGMID(), BGMLabel::BGM_SMITH) << "after a jingle";
    sounds.PlayBGM(BGMLabel::BGM_GUILD, 0.5f);
    visitMenu();
    EXPECT_EQ(sounds.GetPlayBGMID(), BGMLabel::BGM_GUILD) << "during a change of tracks";
}

TEST_F(GameTest, AMaterialKnownOnlyByItsRecipeHidesIconAndCount) {
    Begin(PreparedGame::NewParty);
    const Object& line = *world.Instantiate("ItemNameLine");
    UIItemNameSet set;
    set.typeNameText = FindIn(line, "Category")->GetComponent<Label>();
    set.itemNameText = FindIn(line, "Name")->GetComponent<Label>();
    set.numText = FindIn(line, "Count")->GetComponent<Label>();
    set.iconImage = FindIn(line, "Icon")->GetComponent<Image>();
    set.newIcon = line.Find("New");
    set.maxIcon = line.Find("Full");

    MBook::SetNewRecipe(PartsLabel::PARTS_002);
    set.SetParam(SystemStringLabel::TEXT_JEWEL, PartsLabel::PARTS_002, true, 3, false, false);
    EXPECT_FALSE(set.numText->IsEnabled());
    EXPECT_EQ(set.iconImage->sprite, Game().GetSystemAtlas01(GlobalDefine::QUESTION_ICON));
    MItem::AddItem(ITEM_TYPE::PARTS, PartsLabel::PARTS_002, 1);
    set.SetParam(SystemStringLabel::TEXT_JEWEL, PartsLabel::PARTS_002, true, 3, false, false);
    EXPECT_TRUE(set.numText->IsEnabled());
}
