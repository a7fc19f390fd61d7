#include "player/plans/story.h"

#include <algorithm>

#include "rules/game.h"
#include "rules/m_func.h"
#include "tables/all_rows.h"
#include "town/hub/dungeon_rules.h"

using namespace Rules;

namespace Plans {
namespace {

// The maps of a dungeon differ only in the last two digits of their names.
bool IsInDungeon(SceneFileLabel map, DungeonLabel dungeon) {
    const SceneFileLabel entry = Row(Row(dungeon).MapPointLinkLabel).SceneFileLabel;
    const auto stem = [](SceneFileLabel scene) { return NameOf(scene).substr(0, NameOf(scene).size() - 2); };
    return stem(map) == stem(entry);
}

bool WaitsOnlyForGoods(const db::EventList& event) {
    for (std::size_t i = 0; i < event.FlagLabel.size(); ++i)
        if (event.FlagLabel[i] &&
            !MFunc::IfFlagParam(event.FlagLabel[i], event.ComparisonOperationLabel[i], event.FlagVal[i]))
            return false;
    return true;
}

void AddWant(std::vector<Want>& wants, const Want& want, ComparisonOperationLabel operation) {
    const bool asksForMore =
        MFunc::IfFlagParam(want.count, operation, want.count) && !MFunc::IfFlagParam(0, operation, want.count);
    if (asksForMore && (want.item || want.parts || want.equip)) wants.push_back(want);
}

}  // namespace

DungeonLabel NewestDungeon() { return DungeonRules::OpenDungeons(false).at(0); }

int Chapter() { return DungeonRules::OpenDungeons(false).empty() ? 1 : (NewestDungeon() - 1) / 4 + 1; }

ScpLabel DueScript(const Journal& journal, EventListLabel event) {
    const ScpLabel script = MFunc::CheckEvent(event);
    const auto sought = journal.scriptsSought.find(script);
    return sought != journal.scriptsSought.end() && sought->second >= 2 ? ScpLabel::NONE : script;
}

ScpLabel DueScriptAt(const Journal& journal, const std::string& pointOrObject) {
    const auto due = [&](const auto* row) {
        return MFunc::IfFlagParam(*row) ? DueScript(journal, row->EventListLabel) : ScpLabel::NONE;
    };
    return pointOrObject.starts_with("EVENT_POINT") ? due(Excel::I()->GetDataEventPoint(pointOrObject, true))
                                                    : due(Excel::I()->GetDataEventObject(pointOrObject, true));
}

bool HasErrandIn(const Journal& journal, DungeonLabel dungeon) {
    bool found = std::ranges::any_of(journal.eventPlaces, [&](const auto& place) {
        return place.second == dungeon && DueScriptAt(journal, place.first);
    });
    ForEachLabel<MapPointLinkLabel>([&](MapPointLinkLabel label) {
        const db::MapPointLink& link = Row(label);
        found |= DueScript(journal, link.EventListLabel) && IsInDungeon(link.SceneFileLabel, dungeon);
    });
    return found;
}

DungeonLabel NextDungeon(const Journal& journal) {
    auto open = DungeonRules::OpenDungeons(false);
    std::ranges::reverse(open);
    const auto errand = std::ranges::find_if(open, [&](DungeonLabel each) { return HasErrandIn(journal, each); });
    return errand != open.end() ? *errand : open.back();
}

int MonsterLevel(DungeonLabel dungeon) {
    constexpr int aboveUsual = 2;  // most groups are no stronger than that
    return Row(dungeon).EnemyLv + (Row(dungeon).HardFlag ? 0 : aboveUsual);
}

std::vector<Want> Wants() {
    std::vector<Want> wants;
    ForEachLabel<EventListLabel>([&](EventListLabel label) {
        const db::EventList& row = Row(label);
        if (row.EventType == 0 && WaitsOnlyForGoods(row))
            for (std::size_t i = 0; i < row.FlagVal.size(); ++i)
                AddWant(wants, {row.ItemLabel[i], row.PartsLabel[i], row.EquipLabel[i], row.FlagVal[i]},
                        row.ComparisonOperationLabel[i]);
        if (const eQuestState state = Game().questStateList[label];
            state == eQuestState::GET || state == eQuestState::CLER)
            for (std::size_t i = 0; i < row.EndFlagVal.size(); ++i)
                AddWant(wants, {row.EndItemLabel[i], row.EndPartsLabel[i], row.EndEquipLabel[i], row.EndFlagVal[i]},
                        row.EndComparisonOperationLabel[i]);
    });
    return wants;
}

}  // namespace Plans
