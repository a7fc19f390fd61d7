#pragma once

#include <optional>

#include "battle/rules/common/terms.h"

// The damage formula that normal attacks, skills and items share: attack^2 / defence^1.25, scaled by the resistance.
// It is computed in single precision, from left to right.
namespace BattleRules {

// Resolves ELEMENT_WEAPON to the element of the attacker's weapon, as changed by runes and buffs.
ElementTypeLabel ResolveElement(const CharacterInfo& attacker, ElementTypeLabel element);

// The attacker's half of the formula. It is the same for every target, so the AI works it out once.
struct Offence {
    // `power` is a percentage of the statistic. The attacker's bonuses for the element are added to it.
    Offence(const CharacterInfo& attacker, CharaParamType statistic, long long power, ElementTypeLabel resolved);

    ElementTypeLabel element;
    float attack;
    bool magic = false;  // meets Mdf instead of Def
};

// The defender's half.
class Defence {
public:
    explicit Defence(const CharacterInfo& defender);

    int BaseDamage(const Offence& offence) const;
    int Resistance(ElementTypeLabel element) const;

private:
    float m_Physical, m_Magic;
    int m_RegiObje, m_RegiFire, m_RegiWater, m_RegiWind;
};

enum class Spread { None, Drawn };  // Drawn adds up to 5 %

// `bonus` is a percentage. The result is negative for a resistance above 200, which `label` names.
int Damage(const Offence& offence, const Defence& defence, Spread spread, int bonus, SystemStringLabel& label);

// A normal attack before block, critical hit and guard. `extraPower` is in percent.
int NormalAttackDamage(const CharacterInfo& attacker, const CharacterInfo& defender, int extraPower, Spread spread,
                       SystemStringLabel& label);

// A skill of one user, ready to be tried on many targets.
class SkillDamage {
public:
    SkillDamage(const CharacterInfo& user, const db::Skill& skill);

    int Against(const CharacterInfo& target, const Defence& defence, Spread spread, SystemStringLabel& label) const;

private:
    SkillLabel m_Skill;
    std::optional<Offence> m_Offence;  // empty for a skill that deals no damage
};

// Apply the debug switches, in a debug build.
int WithDebugDamage(const CharacterInfo& attacker, const CharacterInfo& defender, int damage);
int WithDebugHit(const CharacterInfo& attacker, const CharacterInfo& defender, int chance);

// Updates the trophy for the party's highest damage.
void RecordDamage(const CharacterInfo& attacker, const CharacterInfo& defender, int damage);

}  // namespace BattleRules
