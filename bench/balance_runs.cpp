/*
 * Reads the saved meetings of a run and puts their parties into the global game state, where the
 * fights and the shop find them. Restoring overwrites the earlier party, so changes to gear or
 * level come after it, and resting comes last.
 */
#include "balance_runs.h"

#include <fstream>
#include <ranges>
#include <sstream>

#include "engine/base/text/json.h"
#include "engine/base/text/text_values.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"

using namespace Rules;

Run ReadMeetings(const std::filesystem::path& folder) {
    Run meetings;
    for (const auto& file : std::filesystem::directory_iterator(folder / "bosses")) {
        std::stringstream text;
        text << std::ifstream(file.path()).rdbuf();
        Meeting meeting;
        // The file's name gives the boss, and an empty answer from Json::Read means success. Other
        // files are skipped silently.
        if (FromText(file.path().stem().string(), meeting.boss) && Json::Read(text.str(), meeting.game).empty())
            meetings.push_back(std::move(meeting));
    }
    // A directory has no fixed order, and RestoreAtLevel relies on the order of play.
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
        // Empties all slots first, so that no later gear remains.
        member.saveParam.equip = CharacterSaveParam().equip;
        MCharaParam::SetInitEquip(member);
    }
}

void Rest() {
    for (CharacterInfo& member : Game().playerInfo) {
        // The maximum depends on the member's current state, so rest after changing level or gear.
        member.saveParam.hpNow = MCharaParam::GetParam(member, CharaParamType::HpMax);
        member.saveParam.mpNow = MCharaParam::GetParam(member, CharaParamType::MpMax);
    }
}

void RestoreAtLevel(const Run& run, int level) {
    // With meetings at levels 5, 9 and 14, level 10 takes the one at 9, and level 3 takes the
    // first in starting gear. The run must not be empty.
    const auto higher = std::ranges::find_if(run, [&](const Meeting& each) { return each.Level() > level; });
    Restore(higher == run.begin() ? higher->game : std::prev(higher)->game);
    if (higher == run.begin()) WearStartingGear();
    for (CharacterInfo& member : Game().playerInfo) member.saveParam.lv = level;
    Rest();
}
