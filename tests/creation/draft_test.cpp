/*
 * Checks the choices behind character creation without any screen: dealing jobs to the companions,
 * and random names, jobs and gods. Chance comes from a fixed seed, or from a draw function that
 * the test supplies, so each run gives the same result. The saved random sequence of the game must
 * stay untouched.
 */
#include <algorithm>
#include <set>

#include "creation/creation_draft.h"
#include "rig/rules_test.h"

namespace {

using Job = JobLabel;

class Draft : public RulesTest {
protected:
    Draft() {
        // Dealing leaves slot 0 alone but counts its job, so the hero needs one beforehand.
        game.playerInfo[0].saveParam.mainJob = Job::JOB_01_FIGHTER;
        draft.Seed(1);
    }

    // Fills consecutive rows from the first man's name on. Gender is 1 for men here, while a
    // draft's selectGen is 0 for them. LoadNames has to come after the rows are written.
    void SetMenNames(std::initializer_list<const char*> names) {
        for (int no = RandomNameLabel::RAND_NAME_MAN_001; const char* name : names) {
            db::RandomName& row = Row(static_cast<RandomNameLabel>(no++));
            row.CharaName = {name, name};
            row.Gender = 1;
        }
        draft.LoadNames();
    }

    std::vector<Job> Jobs() const {
        std::vector<Job> jobs;
        for (const auto& member : game.playerInfo) jobs.push_back(member.saveParam.mainJob);
        return jobs;
    }

    CreationDraft draft;
};

TEST_F(Draft, DealtJobsLeaveTheBag) {
    struct Case {
        int firstDraw;
        std::vector<int> bagSizes;
        std::vector<Job> jobs;
    };
    constexpr Job fighter = Job::JOB_01_FIGHTER, archer = Job::JOB_02_ARCHER, priest = Job::JOB_06_PRIEST;
    // In the first case the bag shrinks from 10 to 8 after the second fighter, then by one for
    // each archer, to 7 and 6. In the second the first draw takes index 2, an archer, and the
    // sizes run 10, 8, 6, 5.
    for (const Case& c : {Case{0, {10, 8, 7, 6}, {fighter, fighter, archer, archer, priest}},
                          Case{2, {10, 8, 6, 5}, {fighter, archer, fighter, priest, priest}}}) {
        std::vector<int> bagSizes;
        // Set anew for each case, since it refers to that round's bagSizes. The bag holds 10 down
        // to 5 here, so its size is not mistaken for the 2 or 13 above.
        draft.draw = [&](int count) {
            if (count == 2 || count == 13) return 0;  // gender and god
            bagSizes.push_back(count);
            // The size is 1 right after the first job draw has been noted, so only that draw uses
            // firstDraw.
            return bagSizes.size() == 1 ? c.firstDraw : 0;
        };
        draft.DealCompanions();
        EXPECT_EQ(bagSizes, c.bagSizes);
        EXPECT_EQ(Jobs(), c.jobs);
    }
}

TEST_F(Draft, NoJobIsDealtToMoreThanTwo) {
    const int position = game.random.GetNowPos();
    std::set<int> genders, gods;
    for (int deal = 0; deal < 10'000; ++deal) {
        draft.DealCompanions();
        const auto jobs = Jobs();
        ASSERT_EQ(jobs[0], Job::JOB_01_FIGHTER);
        // The hero is counted too, so with a fighter as hero at most one companion is a fighter.
        for (const Job job : jobs) ASSERT_TRUE(job != Job::NONE && std::ranges::count(jobs, job) <= 2);
        const CharacterSaveParam& last = game.playerInfo[4].saveParam;
        genders.insert(last.gen), gods.insert(last.god);
    }
    EXPECT_EQ(genders.size(), 2u);
    EXPECT_EQ(gods.size(), 13u);
    EXPECT_EQ(game.random.GetNowPos(), position) << "the saved sequence is not used";
}

TEST_F(Draft, RandomChoicesReachEveryOtherValue) {
    SetMenNames({"Al", "Bo", "Cy"});
    draft.BeginHero();
    std::set<std::string> names;
    std::set<int> jobs, gods;
    for (int tap = 0; tap < 200; ++tap) {
        // A copy to compare with: each button must give something other than the present value.
        const CreationDraft before = draft;
        draft.RandomizeName();
        draft.RandomizeJob();
        draft.RandomizeGod();
        ASSERT_NE(draft.selectName, before.selectName);
        ASSERT_NE(draft.selectJob, before.selectJob);
        ASSERT_NE(draft.selectGod, before.selectGod);
        names.insert(draft.selectName), jobs.insert(draft.selectJob), gods.insert(draft.selectGod);
    }
    EXPECT_EQ(names.size(), 3u);
    // Jobs are counted from 0 and gods from 1.
    EXPECT_EQ(jobs, (std::set{0, 1, 2, 3, 4}));
    EXPECT_EQ(gods, (std::set{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13}));
}

TEST_F(Draft, ShortNameListsStillGiveAName) {
    SetMenNames({"Al", "Al"});
    // Without the present name nothing is left to choose from, so the same name is given again.
    EXPECT_EQ(draft.GetRandmeName("Al"), "Al");
    draft.selectGen = 1;
    // No woman's name was filled in, so the answer is empty.
    EXPECT_EQ(draft.GetRandmeName("Al"), "");
}

}  // namespace
