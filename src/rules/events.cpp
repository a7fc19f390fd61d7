#include <optional>

#include "engine/base/at.h"
#include "engine/base/text/log.h"
#include "rules/conditions.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/EventList.h"
#include "tables/Formation.h"

using namespace Rules;

int MFunc::GetFlagParam(FlagLabel label) {
    switch (label) {
        case FlagLabel::NONE:
        case FlagLabel::Num:
            return 0;
        case FlagLabel::ShopRank:
            return static_cast<int>(Game().shopRank);
        case FlagLabel::Flag_MapMode:
            return Game().mapMode == MAP_MODE::HARD ? 1 : 0;
        default:
            return At(Game().eventFlag, label);
    }
}

void MFunc::SetFlagParam(FlagLabel label, int val) {
    if (label == FlagLabel::NONE || label == FlagLabel::Num)
        Log::Error("SetFlagParam None::{} = {}", label == FlagLabel::NONE ? "NONE" : "Num", val);
    else
        At(Game().eventFlag, label) = val;
}

bool MFunc::IfFlagParam(FlagLabel label, ComparisonOperationLabel operation, int value) {
    return Holds(GetFlagParam(label), operation, value);
}

bool MFunc::IfFlagParam(int FlagParam, ComparisonOperationLabel operation, int value) {
    return Holds(FlagParam, operation, value);
}

namespace {

// What a start condition looks at; nothing for an empty one.
std::optional<int> StartValue(const db::EventList& event, std::size_t i) {
    if (event.FlagLabel[i]) return MFunc::GetFlagParam(event.FlagLabel[i]);
    if (event.ItemLabel[i]) return MItem::GetInfo(event.ItemLabel[i]).have;
    if (event.PartsLabel[i]) return MItem::GetInfo(event.PartsLabel[i]).have;
    if (event.EquipLabel[i]) return MItem::GetInfo(event.EquipLabel[i]).have;
    return std::nullopt;
}

bool CanStart(const db::EventList& event) {
    if (!event.EventListLabel) return false;
    std::array<bool, 4> conditions{};
    for (std::size_t i = 0; i < conditions.size(); ++i) {
        const auto value = StartValue(event, i);
        conditions[i] = !value || Holds(*value, event.ComparisonOperationLabel[i], event.FlagVal[i]);
    }
    return Join(conditions, event.LogicalOperation);
}

}  // namespace

bool MFunc::CheckEventOneFlag(EventListLabel label) { return CanStart(Row(label)); }

ScpLabel MFunc::CheckEventOne(EventListLabel label) {
    const auto& event = Row(label);
    return CanStart(event) ? event.SCPFile : ScpLabel::NONE;
}

ScpLabel MFunc::CheckEvent(EventListLabel label) {
    if (label == EventListLabel::NONE) return ScpLabel::NONE;
    if (const auto& event = Row(label); CanStart(event)) return event.SCPFile;
    for (int i = 1; i < EventListLabel::Num; ++i) {
        const auto& other = Row(static_cast<EventListLabel>(i));
        if (other.StackIDLabel == label && CanStart(other)) return other.SCPFile;
    }
    return ScpLabel::NONE;
}

int MFunc::GetFormationMapPos(FormationLabel formation, int party_no) {
    const auto& cells = Row(formation).FormationPos;
    const auto found = std::find(cells.begin(), cells.end(), party_no);
    return found == cells.end() ? -1 : static_cast<int>(found - cells.begin());
}

int MFunc::GetFormationPartyPos(FormationLabel formation, int map_no) {
    return At(Row(formation).FormationPos, map_no);
}
