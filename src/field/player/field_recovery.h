#pragma once

#include <span>
#include <vector>

#include "rules/m_battle_skill.h"
#include "state/character.h"

// Patches the party up with its own skills. Each cast is the best one by a score: revives go to the member with the
// largest share of MP left, heals to the most HP per MP, weighted by the caster's MP. Among equals the first wins.
//
// Members may use the skills in their `tempSkillList`.
class FieldRecovery {
public:
    enum class Outlook { NobodyHurt, NoSkill, NoMp, Possible };

    // A living member counts as injured below `threshold` percent of full HP.
    FieldRecovery(std::span<CharacterInfo> party, int threshold) : m_Party(party), m_Threshold(threshold) {}

    Outlook Check() const;
    std::vector<CharacterHealInfo> CarryOut();  // up to ten revives, then up to ten heals; returns the casts

private:
    using Members = std::vector<CharacterInfo*>;
    using Casts = std::vector<CharacterHealInfo>;

    Members Fallen() const;
    Members Injured() const;
    bool AnyLivingKnows(bool revives) const;
    Casts Revives() const;
    Casts Heals() const;
    void HealListAdd(Casts& casts, const MBattleSkill::FieldHeal& heal, CharacterInfo& caster) const;
    void Cast(const CharacterHealInfo& cast) const;

    std::span<CharacterInfo> m_Party;
    int m_Threshold;
};
