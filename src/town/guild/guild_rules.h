#pragma once

#include <vector>

#include "state/character.h"

// Quests, training and jobs. A quest's own script changes its state and pays its reward.
namespace Guild {

void RevealWantedEquipment(EventListLabel quest);  // the workshop's tree names it from now on
bool IsRewardTooMuch(EventListLabel quest);        // for what the party can still carry
// Takes the parts and the equipment that a finished quest asked for, and counts the report. Items are only shown.
void HandOver(EventListLabel quest);

enum class SkillTab { MAIN, SUB, PASSIVE };

JobLabel JobOfTab(const CharacterInfo& member, SkillTab tab);  // the main job stands in for a missing sub job
// The skills of a job, at level 0 where they are not learned yet, or every passive skill that the member has learned.
std::vector<SkillLvInfo> TrainableSkills(const CharacterInfo& member, SkillTab tab);
void Train(CharacterInfo& member, SkillLabel skill, int level);

enum class JobSlot { Main, Sub };

JobLabel JobIn(const CharacterInfo& member, JobSlot slot);
bool IsSlotOpen(const CharacterInfo& member, JobSlot slot);
bool IsJobOpen(JobLabel job);
bool FitsSlot(const CharacterInfo& member, JobSlot slot, JobLabel job);  // it is not the job of the other slot
// Teaches the job's first skills and takes off what the member may no longer wear. Old skills are kept.
void ChangeJob(CharacterInfo& member, JobSlot slot, JobLabel job);

}  // namespace Guild
