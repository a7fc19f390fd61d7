#include "engine/base/text/json.h"
#include "engine/stage/text/label.h"
#include "menu_test.h"
#include "rules/m_item.h"
#include "saving/m_save_load.h"
#include "tables/SystemStringLabel.h"
#include "tables/all_rows.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

using MenuRules::Member;
using Rules::Row;
using Text = SystemStringLabel;

constexpr SELabel healSound = SELabel::SE_BATTLE_018;
constexpr int fighter = 0, archer = 1, priest = 2, wizard = 3;  // positions in the prepared parties

TEST_F(MenuTest, EveryPageFitsTheScreenInANewAndInALateGame) {
    for (const PreparedGame game : {PreparedGame::NewParty, PreparedGame::LateGame}) {
        Begin(game);
        OpenMenu();
        const std::vector<std::vector<std::string>> walks{{"Formation"},
                                                          {"Quests"},
                                                          {"Items", "Tab1", "Tab2", "Tab3", "Tab4", "Tab5"},
                                                          {"Equipment", "Slots/Slot0"},
                                                          {"Skills", "Command0", "Tab1"},
                                                          {"Skills", "Command1", "Slots/Slot0/Window"},
                                                          {"Card1", "Rename"}};
        for (const auto& walk : walks) {
            for (const std::string& path : walk) {
                SCOPED_TRACE(walk.front() + ": " + path);
                Choose(path);
                ExpectGoodLayout();
            }
            for (int i = 0; i < 4 && Page() != eMenuState::TOP; ++i) GoBack();
            ASSERT_EQ(Page(), eMenuState::TOP);
        }
        GoBack();
    }
}

TEST_F(MenuTest, EveryNameFitsARowOfTheBagAtAReadableSize) {
    Begin(PreparedGame::LateGame);
    OpenMenu();
    Choose("Items");
    Object& place = *Find("Bag/ListRow#0/Name");
    Label& label = *place.GetComponent<Label>();
    label.textSize = 20;
    const auto check = [&](const qLanguageText& name, const char* suffix = "") {
        for (const std::string& text : {name.ja, name.en}) {
            label.SetText(text + suffix);
            EXPECT_LE(label.PreferredHeight(), place.Size().y) << text;
        }
    };
    Rules::ForEachLabel<ItemLabel>([&](auto item) { check(Row(item).ItemName); });
    Rules::ForEachLabel<PartsLabel>([&](auto parts) { check(Row(parts).PartsName); });
    Rules::ForEachLabel<RuneLabel>([&](auto rune) { check(Row(rune).RuneName); });
    Rules::ForEachLabel<EquipLabel>([&](auto piece) { check(Row(piece).EquipName, "+"); });
}

TEST_F(MenuTest, ItemsAreUsedUntilNoneIsLeftOrNeeded) {
    constexpr auto small = ItemLabel::ITEM_HEAL_BOTTLE_S, large = ItemLabel::ITEM_HEAL_BOTTLE_L;
    Begin(PreparedGame::NewParty);
    for (auto& item : Game().itemList) item.have = 0;
    Game().itemList[small].have = 5;
    Game().itemList[large].have = 1;
    OpenMenu();
    Choose("Items");
    Choose("Bag/ListRow#0");
    EXPECT_TRUE(Says(Text::ANNOUNCE_ITEMLIST01)) << "nobody is hurt";

    Saved(0).hpNow = Saved(1).hpNow = 1;
    Choose("Bag/ListRow#0");
    Choose("Targets/Card0");
    EXPECT_TRUE(Says(Text::ANNOUNCE_ITEMLIST07)) << "the cards stay for another use";
    EXPECT_EQ(TextOf("Targets/Row/Count"), "4");
    ExpectGoodLayout();
    GoBack();

    Choose("Bag/ListRow#1");
    Choose("Bag/ListRow#1");
    SoundLog().clear();
    Choose("Targets/Card0");
    EXPECT_GT(Saved(1).hpNow, 1);
    EXPECT_EQ(TimesPlayed(healSound), 1);
    EXPECT_TRUE(Says(Text::ANNOUNCE_ITEMLIST01)) << "the last bottle ends the mode";
    EXPECT_FALSE(Shows(Row(large).ItemName.en));
    EXPECT_EQ(TextOf("UIInfoItem/Name"), Row(small).ItemName.en) << "the selection moves to the new last row";
}

