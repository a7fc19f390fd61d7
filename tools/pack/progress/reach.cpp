#include "progress/reach.h"

#include <algorithm>

#include "engine/base/text/text_values.h"
#include "rules/conditions.h"
#include "rules/item_kinds.h"
#include "tables/EnemyEncountLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/ScpLabel.h"
#include "tables/ShopRankLabel.h"
#include "tables/TownLabel.h"

using enum ITEM_TYPE;

namespace {

template <class Label>
Label LabelOf(const std::string& name) {
    return EnumFromName<Label>(name).value_or(Label::NONE);
}

// Whether some number from 0 up satisfies the condition.
bool SomeCountHolds(ComparisonOperationLabel operation, int value) {
    return std::ranges::any_of(std::array{0, value, value + 1},
                               [&](int count) { return count >= 0 && Rules::Holds(count, operation, value); });
}

}  // namespace

Reach::Reach(const Tables& tables, std::span<const Script> scripts) : m_Tables(tables) {
    for (const Script& script : scripts) m_Scripts[script.name] = &script;
    m_Counters = {FlagLabel::DayCount, FlagLabel::Flag_CharaLv, FlagLabel::Flag_MapMode};
    m_FlagValues.emplace(FlagLabel::ShopRank, ShopRankLabel::RANK_01);
    Play(ScpLabel::MainEvent_001);
    // What that has changed never has its first value again.
    for (const db::Flag& flag : tables.Flag.rows)
        if (!CanHold(flag.FlagLabel, ComparisonOperationLabel::COMPL_03, 0))
            m_FlagValues.emplace(flag.FlagLabel, flag.Val);
    tables.Job.ForEachUsed([&](const db::Job& job, int) {
        if (!CanOpen(job)) return;
        for (const EquipLabel piece : {job.EquipRight, job.EquipLeft, job.EquipHead, job.EquipBody, job.EquipFoot})
            Gain(EQUIP, piece);
    });
    while (std::exchange(m_HasGrown, false)) {
        PlayEvents();
        Explore();
        Shop();
        Craft();
    }
}

bool Reach::CanHold(FlagLabel flag, ComparisonOperationLabel operation, int value) const {
    if (m_Counters.contains(flag) && SomeCountHolds(operation, value)) return true;
    return std::ranges::any_of(ValuesOf(flag), [&](int known) { return Rules::Holds(known, operation, value); });
}

bool Reach::CanCount(ITEM_TYPE type, int label, ComparisonOperationLabel operation, int value) const {
    return CanOwn(type, label) ? SomeCountHolds(operation, value) : Rules::Holds(0, operation, value);
}

bool Reach::CanOwnAll(const auto& parts) const {
    return std::ranges::all_of(parts, [&](PartsLabel part) { return CanOwn(PARTS, part); });
}

bool Reach::CanStart(const db::EventList& event) const {
    // Several conditions on one flag must hold for one of its values.
    return CanStart(event, FlagLabel::NONE, 0) && std::ranges::all_of(event.FlagLabel, [&](FlagLabel flag) {
               if (std::ranges::count(event.FlagLabel, flag) < 2 || !flag || m_Counters.contains(flag)) return true;
               return std::ranges::any_of(ValuesOf(flag), [&](int known) { return CanStart(event, flag, known); });
           });
}

bool Reach::CanStart(const db::EventList& event, FlagLabel known, int knownValue) const {
    std::array<bool, 4> conditions{};
    for (std::size_t i = 0; i < conditions.size(); ++i) {
        const auto operation = event.ComparisonOperationLabel[i];
        const int value = event.FlagVal[i];
        const FlagLabel flag = event.FlagLabel[i];
        conditions[i] = flag && flag == known ? Rules::Holds(knownValue, operation, value)
                        : flag                ? CanHold(flag, operation, value)
                        : event.ItemLabel[i]  ? CanCount(ITEM, event.ItemLabel[i], operation, value)
                        : event.PartsLabel[i] ? CanCount(PARTS, event.PartsLabel[i], operation, value)
                        : event.EquipLabel[i] ? CanCount(EQUIP, event.EquipLabel[i], operation, value)
                                              : true;
    }
    return Rules::Join(conditions, event.LogicalOperation);
}

bool Reach::CanComplete(const db::EventList& quest) const {
    for (std::size_t i = 0; i < quest.EndFlagVal.size(); ++i) {
        const FlagLabel flag = quest.EndFlagLabel[i];
        if (flag && !CanHold(flag, quest.EndComparisonOperationLabel[i], quest.EndFlagVal[i])) return false;
        if (quest.EndEnemyLabel[i] && !m_Defeated.contains(quest.EndEnemyLabel[i])) return false;
        if (!CanOwn(ITEM, quest.EndItemLabel[i]) || !CanOwn(PARTS, quest.EndPartsLabel[i]) ||
            !CanOwn(EQUIP, quest.EndEquipLabel[i]))
            return false;
    }
    return true;
}

