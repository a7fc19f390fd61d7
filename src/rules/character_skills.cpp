#include <algorithm>

#include "ports/system.h"
#include "rules/action_kinds.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/passive_slots.h"
#include "tables/Job.h"
#include "tables/Skill.h"

using namespace Rules;

namespace {

template <class List, class Value>
bool Contains(const List& list, const Value& value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

bool IsUsable(const db::Skill& skill, bool inBattle) { return skill.SkillLabel && IsUsableHere(skill, inBattle); }

bool IsMember(const CharacterInfo& chara) { return chara.characterType == eCharacterType::Player; }

bool Knows(const CharacterInfo& chara, SkillLabel label) {
    const SkillLvInfo* learned = MCharaParam::GetSkillInfo(chara, label);
    return learned && learned->lv > 0;
}

int LearnedLevel(const std::vector<std::shared_ptr<SkillLvInfo>>& list, SkillLabel label) {
    for (const auto& skill : list)
        if (skill->label == label && skill->lv > 0) return skill->lv;
    return 0;
}

int ValueAt(const CharacterInfo& chara, SkillLabel label, int level, db::List<int> db::Skill::* values) {
    return (Row(label).*values)[(level == -1 ? MCharaParam::GetSkill_Lv(chara, label) : level) - 1];
}

// For the debug switch: every skill that can be used in battle.
void GiveAllBattleSkills(CharacterInfo& chara) {
    auto& list = chara.battleActiveSkillList;
    list.clear();
    ForEachLabel<SkillLabel>([&](SkillLabel label) {
        const auto& skill = Row(label);
        if (!IsUsable(skill, true)) return;
        const int learned = LearnedLevel(chara.saveParam.skillList, label);
        list.push_back(
            std::make_shared<SkillLvInfo>(SkillLvInfo{label, learned > 0 ? learned : std::max(1, skill.SkillLvMax)}));
    });
}

bool IsPassiveSlotOpen(const CharacterInfo& chara, std::size_t slot) {
    return chara.characterType == eCharacterType::Enemy || chara.saveParam.lv >= passiveSlotLevels[slot];
}

}  // namespace

namespace MCharaParam {

int GetSkill_Lv(const CharacterInfo& chara, SkillLabel label) {
    if (IsMember(chara)) {
        if (IsPassive(Row(label)) && isPassiveSkillEquip(chara, label)) {
            const SkillLvInfo* learned = GetSkillInfo(chara, label);
            return learned ? learned->lv : 0;
        }
        if (Contains(Game().proficiencySkill, label)) return 1;
    }
    const int learned = LearnedLevel(chara.saveParam.skillList, label);
    return learned > 0 ? learned : LearnedLevel(chara.battleActiveSkillList, label);
}

int GetSkill_ValA(const CharacterInfo& chara, SkillLabel label, int level) {
    return ValueAt(chara, label, level, &db::Skill::ValA);
}
int GetSkill_ValB(const CharacterInfo& chara, SkillLabel label, int level) {
    return ValueAt(chara, label, level, &db::Skill::ValB);
}
int GetSkill_ValC(const CharacterInfo& chara, SkillLabel label, int level) {
    return ValueAt(chara, label, level, &db::Skill::ValC);
}

const SkillLvInfo* GetSkillInfo(const CharacterInfo& chara, SkillLabel label) {
    for (const auto& skill : chara.saveParam.skillList)
        if (skill->label == label) return skill.get();
    return nullptr;
}

bool isPassiveSkillEquip(const CharacterInfo& chara, SkillLabel label) {
    return Contains(chara.saveParam.passiveSkill, label);
}

bool isSkillList(const CharacterInfo& chara, SkillLabel label) {
    if (IsMember(chara)) {
        if (IsPassive(Row(label))) return isPassiveSkillEquip(chara, label);
        if (Contains(Game().proficiencySkill, label)) return true;
    }
    return Knows(chara, label);
}

void AddSkill(CharacterInfo& chara, JobLabel job) {
    const auto& row = Row(job);
    for (std::size_t i = 0; i < row.Skill.size(); ++i) AddSkill(chara, row.Skill[i], row.SkillLv[i]);
}

void AddSkill(CharacterInfo& chara, SkillLabel label, int slv) {
    if (!label || slv <= 0) return;
    for (const auto& skill : chara.saveParam.skillList) {
        if (skill->label != label) continue;
        skill->lv = std::max(skill->lv, slv);
        return;
    }
    chara.saveParam.skillList.Add(label, slv);
}

int GetBlankPassiveSlot(const CharacterInfo& chara, SkillLabel label) {
    if (!IsPassive(Row(label)) || isPassiveSkillEquip(chara, label)) return -1;
    const auto& slots = chara.saveParam.passiveSkill;
    for (std::size_t slot = 0; slot < slots.size(); ++slot)
        if (!slots[slot] && IsPassiveSlotOpen(chara, slot)) return static_cast<int>(slot);
    return -1;
}

void PlayerSkillSet(CharacterInfo& chara, bool battleFlag) {
    auto& list = chara.battleActiveSkillList;
    list.clear();
    if (battleFlag && IsMember(chara) && DebugSwitch(eDebugType::BattleSkillAll) && Ports::System::debugMode())
        return GiveAllBattleSkills(chara);
    for (const auto& skill : chara.saveParam.skillList) {
        const auto ofJob = [&](JobLabel job) { return Contains(Row(job).Skill, skill->label); };
        if (skill->lv > 0 && IsUsable(Row(skill->label), battleFlag) &&
            (ofJob(chara.saveParam.mainJob) || ofJob(chara.saveParam.subJob)))
            list.push_back(skill);
    }
}

void SetTempSkillListToField(CharacterInfo& chara) {
    auto& list = chara.tempSkillList;
    list.clear();
    for (const JobLabel job : {chara.saveParam.mainJob, chara.saveParam.subJob})
        for (const SkillLabel label : Row(job).Skill)
            if (IsUsable(Row(label), false) && Knows(chara, label)) list.push_back(label);
    for (const SkillLabel label : Game().proficiencySkill)
        if (IsUsable(Row(label), false)) list.push_back(label);
}

}  // namespace MCharaParam
