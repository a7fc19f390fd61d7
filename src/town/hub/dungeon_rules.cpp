#include "town/hub/dungeon_rules.h"

#include <algorithm>
#include <set>

#include "core/common/system_define.h"
#include "engine/base/text/log.h"
#include "rules/game.h"
#include "rules/m_compare.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/Dungeon.h"
#include "tables/EnemyEncount.h"
#include "tables/EnemyPoint.h"
#include "tables/EnemyUnit.h"
#include "tables/MapPointLink.h"
#include "tables/PartsPoint.h"

using namespace Rules;

namespace {

bool DebugOverride(eDebugType type) { return DebugSwitch(type) && SystemDefine::I().GetSystemDefineData("DEBUG_MODE"); }

// Dungeons come in pairs: the normal version has an odd label, the hard one the even label after it.
template <class PointLabel>
void ForEachPointOf(DungeonLabel dungeon, const auto& visit) {
    const bool hard = Row(dungeon).HardFlag;
    ForEachLabel<PointLabel>([&](PointLabel label) {
        const auto& point = Row(label);
        const bool inside = point.SetMap == dungeon || (dungeon % 2 == 0 && point.SetMap == dungeon - 1);
        if (inside && (hard || !point.HardFlag)) visit(label);
    });
}

template <class Label>
std::vector<DungeonDialogInfo> SortedRows(std::set<Label> labels, Comparator<DungeonDialogInfo> order) {
    labels.erase(Label::NONE);
    std::vector<DungeonDialogInfo> rows(labels.begin(), labels.end());
    Sort(rows, order);
    return rows;
}

glm::vec2 FacingOf(int direct) {
    switch (direct) {
        case 1:
            return {0, 1};
        case 2:
            return {1, 0};
        case 4:
            return {-1, 0};
        default:
            return {0, -1};
    }
}

SceneFileLabel MapJump(MapPointLinkLabel link) {
    if (link == MapPointLinkLabel::NONE) {
        Log::Error("存在しないマップに飛ぼうとしました");
        return SceneFileLabel::NONE;
    }
    const db::MapPointLink& entry = Row(link);
    if (entry.SceneFileLabel == SceneFileLabel::NONE) return SceneFileLabel::NONE;
    Game().mapStartPoint = link;
    Game().mapStartPointRotation = FacingOf(entry.Direct);
    Game().partsSearchNum = {};
    Game().fieldNameView = true;
    return entry.SceneFileLabel;
}

}  // namespace

namespace DungeonRules {

bool IsTripUsed() { return Game().dungeonFlag && !DebugOverride(eDebugType::DungeonFlag); }

bool IsOpen(DungeonLabel dungeon) {
    return MFunc::IfFlagParam(Row(dungeon)) || DebugOverride(eDebugType::DungeonMapAll);
}

bool CanSkipSearch(DungeonLabel dungeon) {
    const db::Dungeon& row = Row(dungeon);
    return MFunc::IfFlagParam(row.SkipFlagLabel, row.SkipOperation, row.SkipOperationParam);
}

std::vector<DungeonLabel> OpenDungeons(bool hard) {
    std::vector<DungeonLabel> open;
    ForEachLabel<DungeonLabel>([&](DungeonLabel dungeon) {
        if (Row(dungeon).HardFlag == hard && IsOpen(dungeon)) open.push_back(dungeon);
    });
    std::ranges::reverse(open);
    return open;
}

std::vector<DungeonDialogInfo> Materials(DungeonLabel dungeon) {
    std::set<PartsLabel> found;
    ForEachPointOf<PartsPointLabel>(
        dungeon, [&](PartsPointLabel point) { found.insert(Row(point).Parts.begin(), Row(point).Parts.end()); });
    return SortedRows(std::move(found), MCompare::DungeonParts);
}

std::vector<DungeonDialogInfo> Monsters(DungeonLabel dungeon) {
    std::set<EnemyLabel> found;
    ForEachPointOf<EnemyPointLabel>(dungeon, [&](EnemyPointLabel point) {
        const EnemyEncountLabel encounter = Row(point).Encount;
        if (encounter == EnemyEncountLabel::NONE) return;
        for (const EnemyUnitLabel unit : Row(encounter).Unit)
            if (unit != EnemyUnitLabel::NONE) found.insert(Row(unit).Enemy.begin(), Row(unit).Enemy.end());
    });
    return SortedRows(std::move(found), MCompare::DungeonEnemy);
}

std::vector<DungeonSkipInfo> RollSearchSkip(DungeonLabel dungeon) {
    PerLabel<int, PartsLabel> total{};
    const int rolls = MItem::GetSearchMax();
    ForEachPointOf<PartsPointLabel>(dungeon, [&](PartsPointLabel point) {
        for (int roll = 0; roll < rolls; ++roll) {
            MFunc::GetSearchPointParts(point);
            std::ranges::transform(total, Game().searchPartsList, total.begin(), std::plus());
        }
    });
    std::vector<DungeonSkipInfo> finds;
    ForEachLabel<PartsLabel>([&](PartsLabel parts) {
        if (total[parts] > 0) finds.push_back({parts, total[parts]});
    });
    Sort(finds, MCompare::DungeonSkip);
    return finds;
}

void TakeSearchSkip(const std::vector<DungeonSkipInfo>& finds) {
    for (const DungeonSkipInfo& find : finds) MItem::AddItem(ITEM_TYPE::PARTS, find.parts, find.num);
    MItem::AddItem(ITEM_TYPE::ITEM, ItemLabel::ITEM_SKIP_CARD, -1);
}

SceneFileLabel SetOut(DungeonLabel dungeon) {
    const db::Dungeon& row = Row(dungeon);
    Game().mapMode = row.HardFlag ? MAP_MODE::HARD : MAP_MODE::NORMAL;
    Game().dungeonFlag = true;
    Game().dungeonLabel = dungeon;
    Game().worldMapPosition = row.MapPointLinkLabel;
    return MapJump(row.MapPointLinkLabel);
}

}  // namespace DungeonRules
