#include "progress/dead_ends.h"

#include "progress/reach.h"

namespace {

// A row whose sheet says "never" has no operation: it is closed on purpose.
template <class Row>
void CheckOpens(Pack& pack, const Reach& reach, const Sheet<Row>& sheet, bool mayStayClosed) {
    sheet.ForEachUsed([&](const Row& row, int label) {
        if (reach.CanOpen(row) || (mayStayClosed && !row.Operation)) return;
        sheet.Fail(pack, label,
                   fmt::format("it never opens: nothing that can be reached gives {} the value that it waits for",
                               NameOf(row.FlagLabel)));
    });
}

void CheckEvents(Pack& pack, const Reach& reach, const Tables& tables) {
    tables.EventList.ForEachUsed([&](const db::EventList& event, int label) {
        const auto fail = [&](std::string_view problem) { tables.EventList.Fail(pack, label, problem); };
        if (!event.SCPFile) return;
        if (!reach.IsTested(label))
            fail("no place that can be reached tests this event");
        else if (!reach.CanStart(event))
            fail("it waits for something that never happens");
        else if (!reach.CanComplete(event))
            fail("it asks for something that cannot be had");
    });
    tables.EventNote.ForEachUsed([&](const db::EventNote& note, int label) {
        if (!reach.CanHold(note.FlagLabel, ComparisonOperationLabel::COMPL_03, 2))
            tables.EventNote.Fail(pack, label, "nothing that can be reached finishes this note");
    });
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
    const auto checkOpens = [&](bool mayStayClosed, const auto&... sheets) {
        (CheckOpens(pack, reach, sheets, mayStayClosed), ...);
    };
    checkOpens(false, tables.Dungeon, tables.Job, tables.God, tables.Town, tables.Arena);
    checkOpens(true, tables.Item, tables.Parts, tables.Rune, tables.Book, tables.Cook, tables.ArenaShop,
               tables.MapPointLink, tables.EventPoint, tables.EventObject, tables.Npc);
    for (int rank = ShopRankLabel::RANK_02; rank < ShopRankLabel::Num; ++rank)
        if (!reach.CanReachRank(rank)) tables.ShopRank.Fail(pack, rank, "no shop can reach this rank");
    CheckEvents(pack, reach, tables);
    CheckRecipes(pack, reach, tables.Parts, ITEM_TYPE::RECIPE_PARTS);
    CheckRecipes(pack, reach, tables.Equip, ITEM_TYPE::RECIPE_EQUIP);
    if (!reach.CanEnd()) pack.Error("scripts", 0, "no script that can be reached leads to the ending");
}
