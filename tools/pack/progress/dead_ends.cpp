#include "progress/dead_ends.h"

#include <map>
#include <set>

#include "progress/reach.h"
#include "tables/DungeonLabel.h"
#include "tables/ShopRankLabel.h"

namespace {

// A row whose sheet says "never" has no operation: it is closed on purpose.
template <class Row>
void CheckOpens(Pack& pack, const Reach& reach, const Sheet<Row>& sheet, bool mayStayClosed) {
    sheet.ForEachUsed([&](const Row& row, int label) {
        if (reach.CanOpen(row) || (mayStayClosed && !row.Operation)) return;
        sheet.Fail(pack, label,
                   !row.FlagLabel
                       ? "it never opens: its When must not be \"never\""
                       : fmt::format("it never opens: nothing that can be reached gives {} the value that it waits for",
                                     NameOf(row.FlagLabel)));
    });
}

std::string_view ProblemOf(const Reach& reach, const db::EventList& event, int label) {
    if (!event.SCPFile) return {};
    if (!reach.IsTested(label)) return "no place that can be reached tests this event";
    if (!reach.CanStart(event)) return "it waits for something that never happens";
    return reach.CanComplete(event) ? "" : "it asks for something that cannot be had";
}

// A break in the story closes hundreds of rows behind it. Dungeons and events are in its order, so the first ones show
// where it is.
void ReportBreak(Pack& pack, const Reach& reach, const Tables& tables) {
    pack.Error("scripts", 0, "no script that can be reached leads to the ending. The story stops here:");
    for (int label = 1; label < DungeonLabel::Num; ++label)
        if (const db::Dungeon& dungeon = tables.Dungeon[label]; !dungeon.HardFlag && !reach.CanOpen(dungeon)) {
            tables.Dungeon.Fail(pack, label, "it never opens");
            break;
        }
    for (int label = 1; label < EventListLabel::Num; ++label)
        if (const auto problem = ProblemOf(reach, tables.EventList[label], label); !problem.empty())
            return tables.EventList.Fail(pack, label, problem);
}

void CheckEvents(Pack& pack, const Reach& reach, const Tables& tables) {
    tables.EventList.ForEachUsed([&](const db::EventList& event, int label) {
        if (const auto problem = ProblemOf(reach, event, label); !problem.empty())
            tables.EventList.Fail(pack, label, problem);
    });
    std::map<FlagLabel, std::string_view> notes;
    tables.EventNote.ForEachUsed([&](const db::EventNote& note, int label) {
        if (const auto [other, isNew] = notes.emplace(note.FlagLabel, note.LabelName()); !isNew)
            tables.EventNote.Fail(pack, label,
                                  fmt::format("{} has the same flag: both would show at once", other->second));
        if (!reach.CanHold(note.FlagLabel, ComparisonOperationLabel::COMPL_03, 2))
            tables.EventNote.Fail(pack, label, "nothing that can be reached finishes this note");
    });
}

std::pair<std::string, int> WhereWritten(std::span<const Script> scripts, FlagLabel flag, int value) {
    for (const Script& script : scripts)
        for (const ScriptStep& step : script.steps)
            if (step.writes == NameOf(flag) && step.WrittenNumber() == value) return {script.file, step.line};
    return {"scripts", 0};
}

// The story counts its steps in one flag: an event waits for each value that a script gives it. Those that follow a
// battle do not begin a step.
void CheckSteps(Pack& pack, const Reach& reach, const Tables& tables, std::span<const Script> scripts) {
    constexpr FlagLabel steps = FlagLabel::Flag_002;
    std::set<std::string_view> followUps;
    for (const Script& script : scripts)
        for (const ScriptStep& step : script.steps)
            if (step.Is(eScpFunc::map, "BATTLE")) followUps.insert(step.arguments[1]);
    std::set<int> awaited;
    tables.EventList.ForEachUsed([&](const db::EventList& event, int) {
        for (std::size_t i = 0; i < event.FlagVal.size(); ++i)
            if (event.FlagLabel[i] == steps &&
                event.ComparisonOperationLabel[i] == ComparisonOperationLabel::COMPL_01 &&
                !followUps.contains(event.LabelName()))
                awaited.insert(event.FlagVal[i]);
    });
    const auto given = reach.ValuesOf(steps);
    for (const int step : given)
        if (!awaited.contains(step) && step != given.back()) {  // the last one is the end
            const auto [file, line] = WhereWritten(scripts, steps, step);
            pack.Error(file, line,
                       fmt::format("the story stops at {} = {}: no event waits for that", NameOf(steps), step));
        }
}

template <class Row>
void CheckRecipes(Pack& pack, const Reach& reach, const Sheet<Row>& sheet, ITEM_TYPE recipe) {
    sheet.ForEachUsed([&](const Row& row, int label) {
        if (!row.PartsRecipe[0]) return;
        if (!reach.CanOwn(recipe, label))
            return sheet.Fail(pack, label, "nothing that can be reached teaches its recipe");
        for (const PartsLabel part : row.PartsRecipe)
            if (!reach.CanOwn(ITEM_TYPE::PARTS, part))
                sheet.Fail(pack, label, fmt::format("its recipe needs {}, which cannot be had", NameOf(part)));
    });
}

}  // namespace

void CheckDeadEnds(Pack& pack, const Tables& tables, std::span<const Script> scripts) {
    const Reach reach(tables, scripts);
    if (!reach.CanEnd()) return ReportBreak(pack, reach, tables);
    const auto checkOpens = [&](bool mayStayClosed, const auto&... sheets) {
        (CheckOpens(pack, reach, sheets, mayStayClosed), ...);
    };
    checkOpens(false, tables.Dungeon, tables.Job, tables.God, tables.Town, tables.Arena);
    checkOpens(true, tables.Item, tables.Parts, tables.Rune, tables.Book, tables.Cook, tables.ArenaShop,
               tables.MapPointLink, tables.EventPoint, tables.EventObject, tables.Npc);
    tables.Dungeon.ForEachUsed([&](const db::Dungeon& dungeon, int label) {
        if (!reach.CanHold(dungeon.SkipFlagLabel, dungeon.SkipOperation, dungeon.SkipOperationParam))
            tables.Dungeon.Fail(pack, label, "its search can never be skipped");
    });
    for (int rank = ShopRankLabel::RANK_02; rank < ShopRankLabel::Num; ++rank)
        if (!reach.CanReachRank(rank)) tables.ShopRank.Fail(pack, rank, "no shop can reach this rank");
    CheckEvents(pack, reach, tables);
    CheckSteps(pack, reach, tables, scripts);
    for (const Script& script : scripts)
        if (!reach.IsPlayed(*EnumFromName<ScpLabel>(script.name)))
            pack.Error(script.file, 1, "no event or place that can be reached plays it");
    CheckRecipes(pack, reach, tables.Parts, ITEM_TYPE::RECIPE_PARTS);
    CheckRecipes(pack, reach, tables.Equip, ITEM_TYPE::RECIPE_EQUIP);
}
