#include "core/platform/device.h"
#include "debug/rules/party.h"
#include "debug_test.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/all_rows.h"

using enum eDebugType;

namespace {

int Max(const CharacterInfo& member, CharaParamType type) { return MCharaParam::GetParam(member, type); }

TEST_F(DebugTest, ValueRowsStepWithinTheirLimits) {
    struct Case {
        eDebugType row;
        std::vector<const char*> buttons;
        std::string shown;
    };
    const db::ShopRank& second = Rules::Row(ShopRankLabel::RANK_02);
    for (const Case& c : std::vector<Case>{
             {TimeScael, {"1.0", "-0.2", "-0.2", "-0.2", "-0.2", "-0.2"}, "0.1"},
             {TimeScael, {"10.0", "+0.2"}, "10.0"},
             {Fps, {"10", "-5"}, "10"},
             {Fps, {"60", "+5"}, "65"},
             {Mony, {"MAX", "+100", "-100"}, "99999899"},
             {Mony, {"0", "-100"}, "0"},
             {Jewel, {"0", "+10", "+10", "-10"}, "10"},
             {Jewel, {"MAX"}, "99999"},
             {Jewel, {"0", "-10"}, "0"},
             {Arena, {"MAX", "-10"}, "999989"},
             {ArenaNum, {"MAX", "+1"}, "5"},
             {Rank, {"1", "-1"}, "1"},
             {BarPrice, {"MAX", "+1000"}, std::to_string(second.Sales)},
             {HappyPoint, {"MAX"}, std::to_string(second.HappyPoint)},
             {KokoPoint, {"MAX", "+1"}, std::to_string(second.ServicesPoint + 1)},
             {KokoPoint, {"0", "-1"}, "-1"},
             {Rank, {"10", "+1"}, "10"},
             {BarPrice, {"MAX"}, "9999999"},
             {HappyPoint, {"MAX", "+100"}, "0"},
         }) {
        for (const char* button : c.buttons) Press(c.row, button);
        EXPECT_EQ(ValueOf(TopRow(c.row)), c.shown) << TopRow(c.row).name << " after " << c.buttons.back();
    }
    EXPECT_EQ(Game().trophyParam[TrophyTableLabel::TROPHY_TABLE_M7SHOP_01], 10);
}

TEST_F(DebugTest, TheFrameRateDecidesTheVerticalSync) {
    EXPECT_EQ(ValueOf(TopRow(Fps)), "30") << "a new game keeps the default";
    for (const auto& [button, count] : {std::pair{"-5", 0}, {"+5", 2}, {"60", 1}, {"10", 0}}) {
        Press(Fps, button);
        EXPECT_EQ(TopRow(Fps).name, fmt::format("FPS操作(vc:{})", count)) << button;
    }
}

TEST_F(DebugTest, EachSwitchRowWritesTheEntryOfItsOwnNumber) {
    const auto rows = DebugRows::Top([](DebugState) {});
    ASSERT_EQ(std::ssize(rows), static_cast<int>(DebugMenuMax));
    for (int no = static_cast<int>(EncountSkip); no <= static_cast<int>(GodOpen); ++no) {
        auto expected = Game().debugFlag;
        expected[no] = 1;
        Press(rows[no], "ON");
        EXPECT_EQ(Game().debugFlag, expected) << no;
    }
}

TEST_F(DebugTest, FlagsAreCutIntoTabsAndHaveNoLimits) {
    EXPECT_EQ(DebugRows::Flags(0).size(), 200u);
    EXPECT_EQ(DebugRows::Flags(3).back().name, "Flag_CharaLv");
    EXPECT_TRUE(DebugRows::Flags(4).empty());
    const DebugRow row = DebugRows::Flags(1).front();
    Press(row, "0");
    Press(row, "-1");
    EXPECT_EQ(Game().eventFlag[static_cast<FlagLabel>(201)], -1);
}

TEST_F(DebugTest, ItemRowsAddAndTakeUpToNinetyNine) {
    using enum DebugRows::eTabType;
    struct Case {
        DebugRows::eTabType tab;
        int owned;
        const char *button, *shown;
    };
    for (const Case& c : {Case{ITEM, 5, "0", "0"}, Case{ITEM, 50, "99", "99"}, Case{NOTEQUIP, 100, "0", "1"},
                          Case{ARMOR, 0, "+1", "1"}, Case{RUNE, 0, "-1", "0"}}) {
        const DebugRow row = DebugRows::Items(c.tab).front();
        Press(row, "0");
        for (int i = 0; i < c.owned; ++i) Press(row, "+1");
        ASSERT_EQ(ValueOf(row), std::to_string(c.owned));
        Press(row, c.button);
        EXPECT_EQ(ValueOf(row), c.shown) << row.name;
    }
}

TEST_F(DebugTest, ALowerLevelEmptiesPassiveSlotsBeforeItCutsThePoints) {
    constexpr SkillLabel moreMp = SkillLabel::SKILL_090_SAGE_BACKSMPUP, other = SkillLabel::SKILL_109_TAMER_ENEMYINFO;
    CharacterInfo& member = Game().playerInfo[3];
    auto& param = member.saveParam;
    Game().playerInfo[0].saveParam.lv = 28;
    param.lv = 35;
    param.exp = 7;
    MCharaParam::AddSkill(member, moreMp, 1);
    param.passiveSkill[2] = other;
    const int plainMp = Max(member, CharaParamType::MpMax);
    param.passiveSkill[3] = moreMp;
    MCharaParam::FillPoints(member);
    ASSERT_GT(param.mpNow, plainMp);

    DebugParty::ChangeLevel(member, -10);
    EXPECT_EQ(param.lv, 25);
    EXPECT_EQ(param.exp, 7);
    EXPECT_EQ(param.passiveSkill[2], other);
    EXPECT_EQ(param.passiveSkill[3], SkillLabel::NONE);
    EXPECT_EQ(param.mpNow, Max(member, CharaParamType::MpMax));
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::Flag_CharaLv), 28);

    const int hp = param.hpNow;
    DebugParty::ChangeLevel(member, 100);
    EXPECT_EQ(param.lv, 99);
    EXPECT_EQ(param.hpNow, hp);
    DebugParty::ChangeLevel(member, -100);
    EXPECT_EQ(param.lv, 1);
}

TEST_F(DebugTest, TheActionsGiveEverythingOnce) {
    for (const auto row : {AllLvMax, AllItemGet, AllEquipGet, AllFoodGet, AllRecipeGet, AllRuneGet, AllRuneGet})
        Press(row);
    const CharacterInfo& member = Game().playerInfo[4];
    EXPECT_EQ(member.saveParam.lv, 99);
    EXPECT_EQ(member.saveParam.hpNow, Max(member, CharaParamType::HpMax));
    EXPECT_EQ(MItem::GetInfo(ItemLabel::ITEM_ANTIDOTE).have, 1);
    EXPECT_EQ(MItem::GetInfo(static_cast<PartsLabel>(200)).have, 1);
    EXPECT_EQ(MItem::GetInfo(EquipLabel::EQUIP_KATANA_13).have, 1);
    EXPECT_EQ(MItem::GetInfo(RuneLabel::ENCHANT_HP_UP_001).have, 2);
    EXPECT_NE(MBook::GetRecipe(static_cast<PartsLabel>(200)), 0);
}

}  // namespace