TEST_F(MenuTest, APartLeadsToItsRecipesAndBack) {
    Begin(PreparedGame::LateGame);
    OpenMenu();
    Choose("Items");
    Choose("Tab1");
    ChooseText("Wood");
    EXPECT_TRUE(!Find("Bag/ListRow#0/New") && Find("Bag/ListRow#1/New")) << "not new after a look";
    const std::string material = TextOf("Bag/ListRow#0/Name");
    for (auto& parts : Game().partsList)
        parts.have = std::min(parts.have, Row(parts.label).PartsName.en == material ? 1 : 0);
    Choose("Bag/Recipe");
    EXPECT_TRUE(Shows(material + Row(Text::ANNOUNCE_BLACKSMITH09).text.en));
    EXPECT_FALSE(Says(Text::LIST_EMPTY_MESSAGE));
    ExpectGoodLayout();
    ChooseText("Weapons");
    EXPECT_TRUE(Says(Text::LIST_EMPTY_MESSAGE)) << "the bar now narrows the recipes: a log only makes planks";
    ChooseText("All");
    Choose("Recipes/Filter");
    EXPECT_TRUE(Game().filterEnableMenuItemRecipe);
    EXPECT_TRUE(Says(Text::LIST_EMPTY_MESSAGE));

    GoBack();
    EXPECT_EQ(TextOf("Bag/ListRow#0/Name"), material);
    EXPECT_EQ(TextOf("Bag/UIInfoParts/Name"), material);
    ChooseText("Metal");
    EXPECT_TRUE(Says(Text::LIST_EMPTY_MESSAGE)) << "the bar belongs to the bag again";
}

TEST_F(MenuTest, GearIsPreviewedWornAndTakenOff) {
    constexpr auto greatsword = EquipLabel::EQUIP_TWOSWORD_01, shield = EquipLabel::EQUIP_SHIELD_01;
    Begin(PreparedGame::NewParty);
    MItem::AddItem(ITEM_TYPE::EQUIP, greatsword, 3);
    MItem::AddItem(ITEM_TYPE::EQUIP, shield, 1);
    auto& worn = Saved(fighter).equip;
    worn[1] = {shield};
    const std::string before = Json::Write(Saved(fighter));
    OpenMenu();
    Choose("Equipment");
    Choose("Slots/Slot0");
    EXPECT_EQ(TextOf("MenuEquipRow#0/Spare"), "3");
    EXPECT_TRUE(Shows("+")) << "the difference";
    EXPECT_FALSE(Find("MenuEquipRow#0/New")) << "not new after a look";
    GoBack();
    EXPECT_EQ(Json::Write(Saved(fighter)), before) << "a preview changes nothing";

    Choose("Slots/Slot0");
    Choose("MenuEquipRow#0");
    EXPECT_EQ(TimesPlayed(SELabel::SE_SYSTEM_024), 1);
    EXPECT_FALSE(Shows("+")) << "the preview has ended";
    EXPECT_EQ(worn[0].label, greatsword);
    EXPECT_EQ(worn[1].label, EquipLabel::NONE);
    EXPECT_EQ(TextOf("Slots/Slot1/Name"), Row(greatsword).EquipName.en);
    EXPECT_FALSE(HasButton("Slots/Slot1/Release"));

    ASSERT_TRUE(MSaveLoad::Save(GlobalDefine::SAVE_BATTLE_SLOT, false, 0));
    ASSERT_TRUE(MSaveLoad::Load(GlobalDefine::SAVE_BATTLE_SLOT));
    EXPECT_EQ(MItem::SubEquipHave({greatsword}), 2);

    for (const char* path : {"Slots/Slot1", "Slots/Slot1", "MenuEquipRow#0"}) Choose(path);
    EXPECT_EQ(worn[0].label, EquipLabel::EQUIP_NOWEAPON);
    EXPECT_EQ(worn[1].label, shield);
    EXPECT_FALSE(HasButton("Slots/Slot0/Release"));
    Choose("Slots/Slot1/Release");
    EXPECT_EQ(worn[1].label, EquipLabel::NONE);
    EXPECT_FALSE(Shows(Row(shield).EquipName.en)) << "its slot is shown as empty";
}

