#include "town/guild/guild_rules.h"

#include "rules/action_kinds.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_skill.h"
#include "rules/m_trophy.h"
#include "tables/EventList.h"
#include "tables/Job.h"
#include "tables/Skill.h"

using namespace Rules;

namespace Guild {
namespace {

int LearnedLevel(const CharacterInfo& member, SkillLabel skill) {
    const SkillLvInfo* learned = MCharaParam::GetSkillInfo(member, skill);
    return learned ? learned->lv : 0;
}

}  // namespace

void RevealWantedEquipment(EventListLabel quest) {
    for (const EquipLabel equip : Row(quest).EndEquipLabel)
        if (equip) MBook::SetNewQuest(equip);
}

bool IsRewardTooMuch(EventListLabel quest) {
    const db::EventList& row = Row(quest);
    return MItem::OverCheck(row.RewardItem, row.RewardItemNum) ||
           MItem::OverCheck(row.RewardParts, row.RewardMaterialNum) ||
           MItem::OverCheck(row.RewardRune, row.RewardRuneNum);
}

void HandOver(EventListLabel quest) {
    const db::EventList& row = Row(quest);
    for (std::size_t i = 0; i < row.EndFlagVal.size(); ++i) {
        if (row.EndFlagLabel[i] || row.EndItemLabel[i] || row.EndEnemyLabel[i]) continue;
        if (row.EndPartsLabel[i]) MItem::AddItem(ITEM_TYPE::PARTS, row.EndPartsLabel[i], -row.EndFlagVal[i]);
        if (row.EndEquipLabel[i]) MItem::AddItem(ITEM_TYPE::EQUIP, row.EndEquipLabel[i], -row.EndFlagVal[i]);
    }
    MTrophy::AddParam(TrophyTableLabel::TROPHY_TABLE_M7ADV_07, 1);
}

JobLabel JobOfTab(const CharacterInfo& member, SkillTab tab) {
    return tab == SkillTab::SUB && member.saveParam.subJob ? member.saveParam.subJob : member.saveParam.mainJob;
}

std::vector<SkillLvInfo> TrainableSkills(const CharacterInfo& member, SkillTab tab) {
    std::vector<SkillLvInfo> rows;
    if (tab == SkillTab::PASSIVE) {
        ForEachLabel<SkillLabel>([&](SkillLabel skill) {
            if (!IsPassive(Row(skill))) return;
            if (const int level = LearnedLevel(member, skill); level > 0) rows.push_back({skill, level});
        });
    } else {
        for (const SkillLabel skill : Row(JobOfTab(member, tab)).Skill)
            if (skill) rows.push_back({skill, LearnedLevel(member, skill)});
    }
    return rows;
}

void Train(CharacterInfo& member, SkillLabel skill, int level) {
    MItem::AddMoney(-MSkill::GetLvupMony(skill, LearnedLevel(member, skill), level));
    MCharaParam::AddSkill(member, skill, level);
    MTrophy::PlayerSkillTrophyUpdate();
}

JobLabel JobIn(const CharacterInfo& member, JobSlot slot) {
    return slot == JobSlot::Main ? member.saveParam.mainJob : member.saveParam.subJob;
}

bool IsSlotOpen(const CharacterInfo& member, JobSlot slot) {
    return slot == JobSlot::Main || member.saveParam.lv >= GlobalDefine::SUB_JOB_ENABLE;
}

bool IsJobOpen(JobLabel job) { return MFunc::IfFlagParam(Row(job)) || DebugSwitch(eDebugType::JobAllOpen); }

bool FitsSlot(const CharacterInfo& member, JobSlot slot, JobLabel job) {
    return job != JobIn(member, slot == JobSlot::Main ? JobSlot::Sub : JobSlot::Main);
}

void ChangeJob(CharacterInfo& member, JobSlot slot, JobLabel job) {
    (slot == JobSlot::Main ? member.saveParam.mainJob : member.saveParam.subJob) = job;
    MCharaParam::AddSkill(member, job);
    MItem::CheckEquipToRelease(member);
    MCharaParam::CutPointsToMaxima(member);
}

}  // namespace Guild
