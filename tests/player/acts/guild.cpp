/*
 * Handles the guild's quests, skill training and job changes. SettleQuests keeps asking NextQuest
 * for something to report or accept until nothing untried is left, while training follows the
 * lessons that the plans hand out. Both kinds of job change go through ChangeJob, which finds the
 * right page and returns to the first screen. The outcome is read from the game's state, not from
 * the screen.
 */
#include "player/acts/guild.h"

#include <algorithm>

#include "catalog/quest_list.h"
#include "player/acts/facilities.h"
#include "player/plans/spending.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/party.h"
#include "tables/all_rows.h"
#include "town/guild/guild_rules.h"

using Rules::Member, Rules::partySize, Rules::Row;

namespace {

const GlobalParam& Game() { return Session::Game(); }

// Chooses the quest to handle next, or NONE. Later labels overwrite earlier ones, so the last
// match wins.
EventListLabel NextQuest(const std::set<EventListLabel>& tried) {
    EventListLabel finished = EventListLabel::NONE, offered = EventListLabel::NONE;
    int accepted = 0;
    Rules::ForEachLabel<EventListLabel>([&](EventListLabel quest) {
        const eQuestState state = Game().questStateList[quest];
        // Counted before the filters below, because quests already tried still take up a place.
        accepted += state == eQuestState::GET || state == eQuestState::CLER;
        if (Row(quest).EventType < 1 || tried.contains(quest)) return;
        if (state == eQuestState::CLER) finished = quest;
        if (state < eQuestState::GET && MFunc::CheckEventOneFlag(quest)) offered = quest;
    });
    // Reporting comes first, as it frees a place. With the list full and nothing finished this
    // returns NONE, even if a quest is on offer.
    return finished || accepted >= QuestList::questMax ? finished : offered;
}

int SkillLevel(const CharacterInfo& member, SkillLabel skill) {
    const SkillLvInfo* learned = MCharaParam::GetSkillInfo(member, skill);
    // A skill not yet learned has no entry and counts as level 0.
    return learned ? learned->lv : 0;
}

void GiveUp(Session& session, EventListLabel quest) {
    const auto isOffered = [&] { return Game().questStateList[quest] == eQuestState::NOW; };
    session.Choose(*session.RowNamed("Quests", Row(quest).QuestName.Text()).Find("GiveUp"), isOffered);
    session.Confirm("give up a quest", isOffered());
}

void ChangeJob(Session& session, int no, Guild::JobSlot slot, JobLabel job) {
    const std::string tile = fmt::format("Jobs/Job{}", job - 1);
    session.Press("Service2");
    session.Press(fmt::format("Job/Card{}", no));
    // The wanted job may be on another page, so the slot button is tapped, at most twice, until
    // the job's tile can be pressed.
    for (int taps = 0; taps < 2 && !session.CanPress(tile); ++taps)
        session.Press(fmt::format("Page/Slot{}", static_cast<int>(slot)));
    session.Choose(tile, [&] { return Guild::JobIn(Member(no), slot) == job; });
    BackToServices(session);
}

}  // namespace

void SettleQuests(Session& session) {
    std::set<EventListLabel> tried;
    while (const EventListLabel quest = NextQuest(tried)) {
        session.PressIfPossible("Service0");
        // A reference, so the comparisons below see the state change as the row is pressed.
        const eQuestState& state = Game().questStateList[quest];
        // A state below NOW is raised to it. Otherwise a mere step up to NOW would already pass
        // for acceptance.
        const eQuestState before = std::max(state, eQuestState::NOW);
        session.Choose(session.RowNamed("Quests", Row(quest).QuestName.Text()), [&] { return state > before; });
        if (before == eQuestState::CLER)
            session.Confirm("report a quest", state == eQuestState::END);
        else
            session.Confirm("accept a quest", state != eQuestState::END);
        // The quest given up is left out of tried, so the loop meets it again and accepts it.
        if (state == eQuestState::GET && session.IsNew("give up a quest"))
            GiveUp(session, quest);  // and takes it again
        else
            tried.insert(quest);
    }
    BackToServices(session);
}

// Fighters take the job of another fighter, and the two casters each other's.
void ChooseSubJobs(Session& session) {
    for (int no = 0; no < partySize; ++no) {
        if (Member(no).saveParam.subJob || !Guild::IsSlotOpen(Member(no), Guild::JobSlot::Sub)) continue;
        // Indexed by member: 0 takes the main job of 4, 1 that of 0 and 4 that of 1, while 2 and 3
        // swap.
        constexpr std::array models{4, 0, 3, 2, 1};
        ChangeJob(session, no, Guild::JobSlot::Sub, Member(models[no]).saveParam.mainJob);
        session.Confirm("take a sub job", Member(no).saveParam.subJob != JobLabel::NONE);
    }
}

void Train(Session& session) {
    for (const auto& [no, lessons] : Plans::Lessons()) {
        const CharacterInfo& pupil = Member(no);
        // The first pupil is reached from the service screen. For the next ones the skill list is
        // already open, so only the category is changed.
        session.Press(session.PressIfPossible("Service1") ? fmt::format("Skill/Card{}", no)
                                                          : fmt::format("Skills/Categories/{}", no));
        for (const auto& lesson : lessons)
            while (SkillLevel(pupil, lesson.first) < lesson.second) {
                // Each press buys one step, so the level and money are read again for every round.
                const int before = SkillLevel(pupil, lesson.first), money = Game().mony;
                session.Choose(session.RowNamed("Skills", Row(lesson.first).SkillName.Text()),
                               [&] { return SkillLevel(pupil, lesson.first) > before; });
                session.Confirm("train a skill", Game().mony < money);
            }
    }
    BackToServices(session);
}

void ChangeHerosJob(Session& session) {
    // Ends as the last open job that fits the hero's main slot.
    JobLabel newest = JobLabel::NONE;
    Rules::ForEachLabel<JobLabel>([&](JobLabel job) {
        if (Guild::IsJobOpen(job) && Guild::FitsSlot(Member(0), Guild::JobSlot::Main, job)) newest = job;
    });
    const std::size_t skills = Member(0).saveParam.skillList.size();
    ChangeJob(session, 0, Guild::JobSlot::Main, newest);
    // The new job is recognised by the skills it adds to the hero's list.
    session.Confirm("change a main job", Member(0).saveParam.skillList.size() > skills);
}
