#include "creation/creation_draft.h"

#include <algorithm>
#include <iterator>
#include <random>
#include <span>

#include "engine/base/at.h"
#include "engine/base/seeds.h"
#include "rules/game.h"
#include "tables/RandomName.h"

using namespace Rules;

namespace {

constexpr int godCount = GodLabel::GOD_13_FARM;

const std::string& NameText(RandomNameLabel label) { return Row(label).CharaName.Text(); }

// -1 for a job that is not offered at creation.
int GetInitJobNo(JobLabel job) {
    const auto* found = std::ranges::find(MCharaParam::initJob, job);
    return found == MCharaParam::initJob.end() ? -1 : static_cast<int>(found - MCharaParam::initJob.begin());
}

// Takes one copy out of the bag for every member with a job, also for those it has already counted. An empty bag is
// filled with two copies of each job.
void SetRandomJobLis(std::vector<JobLabel>& bag) {
    for (const CharacterInfo& member : Game().playerInfo)
        if (const auto copy = std::ranges::find(bag, member.saveParam.mainJob); copy != bag.end()) bag.erase(copy);
    if (!bag.empty()) return;
    for (const JobLabel job : MCharaParam::initJob) bag.insert(bag.end(), 2, job);
}

}  // namespace

CreationDraft::CreationDraft() { Seed(NewSeed()); }

void CreationDraft::Seed(unsigned seed) {
    draw = [generator = std::minstd_rand(seed)](int count) mutable {
        return std::uniform_int_distribution(0, count - 1)(generator);
    };
}

int CreationDraft::DrawOther(int count, int current) {
    const int drawn = draw(count - 1);
    return drawn < current ? drawn : drawn + 1;
}

void CreationDraft::LoadNames() {
    randomName1List.clear();
    randomName2List.clear();
    ForEachLabel<RandomNameLabel>([this](RandomNameLabel label) {
        if (Row(label).Gender == 1) randomName1List.push_back(label);
        if (Row(label).Gender == 2) randomName2List.push_back(label);
    });
}

std::string CreationDraft::GetRandmeName(const std::string& select_name) {
    if (selectGen != 0 && selectGen != 1) return "";
    const auto& names = selectGen == 0 ? randomName1List : randomName2List;
    std::vector<RandomNameLabel> others;
    std::ranges::copy_if(names, std::back_inserter(others),
                         [&](RandomNameLabel name) { return NameText(name) != select_name; });
    if (others.empty()) return names.empty() ? "" : NameText(names.front());
    return NameText(At(others, draw(static_cast<int>(others.size()))));
}

CharacterInfo& CreationDraft::Member() const { return At(Game().playerInfo, selectChara); }

JobLabel CreationDraft::SelectedJob() const { return At(initJob, selectJob); }

void CreationDraft::BeginHero() {
    selectChara = selectGen = selectJob = 0;
    selectGod = GodLabel::GOD_01_SUN;
    selectName = NameText(RandomNameLabel::DEFAULT_NAME_MAN_000);
}

void CreationDraft::BeginCompanion() {
    const CharacterSaveParam& member = Member().saveParam;
    if (member.mainJob == JobLabel::NONE) {
        selectGen = selectJob = 0;
        selectGod = GodLabel::GOD_01_SUN;
        selectName = GetRandmeName("");
        backJob = -1;
        return;
    }
    if (const int job = GetInitJobNo(member.mainJob); job >= 0) selectJob = job;
    backJob = selectJob;
    backGen = selectGen = member.gen;
    backGod = selectGod = member.god;
    backName = selectName = member.sName;
}

void CreationDraft::RandomizeName() { selectName = GetRandmeName(selectName); }
void CreationDraft::RandomizeJob() { selectJob = DrawOther(static_cast<int>(initJob.size()), selectJob); }
void CreationDraft::RandomizeGod() { selectGod = static_cast<GodLabel>(DrawOther(godCount, selectGod - 1) + 1); }

void CreationDraft::WriteMember() const {
    MCharaParam::CharaCreate(Member(), selectName, selectGen, selectJob, selectGod, 1);
}

void CreationDraft::UndoEdit() const { MCharaParam::CharaCreate(Member(), backName, backGen, backJob, backGod, 1); }

void CreationDraft::DealCompanions() {
    const auto companions = std::span(Game().playerInfo).subspan(1);
    for (CharacterInfo& member : companions) member.saveParam.mainJob = JobLabel::NONE;
    std::vector<JobLabel> bag;
    for (CharacterInfo& member : companions) {
        SetRandomJobLis(bag);
        selectJob = GetInitJobNo(At(bag, draw(static_cast<int>(bag.size()))));
        selectGen = draw(2);
        selectGod = static_cast<GodLabel>(draw(godCount) + 1);
        RandomizeName();
        MCharaParam::CharaCreate(member, selectName, selectGen, selectJob, selectGod, 1);
    }
}
