#include "progress/dead_ends.h"

#include <filesystem>
#include <gtest/gtest.h>

#include "maps/maps.h"
#include "scripts/scripts.h"
#include "tables/all_labels.h"
#include "tables/checks.h"
#include "tables/columns.h"
#include "tables/tables.h"

namespace {

using Change = void (*)(Tables&);

// What the checks say about the game's own content after a change to its tables. Nothing is baked or written.
std::string ProblemsAfter(Change change) {
    Pack pack("content", std::filesystem::temp_directory_path());
    Tables tables;
    testing::internal::CaptureStderr();
    ReadTables(pack, tables);
    static const MapMarks marks = CompileMaps(pack, tables).marks;
    const std::vector<Script> scripts = CompileScripts(pack, tables, marks);
    change(tables);
    CheckTables(pack, tables);
    CheckReferences(pack, tables);
    CheckDeadEnds(pack, tables, scripts);
    return testing::internal::GetCapturedStderr();
}

TEST(GameContent, IsSoundAndHasNoDeadEnd) {
    EXPECT_EQ(ProblemsAfter([](Tables&) {}), "");
}

TEST(GameContent, IsRefusedWhenOneRowLeadsNowhere) {
    constexpr FlagLabel neverSet = FlagLabel::Flag_300;
    const std::pair<Change, std::string_view> cases[] = {
        {[](Tables& t) { t.Dungeon.Edit(DungeonLabel::DUNGEON_02_MINE_A_H).FlagLabel = neverSet; }, "never opens"},
        {[](Tables& t) { t.Job.Edit(JobLabel::JOB_14_NINJA).FlagLabel = neverSet; }, "never opens"},
        {[](Tables& t) { t.God.Edit(GodLabel::GOD_06_SEA).FlagLabel = neverSet; }, "never opens"},
        {[](Tables& t) { t.ShopRank.Edit(ShopRankLabel::RANK_10).FlagLabel = neverSet; }, "no shop can reach"},
        {[](Tables& t) { t.EventNote.Edit(EventNoteLabel::EVENT_NOTE_001).FlagLabel = neverSet; },
         "finishes this note"},
        {[](Tables& t) { t.EventList.Edit(EventListLabel::EVENT_LIST_040).FlagVal[0] = 400; }, "leads to the ending"},
        {[](Tables& t) { t.EventPoint.Edit(EventPointLabel::EVENT_POINT_012).EventListLabel = EventListLabel::NONE; },
         "no place that can be reached tests this event"},
        {[](Tables& t) {
             t.EventList.Edit(EventListLabel::EVENT_LIST_203).EndEquipLabel[0] = EquipLabel::EQUIP_MONSTER_001;
         },
         "asks for something that cannot be had"},
        {[](Tables& t) { t.EventList.Edit(EventListLabel::EVENT_LIST_050).FlagVal[0] = 49; },
         "the story stops at Flag_002 = 50"},
        {[](Tables& t) {
             t.EventList.Edit(EventListLabel::EVENT_LIST_042).StackIDLabel = EventListLabel::EVENT_LIST_230;
         },
         "EVENT_LIST_042: no place that can be reached tests this event"},
        {[](Tables& t) { t.EventList.Edit(EventListLabel::EVENT_LIST_105).SCPFile = ScpLabel::MainEvent_299; },
         "SCPFile names MainEvent_299, but Scp has no such row"},
        {[](Tables& t) {
             t.ArenaLeague.Edit(ArenaLeagueLabel::ARENALEAGUE_R10_10).Unit = EnemyUnitLabel::ENEMY_UNIT_001;
         },
         "ENEMY_131: no map and no arena has it"},
        {[](Tables& t) {
             t.Enemy.Edit(EnemyLabel::ENEMY_024).Skill = {SkillLabel::SKILL_223_ENEMY_SLAM,
                                                          SkillLabel::SKILL_225_ENEMY_WAIT};
         },
         "no monster ever chooses SKILL_225_ENEMY_WAIT"},
        {[](Tables& t) {
             t.Parts.Edit(PartsLabel::PARTS_040).CraftParts = PartsLabel::PARTS_038;
             t.Enemy.Edit(EnemyLabel::ENEMY_097).DropParts = {};  // the only one that leaves any
         },
         "needs PARTS_040"},
    };
    for (const auto& [change, problem] : cases)
        EXPECT_NE(ProblemsAfter(change).find(problem), std::string::npos) << problem;
}

}  // namespace
