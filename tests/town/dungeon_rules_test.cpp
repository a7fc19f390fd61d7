#include "town/hub/dungeon_rules.h"

#include "rig/rules_test.h"
#include "rules/m_item.h"
#include "tables/ComparisonOperationLabel.h"

namespace {

class Gate : public RulesTest {
protected:
    static DungeonLabel Dungeon(int no) { return static_cast<DungeonLabel>(no); }
    static PartsLabel Parts(int no) { return static_cast<PartsLabel>(no); }

    Gate() {
        for (int no = 1; no < DungeonLabel::Num; ++no) {
            db::Dungeon& row = Row(Dungeon(no));
            row.HardFlag = no % 2 == 0;
            row.FlagLabel = static_cast<FlagLabel>(no);
            row.Operation = ComparisonOperationLabel::COMPL_01;
            row.OperationParam = 1;
        }
    }

    void AddPoint(int dungeon, bool hardOnly, std::array<PartsLabel, 6> parts) {
        db::PartsPoint& point = Row(static_cast<PartsPointLabel>(++m_Points));
        point.SetMap = Dungeon(dungeon);
        point.HardFlag = hardOnly;
        point.Parts = parts;
        point.Par = {1};
    }

    static std::vector<int> Materials(int dungeon) {
        std::vector<int> labels;
        for (const auto& row : DungeonRules::Materials(Dungeon(dungeon))) labels.push_back(row.parts);
        return labels;
    }

private:
    int m_Points = 0;
};

TEST_F(Gate, ListsTheLatestDungeonFirst) {
    for (const int open : {1, 2, 3, 5}) game.eventFlag[open] = 1;
    EXPECT_EQ(DungeonRules::OpenDungeons(false), (std::vector{Dungeon(5), Dungeon(3), Dungeon(1)}));
    EXPECT_EQ(DungeonRules::OpenDungeons(true), std::vector{Dungeon(2)});
}

TEST_F(Gate, AHardDungeonIncludesItsNormalPoints) {
    for (int no = 1; no <= 5; ++no) Row(Parts(no)).ListID = 10 - no;
    AddPoint(1, false, {Parts(1), Parts(2)});
    AddPoint(1, false, {Parts(1)});
    AddPoint(1, true, {Parts(3)});
    AddPoint(2, false, {Parts(4)});
    AddPoint(3, false, {Parts(5)});
    EXPECT_EQ(Materials(1), (std::vector{2, 1}));
    EXPECT_EQ(Materials(2), (std::vector{4, 3, 2, 1}));
    EXPECT_EQ(Materials(3), std::vector{5}) << "nothing of the hard dungeon before it";
}

TEST_F(Gate, ASearchSkipRollsWithTheBestToolInTheLastMapMode) {
    game.random = RandomTableManager({0});
    for (int point = 0; point < 3; ++point) AddPoint(1, false, {Parts(7)});
    EXPECT_EQ(DungeonRules::RollSearchSkip(Dungeon(1)).at(0).num, 3 * 1 * 4) << "without a tool";

    Row(ItemLabel::TOP_MENU_01_01).ValA = 2;
    Row(ItemLabel::TOP_MENU_01_03).ValA = 4;
    game.itemList[ItemLabel::TOP_MENU_01_01].have = game.itemList[ItemLabel::TOP_MENU_01_03].have = 1;
    const auto finds = DungeonRules::RollSearchSkip(Dungeon(1));
    ASSERT_EQ(finds.size(), 1u);
    EXPECT_EQ(finds[0].parts, Parts(7));
    EXPECT_EQ(finds[0].num, 3 * 4 * 4);
    game.mapMode = MAP_MODE::HARD;
    EXPECT_EQ(DungeonRules::RollSearchSkip(Dungeon(1)).at(0).num, 3 * 4 * 6);
}

TEST_F(Gate, SettingOutHandsTheArrivalToTheMap) {
    constexpr auto link = MapPointLinkLabel::POINT_MINE_A01_01;
    Row(Dungeon(2)).MapPointLinkLabel = link;
    Row(link).SceneFileLabel = SceneFileLabel::MINE_A01;
    game.partsSearchNum.fill(-1);
    const std::array<glm::vec2, 5> facings{{{0, -1}, {0, 1}, {1, 0}, {0, -1}, {-1, 0}}};
    for (int direct = 0; const glm::vec2 facing : facings) {
        Row(link).Direct = direct++;
        EXPECT_EQ(DungeonRules::SetOut(Dungeon(2)), SceneFileLabel::MINE_A01);
        EXPECT_EQ(game.mapStartPointRotation, facing);
    }
    EXPECT_EQ(game.mapMode, MAP_MODE::HARD);
    EXPECT_TRUE(game.dungeonFlag && game.fieldNameView);
    EXPECT_EQ(game.worldMapPosition, link);
    EXPECT_EQ(game.mapStartPoint, link);
    EXPECT_EQ(game.partsSearchNum, decltype(game.partsSearchNum){});

    ExpectError("存在しないマップに飛ぼうとしました");
    EXPECT_EQ(DungeonRules::SetOut(Dungeon(1)), SceneFileLabel::NONE);
}

}  // namespace
