#include "field/player/field_recovery.h"

#include <algorithm>

#include "rules/m_chara_param.h"

namespace {

using MBattleSkill::FieldHeal;
using MBattleSkill::fieldHeals;

constexpr int mostRounds = 10;

int HpMax(const CharacterInfo& member) { return MCharaParam::GetParam(member, CharaParamType::HpMax); }

bool Knows(const CharacterInfo& member, SkillLabel skill) {
    return member.saveParam.hpNow > 0 && std::ranges::count(member.tempSkillList, skill) > 0;
}

bool CanCast(const CharacterInfo& member, SkillLabel skill) {
    return Knows(member, skill) && member.saveParam.mpNow >= MBattleSkill::GetUseMp(skill, member);
}

float Ratio(int part, int whole) { return static_cast<float>(part) / static_cast<float>(std::max(1, whole)); }

}  // namespace

FieldRecovery::Members FieldRecovery::Fallen() const {
    Members fallen;
    for (CharacterInfo& member : m_Party)
        if (member.saveParam.hpNow < 1) fallen.push_back(&member);
    return fallen;
}

FieldRecovery::Members FieldRecovery::Injured() const {
    Members injured;
    for (CharacterInfo& member : m_Party)
        if (const int hp = member.saveParam.hpNow, max = HpMax(member);
            hp > 0 && hp < max && hp * 100 / max < m_Threshold)
            injured.push_back(&member);
    return injured;
}

bool FieldRecovery::AnyLivingKnows(bool revives) const {
    return std::ranges::any_of(m_Party, [&](const CharacterInfo& member) {
        return std::ranges::any_of(
            fieldHeals, [&](const FieldHeal& heal) { return heal.revives == revives && Knows(member, heal.skill); });
    });
}

FieldRecovery::Casts FieldRecovery::Revives() const {
    Casts casts;
    if (const Members fallen = Fallen(); !fallen.empty())
        for (CharacterInfo& caster : m_Party)
            for (const FieldHeal& heal : fieldHeals)
                if (heal.revives && CanCast(caster, heal.skill))
                    casts.push_back(
                        {&caster, heal.skill, fallen.front(),
                         Ratio(caster.saveParam.mpNow, MCharaParam::GetParam(caster, CharaParamType::MpMax))});
    return casts;
}

FieldRecovery::Casts FieldRecovery::Heals() const {
    Casts casts;
    for (CharacterInfo& caster : m_Party)
        for (const FieldHeal& heal : fieldHeals)
            if (!heal.revives && CanCast(caster, heal.skill)) HealListAdd(casts, heal, caster);
    return casts;
}

void FieldRecovery::HealListAdd(Casts& casts, const FieldHeal& heal, CharacterInfo& caster) const {
    const auto add = [&](CharacterInfo* target, int gain) {
        const float perMp = Ratio(gain, MBattleSkill::GetUseMp(heal.skill, caster));
        casts.push_back({&caster, heal.skill, target, perMp * static_cast<float>(caster.saveParam.mpNow)});
    };
    const Members injured = Injured();
    int total = 0;
    for (CharacterInfo* target : injured) {
        const int gain = MBattleSkill::HpAfterHealing(heal.skill, caster, *target) - target->saveParam.hpNow;
        total += gain;
        if (!heal.isForAll) add(target, gain);
    }
    if (heal.isForAll && !injured.empty()) add(nullptr, total);
}

FieldRecovery::Outlook FieldRecovery::Check() const {
    const bool anyFallen = !Fallen().empty(), anyInjured = !Injured().empty();
    if (!anyFallen && !anyInjured) return Outlook::NobodyHurt;
    if (!Revives().empty() || !Heals().empty()) return Outlook::Possible;
    const bool known = (anyFallen && AnyLivingKnows(true)) || (anyInjured && AnyLivingKnows(false));
    return known ? Outlook::NoMp : Outlook::NoSkill;
}

void FieldRecovery::Cast(const CharacterHealInfo& cast) const {
    CharacterInfo& caster = *cast.pUseChara;
    for (CharacterInfo* target : cast.pTargetChara ? Members{cast.pTargetChara} : Injured())
        target->saveParam.hpNow = MBattleSkill::HpAfterHealing(cast.skillLabel, caster, *target);
    caster.saveParam.mpNow -= MBattleSkill::GetUseMp(cast.skillLabel, caster);
}

std::vector<CharacterHealInfo> FieldRecovery::CarryOut() {
    Casts done;
    for (const auto candidates : {&FieldRecovery::Revives, &FieldRecovery::Heals})
        for (int round = 0; round < mostRounds; ++round) {
            const Casts casts = (this->*candidates)();
            if (casts.empty()) break;
            done.push_back(*std::ranges::max_element(casts, {}, &CharacterHealInfo::usePoint));
            Cast(done.back());
        }
    return done;
}
