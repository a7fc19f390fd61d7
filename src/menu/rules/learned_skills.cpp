#include "menu/rules/learned_skills.h"

#include "menu/rules/use.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "tables/Job.h"

std::vector<SkillLvInfo> MenuRules::ListSkills(const CharacterInfo& member, SkillTab tab, bool usableOnly) {
    std::vector<SkillLvInfo> rows;
    const auto shows = [&](SkillTab group) { return tab == SkillTab::ALL || tab == group; };
    const auto add = [&](const SkillLvInfo& skill) {
        if (skill.label && skill.lv > 0 && (!usableOnly || IsUsableHere(skill.label, member))) rows.push_back(skill);
    };
    const auto addJob = [&](JobLabel job) {
        for (const SkillLabel label : Rules::Row(job).Skill)
            if (const SkillLvInfo* learned = MCharaParam::GetSkillInfo(member, label)) add(*learned);
    };
    if (shows(SkillTab::MAIN)) addJob(member.saveParam.mainJob);
    if (shows(SkillTab::SUB)) addJob(member.saveParam.subJob);
    if (shows(SkillTab::EQUIP))
        for (const SkillLabel label : Rules::Game().proficiencySkill) add({label, 1});
    return rows;
}