TEST_F(MenuTest, PagesOpenedFromTheStatusPageHandTheirMemberBack) {
    Begin(PreparedGame::NewParty);
    OpenMenu();
    for (const char* button : {"Middle/Skills", "Middle/Passive", "Middle/Equipment"}) {
        SCOPED_TRACE(button);
        Choose("Cards/Card3");
        Choose(button);
        EXPECT_EQ(std::ranges::count(ShownTexts(), "Lena"), 2) << "in the bar and on the card";
        ChooseText("Mira");
        GoBack();
        EXPECT_EQ(Page(), eMenuState::STATUS);
        EXPECT_EQ(TextOf("Member/Card/Name"), "Mira");
        EXPECT_TRUE(Shows(Row(Saved(archer).equip[0].label).EquipName.en));
        EXPECT_TRUE(Shows(Row(Saved(archer).god).GodName.en));
        GoBack();
    }
}

TEST_F(MenuTest, AMemberIsRenamedOnlyByConfirming) {
    Begin(PreparedGame::NewParty);
    OpenMenu();
    Choose("Cards/Card4");
    for (const bool confirms : {false, true}) {
        Choose("Rename");
        for (int i = 0; i < 6; ++i) Tap("Row0/L0");
        confirms ? Choose("System5") : Choose("Return");
        EXPECT_EQ(Page(), eMenuState::STATUS);
        EXPECT_EQ(Saved(4).sName, confirms ? "PimAAAA" : "Pim");
    }
    EXPECT_EQ(TextOf("Member/Card/Name"), "PimAAAA");
    Choose("Back");
    EXPECT_EQ(Page(), eMenuState::TOP) << "the header bar is back";
}

TEST_F(MenuTest, ASkillIsUsedUntilTheMpRunOut) {
    constexpr auto healing = SkillLabel::SKILL_051_PRIEST_HEALING;
    Begin(PreparedGame::NewParty);
    Saved(fighter).hpNow = Saved(archer).hpNow = 1;
    Saved(priest).mpNow = 2 * Row(healing).UseMp[0];
    OpenMenu();
    Choose("Cards/Card2");
    Choose("Middle/Skills");
    Choose("Filter");
    ASSERT_EQ(TextOf("ListRow#0/Name"), Row(healing).SkillName.en);
    Choose("Window/ListRow#0/Check");
    EXPECT_FALSE(Saved(priest).aiUseSkill[healing]);
    EXPECT_FALSE(Find("Window/ListRow#0/Check/Tick")->GetComponent<Image>()->IsEnabled()) << "still ticked";

    Choose("Window/ListRow#0");
    Choose("Targets/Card0");
    EXPECT_GT(Saved(fighter).hpNow, 1);
    EXPECT_EQ(TextOf("Targets/Card0/Hp/Now"), std::to_string(Saved(fighter).hpNow));
    EXPECT_TRUE(Says(Text::ANNOUNCE_SKILL03));
    ExpectGoodLayout();
    SoundLog().clear();
    Choose("Targets/Card1");
    EXPECT_EQ(Saved(priest).mpNow, 0);
    EXPECT_EQ(TimesPlayed(healSound), 1);
    EXPECT_EQ(TimesPlayed(SELabel::SE_SYSTEM_003), 1);
    EXPECT_TRUE(Says(Text::ANNOUNCE_SKILL02)) << "back to the list, not to the status page";
    EXPECT_TRUE(Says(Text::LIST_EMPTY_MESSAGE)) << "nothing is affordable now";
    GoBack();
    EXPECT_EQ(Page(), eMenuState::STATUS);
}

