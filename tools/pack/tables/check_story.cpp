#include <algorithm>
#include <map>
#include <numeric>

#include "scripts/messages.h"
#include "tables/all_labels.h"
#include "tables/checks.h"
#include "tables/world.h"

namespace {

bool IsAlwaysTrue(const db::EventList& event) {
    for (std::size_t i = 0; i < event.FlagVal.size(); ++i)
        if (event.FlagLabel[i] != 0 || event.ItemLabel[i] != 0 || event.PartsLabel[i] != 0 || event.EquipLabel[i] != 0)
            return false;
    return true;
}

// Alternatives are looked at only when the event's own conditions fail.
void CheckAlternatives(Pack& pack, Tables& tables) {
    tables.EventList.ForEachUsed([&](const db::EventList& event, int label) {
        const auto base = event.StackIDLabel;
        if (base != EventListLabel::NONE && IsAlwaysTrue(tables.EventList[base]))
            tables.EventList.Fail(
                pack, label,
                fmt::format("{} is always true and hides it: give that one a condition, \"never\" will do",
                            tables.EventList[base].EventListLabel_string));
    });
}

// The guild shows and pays them.
void CheckRewards(Pack& pack, Tables& tables, const db::EventList& quest, int label) {
    const auto fail = [&](std::string_view problem) { tables.EventList.Fail(pack, label, problem); };
    if ((quest.RewardItem != 0) != (quest.RewardItemNum > 0) ||
        (quest.RewardParts != 0) != (quest.RewardMaterialNum > 0) ||
        (quest.RewardRune != 0) != (quest.RewardRuneNum > 0))
        fail("a reward and its number do not go together");
    if (quest.EventType == 0 && (quest.RewardMoney > 0 || quest.RewardItem || quest.RewardParts || quest.RewardRune))
        fail("only quests pay what the row says: let the script give it");
}

// More than that nobody can carry, and no more kills are counted.
void CheckGoal(Pack& pack, Tables& tables, const db::EventList& quest, int label) {
    constexpr int most = 99;
    for (std::size_t i = 0; i < quest.EndFlagVal.size(); ++i) {
        const bool counts =
            quest.EndItemLabel[i] || quest.EndPartsLabel[i] || quest.EndEquipLabel[i] || quest.EndEnemyLabel[i];
        const int value = quest.EndFlagVal[i];
        if (counts &&
            (quest.EndComparisonOperationLabel[i] != ComparisonOperationLabel::COMPL_03 || value < 1 || value > most))
            tables.EventList.Fail(pack, label, fmt::format("it must ask for \">= 1\" to \">= {}\"", most));
    }
}

void CheckQuest(Pack& pack, Tables& tables, const db::EventList& quest, int label) {
    CheckRewards(pack, tables, quest, label);
    CheckGoal(pack, tables, quest, label);
    if (quest.EventType == 0) return;
    if (quest.SCPFile == ScpLabel::NONE) tables.EventList.Fail(pack, label, "only its script can accept a quest");
    const int rewards =
        (quest.RewardMoney > 0) + (quest.RewardItem != 0) + (quest.RewardParts != 0) + (quest.RewardRune != 0);
    if (rewards == 0) tables.EventList.Fail(pack, label, "it pays nothing");
    if (rewards > 2) tables.EventList.Fail(pack, label, "there is room for two rewards");
    if (quest.EndComparisonOperationLabel[0] == ComparisonOperationLabel::NONE)
        tables.EventList.Fail(pack, label, "it asks for nothing");
}

// Scripts look for a line in all five tables and take the first.
void CheckMessages(Pack& pack, Tables& tables) {
    constexpr std::size_t textColumn = 2;
    std::map<std::string_view, std::string_view> seen;
    for (AnySheet* sheet : {static_cast<AnySheet*>(&tables.Message1), static_cast<AnySheet*>(&tables.Message2),
                            static_cast<AnySheet*>(&tables.Message3), static_cast<AnySheet*>(&tables.Message4),
                            static_cast<AnySheet*>(&tables.Message5)})
        for (int label = 1; label < sheet->Count(); ++label) {
            const auto [place, isNew] = seen.emplace(sheet->Cell(label, 1).As<std::string>(), sheet->name);
            if (!isNew) sheet->Fail(pack, label, fmt::format("{} has that line too", place->second));
            const auto& text = sheet->Cell(label, textColumn).As<qLanguageText>();
            for (const std::string& each : {text.ja, text.en})
                if (const auto mark = FindUnknownMark(each); !mark.empty())
                    sheet->Fail(pack, label, fmt::format("no name belongs to the mark in \"{}\"", mark));
        }
}

void CheckDungeon(Pack& pack, Tables& tables, const db::Dungeon& dungeon, int label) {
    if (dungeon.HardFlag != (label % 2 == 0))
        tables.Dungeon.Fail(pack, label, "normal and hard ways take turns, the normal one first");
    const db::MapPointLink& entry = tables.MapPointLink[dungeon.MapPointLinkLabel];
    if (entry.SceneFileLabel < SceneFileLabel::GRASSLAND_A01)
        return tables.Dungeon.Fail(pack, label, "its entry leads to no map");
    if (DungeonOf(PlaceOf(tables.SceneFile[entry.SceneFileLabel].LabelName())) != label - dungeon.HardFlag ||
        entry.ToMapPointLinkLabel != MapPointLinkLabel::TOWN_TOP)
        tables.Dungeon.Fail(pack, label, "its entry is not the first point of its own first map");
}

void CheckPlaces(Pack& pack, Tables& tables) {
    tables.MapPointLink.ForEachUsed([&](const db::MapPointLink& link, int label) {
        if (link.ToMapPointLinkLabel == label) tables.MapPointLink.Fail(pack, label, "it leads to itself");
    });
    tables.EnemyPoint.ForEachUsed([&](const db::EnemyPoint& point, int label) {
        if (point.HomingMax <= point.HomingStart)
            tables.EnemyPoint.Fail(pack, label, "HomingMax must be above HomingStart");
    });
    tables.PartsPoint.ForEachUsed([&](const db::PartsPoint& point, int label) {
        for (std::size_t i = 0; i < point.Par.size(); ++i)
            if (point.Par[i] > 0 && point.Parts[i] == PartsLabel::NONE)
                return tables.PartsPoint.Fail(pack, label, "a weight without a part");
        if (std::accumulate(point.Par.begin(), point.Par.end(), 0) == 0)
            tables.PartsPoint.Fail(pack, label, "nothing to find");
    });
}

}  // namespace

void CheckStory(Pack& pack, Tables& tables) {
    CheckAlternatives(pack, tables);
    CheckMessages(pack, tables);
    tables.EventList.ForEachUsed([&](const db::EventList& row, int label) { CheckQuest(pack, tables, row, label); });
    tables.Dungeon.ForEachUsed([&](const db::Dungeon& row, int label) { CheckDungeon(pack, tables, row, label); });
    CheckPlaces(pack, tables);
    if (tables.Town.IsUsed(TownLabel::TOWN_02) && tables.Town[TownLabel::TOWN_02].SCPFile.size() < 3)
        tables.Town.Fail(pack, TownLabel::TOWN_02, "the smithy has three scripts: its top, the shelves, the opening");
}