// Owning a piece or a material teaches its recipe.
void Reach::Gain(ITEM_TYPE type, int label) {
    if (label == 0) return;
    Add(m_Things, {type, label});
    if (type == EQUIP || type == PARTS) Add(m_Things, {type == EQUIP ? RECIPE_EQUIP : RECIPE_PARTS, label});
}

// The guild offers quests. Whatever tests another event looks for its alternatives too, but not for theirs.
bool Reach::IsTested(int event) const {
    const db::EventList& row = m_Tables.EventList[event];
    return row.EventType > 0 || m_Tested.contains(event) || (row.StackIDLabel && m_Tested.contains(row.StackIDLabel));
}

void Reach::PlayEvents() {
    const auto testWhereOpen = [&](const auto& row, int) {
        if (row.EventListLabel && CanOpen(row)) Add(m_Tested, row.EventListLabel);
    };
    m_Tables.EventPoint.ForEachUsed(testWhereOpen);
    m_Tables.EventObject.ForEachUsed(testWhereOpen);
    m_Tables.Town.ForEachUsed([&](const db::Town& town, int label) {
        if (!CanOpen(town)) return;
        std::ranges::for_each(town.SCPFile, [&](ScpLabel script) { Play(script); });
        // The square and the houses test one event each on arrival, in their order.
        if (label <= TownLabel::TOWN_06) Add(m_Tested, EventListLabel::EVENT_SYSTEM_01 + label - TownLabel::TOWN_00);
    });
    m_Tables.EventList.ForEachUsed([&](const db::EventList& event, int label) {
        if (!IsTested(label) || !CanStart(event) || !CanComplete(event)) return;
        Play(event.SCPFile);
        Gain(ITEM, event.RewardItem);
        Gain(PARTS, event.RewardParts);
    });
}

void Reach::Play(ScpLabel label) {
    const auto script = m_Scripts.find(NameOf(label));
    if (script == m_Scripts.end() || m_Played.contains(label)) return;
    Add(m_Played, label);
    for (const ScriptStep& step : script->second->steps) Play(step);
}

void Reach::Play(const ScriptStep& step) {
    const auto& arguments = step.arguments;
    if (!step.writes.empty()) {
        const FlagLabel flag = LabelOf<FlagLabel>(step.writes);
        if (const auto value = step.WrittenNumber())
            Add(m_FlagValues, {flag, *value});
        else
            Add(m_Counters, flag);
    } else if (step.Is(eScpFunc::itm, "ADD")) {
        if (arguments[0] == "ITEM") Gain(ITEM, LabelOf<ItemLabel>(arguments[1]));
        if (arguments[0] == "EQUIP") Gain(EQUIP, LabelOf<EquipLabel>(arguments[1]));
        if (arguments[0] == "PARTS") Gain(PARTS, LabelOf<PartsLabel>(arguments[1]));
        if (arguments[0] == "EQUIP_RECIPE") Gain(RECIPE_EQUIP, LabelOf<EquipLabel>(arguments[1]));
        if (arguments[0] == "PARTS_RECIPE") Gain(RECIPE_PARTS, LabelOf<PartsLabel>(arguments[1]));
    } else if (step.Is(eScpFunc::map, "BATTLE")) {
        Defeat(LabelOf<EnemyEncountLabel>(arguments[0]));
        Add(m_Tested, LabelOf<EventListLabel>(arguments[1]));
    } else if (step.Is(eScpFunc::scp, "ENDING")) {
        m_CanEnd = true;
    }
}