TEST_F(MenuTest, ReleasingAMasteryThatCarriesAWeaponAsks) {
    constexpr auto mastery = SkillLabel::SKILL_008_FIGHTER_ONESWORDMASTERY;
    constexpr auto sword = EquipLabel::EQUIP_ONESWORD_01;
    Begin(PreparedGame::NewParty);
    CharacterSaveParam& member = Saved(wizard);
    MCharaParam::AddSkill(Member(wizard), mastery, 1);
    member.passiveSkill = {mastery};
    member.equip[0] = {sword};
    member.lv = 20;
    Saved(fighter).lv = 80;
    OpenMenu();
    for (const char* path : {"Skills", "Command1", "Slots/Slot5/Window"}) Choose(path);
    ChooseText("Lena");
    Choose("Slots/Slot0/Window");
    ASSERT_TRUE(Says(Text::ANNOUNCE_SKILL05)) << "a closed slot hands the selection to the first one";
    Choose("MenuPassiveRow#0");
    EXPECT_FALSE(DialogMessageManager::I()->isActive()) << "the same passive again";

    Choose("Slots/Slot0/Release");
    ChooseText("No");
    EXPECT_EQ(member.passiveSkill[0], mastery);
    EXPECT_EQ(member.equip[0].label, sword);
    Choose("Slots/Slot0/Release");
    ChooseText("Yes");
    EXPECT_EQ(member.passiveSkill[0], SkillLabel::NONE);
    EXPECT_EQ(member.equip[0].label, EquipLabel::EQUIP_NOWEAPON);
}

TEST_F(MenuTest, TheFormationChangesAndTwoMembersSwap) {
    Begin(PreparedGame::NewParty);
    OpenMenu();
    Choose("Formation");
    EXPECT_EQ(TextOf("Grid/Row0"), Row(Text::TEXT_FORMATION_FRONT).text.en);
    Choose("Member0");
    TapAt(CenterOf(*Find("FormationRow#2")));
    EXPECT_EQ(Game().selectFormation, FormationLabel::FORMATION_01) << "not while a member is picked";
    Choose("Member0");
    Choose("FormationRow#2");
    EXPECT_EQ(Game().selectFormation, FormationLabel::FORMATION_03);
    EXPECT_EQ(TextOf("FormationRow#2/InUse"), Row(Text::TEXT_FORMATION_SET).text.en);
    EXPECT_TRUE(Shows(Row(FormationLabel::FORMATION_03).FormationInfo.en));

    const glm::vec2 rest = CenterOf(*Find("Member0"));
    Choose("Member0");
    Tap("Cell8");
    EXPECT_GT(CenterOf(*Find("Member0")).x, rest.x);
    EXPECT_GT(CenterOf(*Find("Member0")).y, rest.y);
    EXPECT_FALSE(Input::Current().IsGateOpen());
    EXPECT_EQ(Saved(0).sName, "Kai");
    Frames(8);
    EXPECT_TRUE(Input::Current().IsGateOpen());
    EXPECT_EQ(CenterOf(*Find("Member0")), rest);
    EXPECT_EQ(TextOf("Member0/Name"), "Pim");
    EXPECT_EQ(Saved(4).sName, "Kai");
}

TEST_F(MenuTest, TheQuestLogCountsAcceptedQuests) {
    Begin(PreparedGame::NewParty);
    OpenMenu();
    for (const int count : {0, 9, 10}) {
        int accepted = 0;
        Rules::ForEachLabel<EventListLabel>([&](EventListLabel label) {
            if (Row(label).EventType >= 1 && ++accepted <= count) Game().questStateList[label] = eQuestState::GET;
        });
        Choose("Quests");
        EXPECT_EQ(TextOf("Quest1"), std::to_string(count));
        EXPECT_EQ(Find("Quest1")->GetComponent<Label>()->color == GlobalDefine::FCOLOR_RED(), count == 10);
        EXPECT_EQ(Says(Text::LIST_EMPTY_MESSAGE), count == 0);
        if (count > 0) {
            Choose("QuestRow#1");
            EXPECT_EQ(TextOf("UIInfoQuest/Name"), TextOf("QuestRow#1/Name"));
        }
        GoBack();
    }
}

}  // namespace
