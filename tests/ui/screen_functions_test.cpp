#include "ui/parts/screen_functions.h"

#include "core/scenes/scene_functions.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "rig/ui_test.h"
#include "rules/m_quest.h"
#include "tables/Equip.h"
#include "tables/EventList.h"
#include "tables/ShopRank.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/ui_func_window.h"
#include "ui/parts/item_names.h"

namespace {

class ScreenFunctionsTest : public UiTest {
protected:
    ScreenFunctionsTest() {
        game.Initialize();
        tables.ShopRankDataObject.ListArray.resize(ShopRankLabel::Num);
        tables.EquipDataObject.ListArray.resize(EquipLabel::Num);
    }
};

TEST_F(ScreenFunctionsTest, TheRankDialogStaysUntilItIsTapped) {
    auto& dialog = MakeScreen<DialogMessageManager>("DialogMessageManager");
    game.shopRank = ShopRankLabel::RANK_10;
    EXPECT_FALSE(dialog.StartRoutine(MFunc::ViewRankDialog()).IsRunning());
    EXPECT_FALSE(dialog.isActive());

    game.shopRank = ShopRankLabel::RANK_01;
    game.rankMony = 999;
    auto& next = tables.ShopRankDataObject.ListArray[ShopRankLabel::RANK_02];
    next.Sales = 1000;
    const auto shown = dialog.StartRoutine(MFunc::ViewRankDialog());
    Frames(5);
    Frames(3, 0.001);   // as the program paces the end of the opening
    Tap(glm::vec2(0));  // the second of a double tap, which comes too early
    Frames(20);
    EXPECT_TRUE(dialog.money1->GetObject().IsActiveInHierarchy());
    EXPECT_FALSE(dialog.money3->GetObject().IsActiveInHierarchy()) << "no offering is asked for";
    EXPECT_TRUE(shown.IsRunning());
    Tap(glm::vec2(0));
    Frames(20);
    EXPECT_FALSE(shown.IsRunning());
    EXPECT_FALSE(dialog.isActive());
}

TEST_F(ScreenFunctionsTest, AQuestThatIsDoneIsAnnounced) {
    InstallUi();
    tables.EventListDataObject.ListArray.resize(EventListLabel::Num);
    tables.EventListDataObject.ListArray[1].EventListLabel = EventListLabel::EVENT_LIST_001;
    game.questStateList[1] = eQuestState::GET;
    MQuest::Quest_CheckEnd();  // without the banner's screen nothing happens
    auto& banner = MakeScreen<UIFrontTopMessageManager>("FrontTopMessage");
    game.questStateList[1] = eQuestState::GET;
    MQuest::Quest_CheckEnd();
    Frames(10);
    const Object* line = banner.GetObject().Find("Clip/Text");
    ASSERT_NE(line, nullptr);
    EXPECT_EQ(line->GetComponent<Label>()->Text(), "TEXT_QUEST_INFO");
}

TEST_F(ScreenFunctionsTest, ANameFollowsTheLanguage) {
    auto& text = canvas.GetObject().AddComponent<Label>();
    auto& icon = world.Create("icon", &canvas.GetObject()).AddComponent<Image>();
    auto& row = tables.EquipDataObject.ListArray[EquipLabel::EQUIP_BOW_01];
    row.EquipName = {"弓", "Bow"};
    row.IconName = "bow";
    MItem::SetName(&text, &icon, EquipLabel::EQUIP_BOW_01, false);
    EXPECT_EQ(text.Text(), "弓+");
    SetCurrentLanguage(Language::EN);
    EXPECT_EQ(text.Text(), "Bow+");
    EXPECT_TRUE(icon.IsEnabled());
    MItem::SetName(&text, &icon, EquipLabel::NONE, Color(), false);
    EXPECT_FALSE(icon.IsEnabled());
    EXPECT_EQ(text.Text(), "[TEXT_HYPHEN5]");
    SetCurrentLanguage(Language::JP);
}

}  // namespace