void Reach::Explore() {
    const auto arrive = [&](MapPointLinkLabel point) {
        const db::MapPointLink& link = m_Tables.MapPointLink[point];
        Add(m_Scenes, link.SceneFileLabel);
        if (link.EventListLabel) Add(m_Tested, link.EventListLabel);
    };
    m_Tables.Dungeon.ForEachUsed([&](const db::Dungeon& dungeon, int) {
        if (CanOpen(dungeon)) arrive(dungeon.MapPointLinkLabel);
    });
    m_Tables.MapPointLink.ForEachUsed([&](const db::MapPointLink& link, int) {
        if (m_Scenes.contains(link.SceneFileLabel) && CanOpen(link)) arrive(link.ToMapPointLinkLabel);
    });

    // A dungeon's hard way is the row after its normal one.
    const auto isOpen = [&](const auto& point) {
        const int dungeon = point.SetMap + (point.HardFlag && !m_Tables.Dungeon[point.SetMap].HardFlag);
        return CanOpen(m_Tables.Dungeon[dungeon]);
    };
    m_Tables.EnemyPoint.ForEachUsed([&](const db::EnemyPoint& point, int) {
        if (isOpen(point)) Defeat(point.Encount);
    });
    m_Tables.PartsPoint.ForEachUsed([&](const db::PartsPoint& point, int) {
        for (std::size_t i = 0; isOpen(point) && i < point.Parts.size(); ++i)
            if (point.Par[i] > 0) Gain(PARTS, point.Parts[i]);
    });
    m_Tables.Treasure.ForEachUsed([&](const db::Treasure& chest, int) {
        // TREASURE_MINE_A01_02 is on the map MINE_A01.
        const std::string& name = chest.TreasureLabel_string;
        const auto begin = name.find('_') + 1;
        if (!m_Scenes.contains(LabelOf<SceneFileLabel>(name.substr(begin, name.rfind('_') - begin)))) return;
        Gain(ITEM, chest.TreasureItem);
        Gain(PARTS, chest.TreasureParts);
    });
    m_Tables.ArenaLeague.ForEachUsed([&](const db::ArenaLeague& league, int) {
        if (CanOpen(m_Tables.Arena[league.ArenaLabel])) Defeat(league.Unit);
    });
}

void Reach::Defeat(EnemyEncountLabel encounter) {
    for (const EnemyUnitLabel unit : m_Tables.EnemyEncount[encounter].Unit) Defeat(unit);
}

void Reach::Defeat(EnemyUnitLabel unit) {
    for (const EnemyLabel label : m_Tables.EnemyUnit[unit].Enemy) {
        const db::Enemy& enemy = m_Tables.Enemy[label];
        Add(m_Defeated, label);
        for (std::size_t i = 0; i < enemy.DropPar.size(); ++i) {
            if (enemy.DropPar[i] == 0) continue;
            Gain(PARTS, enemy.DropParts[i]);
            Gain(ITEM, enemy.DropItem[i]);
            Gain(EQUIP, enemy.DropEquip[i]);
        }
        if (enemy.StealDifficulty == 0) continue;
        Gain(PARTS, enemy.StealParts);
        Gain(ITEM, enemy.StealItem);
        Gain(EQUIP, enemy.StealEquip);
    }
}

void Reach::Shop() {
    m_Tables.Item.ForEachUsed([&](const db::Item& item, int label) {
        if (item.BuyPrice > 0 && CanOpen(item)) Gain(ITEM, label);
    });
    m_Tables.Parts.ForEachUsed([&](const db::Parts& part, int label) {
        if (part.BuyPrice > 0 && CanOpen(part)) Gain(PARTS, label);
    });
    m_Tables.Book.ForEachUsed([&](const db::Book& book, int) {
        if (book.Price == 0 || !CanOpen(book)) return;
        for (const EquipLabel piece : book.Equip) Gain(RECIPE_EQUIP, piece);
        for (const PartsLabel part : book.Parts) Gain(RECIPE_PARTS, part);
        if (book.EventListLabel) Add(m_Tested, book.EventListLabel);
    });
    m_Tables.ArenaShop.ForEachUsed([&](const db::ArenaShop& offer, int) {
        if (!CanOpen(offer)) return;
        if (offer.EnumType == Rules::itemOffer) Gain(ITEM, offer.ExchangeID);
        if (offer.EnumType == Rules::partsOffer) Gain(PARTS, offer.ExchangeID);
    });
    // A rank's row holds the conditions for reaching it.
    m_Tables.ShopRank.ForEachUsed([&](const db::ShopRank& rank, int label) {
        const bool canServe = CanHold(FlagLabel::OfferingPoint, ComparisonOperationLabel::COMPL_03, rank.ServicesPoint);
        const bool salesCount = CanHold(FlagLabel::Flag_013, ComparisonOperationLabel::COMPL_02, 0);
        if (CanReachRank(label - 1) && salesCount && canServe && CanOpen(rank))
            Add(m_FlagValues, {FlagLabel::ShopRank, label});
    });
}

void Reach::Craft() {
    m_Tables.Parts.ForEachUsed([&](const db::Parts& part, int label) {
        if (part.CraftParts && CanOwn(RECIPE_PARTS, label) && CanOwnAll(part.PartsRecipe)) Gain(PARTS, part.CraftParts);
    });
    m_Tables.Equip.ForEachUsed([&](const db::Equip& piece, int label) {
        if (piece.PartsRecipe[0] && CanOwn(RECIPE_EQUIP, label) && CanOwnAll(piece.PartsRecipe)) Gain(EQUIP, label);
        if (!CanOwn(EQUIP, label)) return;
        for (const EquipLabel next : piece.UpgradeEquip) Gain(RECIPE_EQUIP, next);
    });
}
