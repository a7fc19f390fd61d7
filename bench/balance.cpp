// bench_balance FOLDER: the chances of the parties that tests/playthrough left in FOLDER/bosses, against their bosses,
// in the arena and on the hard ways. It uses the tables as they are now, so a change can be tried without playing
// again. The exit code is 1 if a fight is out of balance.

#include <algorithm>
#include <filesystem>
#include <fmt/core.h>
#include <fstream>
#include <map>
#include <sstream>

#include "engine/base/json.h"
#include "engine/base/text_values.h"
#include "rig/auto_battle.h"
#include "rig/game_tables.h"
#include "rules/m_chara_param.h"
#include "tables/all_rows.h"

using namespace Rules;

namespace {

constexpr int tries = 100;
constexpr int leastWins = 80, mostWinsInStartingGear = 20, leastWinsElsewhere = 50;

struct Meeting {
    EnemyUnitLabel boss;
    SaveSlotData game;

    int Level() const { return game.playerSaveParam[0].lv; }
    int Chapter() const { return (game.dungeonLabel - 1) / 4 + 1; }
};

std::vector<Meeting> ReadMeetings(const std::filesystem::path& folder) {
    std::vector<Meeting> meetings;
    for (const auto& file : std::filesystem::directory_iterator(folder / "bosses")) {
        std::stringstream text;
        text << std::ifstream(file.path()).rdbuf();
        Meeting meeting;
        if (FromText(file.path().stem().string(), meeting.boss) && Json::Read(text.str(), meeting.game).empty())
            meetings.push_back(std::move(meeting));
    }
    std::ranges::sort(meetings, {}, [](const Meeting& meeting) { return meeting.game.CalendarTime; });
    return meetings;
}

void Restore(const SaveSlotData& saved) {
    static_cast<SavedState&>(Game()) = saved;
    Game().proficiencySkill = saved.proficiencySaveSkill;
    Game().battleAiType = eAIType::Heal;
    for (std::size_t i = 0; i < saved.playerSaveParam.size(); ++i)
        Game().playerInfo[i].saveParam = saved.playerSaveParam[i];
}

void WearStartingGear() {
    for (CharacterInfo& member : Game().playerInfo) {
        member.saveParam.equip = CharacterSaveParam().equip;
        MCharaParam::SetInitEquip(member);
    }
}

// The last party that was no higher, at that level. Beyond the story's end it wears the best of its kinds of gear.
void RestoreAtLevel(const std::vector<Meeting>& meetings, int level) {
    const auto higher = std::ranges::find_if(meetings, [&](const Meeting& each) { return each.Level() > level; });
    Restore(higher == meetings.begin() ? higher->game : std::prev(higher)->game);
    for (CharacterInfo& member : Game().playerInfo) {
        member.saveParam.lv = level;
        for (EquipInfo& piece : member.saveParam.equip)
            while (higher == meetings.end() && Row(piece.label).UpgradeEquip[0])
                piece.label = Row(piece.label).UpgradeEquip[0];
    }
}

struct Outcome {
    int wins = 0;
    double rounds = 0;  // of a victory, on average
};

Outcome Fight(EnemyUnitLabel unit) {
    Outcome outcome;
    for (int run = 0; run < tries; ++run) {
        for (CharacterInfo& member : Game().playerInfo) {
            member.saveParam.hpNow = MCharaParam::GetParam(member, CharaParamType::HpMax);
            member.saveParam.mpNow = MCharaParam::GetParam(member, CharaParamType::MpMax);
        }
        const int rounds = AutoBattle(unit).Fight(AutoBattle::Party::UsesSkills);
        outcome.wins += rounds > 0;
        outcome.rounds += rounds;
    }
    outcome.rounds /= std::max(outcome.wins, 1);
    return outcome;
}

const char* Mark(bool holds, bool& allHold) {
    allHold &= holds;
    return holds ? "" : "  OUT OF BALANCE";
}

void MeasureBosses(const std::vector<Meeting>& meetings, bool& allHold) {
    fmt::print("Victories in {} tries\n{:20} chapter level  party  rounds  starting gear\n", tries, "boss");
    for (const Meeting& meeting : meetings) {
        Restore(meeting.game);
        const Outcome party = Fight(meeting.boss);
        WearStartingGear();
        const int bare = Fight(meeting.boss).wins;
        const bool holds = party.wins >= leastWins && (meeting.Chapter() == 1 || bare <= mostWinsInStartingGear);
        fmt::print("{:20} {:7} {:5} {:6} {:7.1f} {:14}{}\n", NameOf(meeting.boss), meeting.Chapter(), meeting.Level(),
                   party.wins, party.rounds, bare, Mark(holds, allHold));
    }
}

using Fights = std::map<EnemyUnitLabel, int>;  // the level that a party should have for each group

void MeasureHardest(std::string_view place, const Fights& fights, const std::vector<Meeting>& meetings, bool& allHold) {
    std::pair hardest(tries + 1, EnemyUnitLabel::NONE);
    for (const auto& [unit, level] : fights) {
        RestoreAtLevel(meetings, level);
        Game().mapMode = MAP_MODE::HARD;
        hardest = std::min(hardest, {Fight(unit).wins, unit});
    }
    fmt::print("{:26} hardest: {:3} against {} at level {}{}\n", place, hardest.first, NameOf(hardest.second),
               fights.at(hardest.second), Mark(hardest.first >= leastWinsElsewhere, allHold));
}

Fights FightsOf(ArenaLabel arena) {
    Fights fights;
    ForEachLabel<ArenaLeagueLabel>([&](ArenaLeagueLabel league) {
        if (Row(league).ArenaLabel == arena) fights[Row(league).Unit] = Row(league).EnemyLv;
    });
    return fights;
}

Fights FightsOf(DungeonLabel hardWay) {
    Fights fights;
    ForEachLabel<EnemyPointLabel>([&](EnemyPointLabel point) {
        if (Row(point).SetMap != hardWay - 1) return;
        for (const EnemyUnitLabel unit : Row(Row(point).Encount).Unit)
            fights[unit] = std::ranges::max(Row(unit).HardLv);
    });
    return fights;
}

}  // namespace

int main(int count, char** values) {
    if (count != 2) return fmt::print(stderr, "bench_balance FOLDER (one that tests/playthrough has filled)\n"), 2;
    GameTables();
    World world;
    GameState game;
    MCharaParam::InitPlayerList(false);
    game.random.Initialize(7);
    const auto meetings = ReadMeetings(values[1]);
    if (meetings.empty()) return fmt::print(stderr, "No party has met a boss there.\n"), 2;

    bool allHold = true;
    MeasureBosses(meetings, allHold);
    ForEachLabel<ArenaLabel>(
        [&](ArenaLabel arena) { MeasureHardest(NameOf(arena), FightsOf(arena), meetings, allHold); });
    ForEachLabel<DungeonLabel>([&](DungeonLabel dungeon) {
        if (Row(dungeon).HardFlag) MeasureHardest(NameOf(dungeon), FightsOf(dungeon), meetings, allHold);
    });
    return allHold ? 0 : 1;
}
