/*
 * Decides who may use a skill, whom it may be aimed at and how likely it is to hit. CanUse judges
 * the user, while TargetNeeds and IsRedundant judge the target. The TargetCheck overloads refuse a
 * target without need of the skill, whereas the cursor and the target list go through CanAimAt,
 * which leaves that choice to the player. MomentStart and MomentEnd set and clear the states that
 * cover a single action.
 */
#include "battle/rules/skill_rules.h"

#include "battle/rules/common/ailments.h"
#include "battle/rules/common/aiming.h"
#include "battle/rules/effects/skill_traits.h"
#include "tables/Equip.h"
#include "tables/Skill.h"
#include "tables/SkillInfoLabel.h"

using namespace BattleRules;

namespace {

bool WeaponAllows(const db::Skill& skill, const CharacterInfo& user) {
    const db::Equip& weapon = MBattle::GetWeaponEquip(user);
    const bool bare = weapon.EquipLabel == EquipLabel::EQUIP_NOWEAPON;
    // Categories count from 1 and UseLimit from 0, so category 3 reads UseLimit[2]. Bare hands
    // count as gloves.
    const int index = (bare ? EquipCategoryLabel::EQUIP_CATEGORY_GLOVE : weapon.EquipCategory) - 1;
    // A category outside the table, such as 0, which gives index -1, carries no restriction.
    return index < 0 || index >= std::ssize(skill.UseLimit) || skill.UseLimit[static_cast<std::size_t>(index)];
}

// What particular skills ask of their user.
bool UserQualifies(SkillLabel skill, const CharacterInfo& user) {
    switch (skill) {
        case SKILL_026_MONK_RUSH:
            return user.muscleCount >= 1;
        case SKILL_097_THIEF_ESCAPE:
            // The battle is tested first, so that CurrentBattle is only asked when there is one;
            // outside a battle the skill is refused.
            return BattleField::I() && CurrentBattle().GetEscapeEnable();
        case SKILL_175_EQUIP_REVERS:
        case SKILL_213_ENEMY_DEATHSCREAM:
        case SKILL_259_ENEMY_SELFBOMB:
            return MBattle::CheckDying(user);
        default:
            // Skills without a case of their own pass, except summons, which must also satisfy
            // SummonCheck.
            return !MBattleSkill::IsSummon(skill) || MBattleSkill::SummonCheck(user);
    }
}

// Everything about the user except its HP.
bool CanUse(SkillLabel skill, const CharacterInfo& user, bool inBattle) {
    const db::Skill& row = Row(skill);
    if (!skill || !IsUsableHere(row, inBattle) || user.StateCheck(SIRN)) return false;
    const bool unrestricted = DebugSwitch(eDebugType::BattleSkillAll);
    // In battle, enemies pay no MP, nor does anyone under the debug switch. Outside a battle the
    // cost counts even with the switch on.
    const bool isFree = inBattle && (IsEnemy(user) || unrestricted);
    if (user.saveParam.mpNow < (isFree ? 0 : MBattleSkill::GetUseMp(skill, user))) return false;
    // Weapon limits bind party members only; enemies are not tested against UseLimit.
    if (IsMember(user) && !unrestricted && !WeaponAllows(row, user)) return false;
    return UserQualifies(skill, user);
}

// What particular skills ask of a standing target.
bool TargetNeeds(SkillLabel skill, const CharacterInfo& user, const CharacterInfo& target) {
    if (IsOneOf(skill, {SKILL_003_FIGHTER_FASTAID, SKILL_051_PRIEST_HEALING, SKILL_081_SAGE_AREAHEALING}))
        return LacksHp(target);
    // The herb both heals and cures, so either need is enough.
    if (skill == SKILL_012_ARCHER_HERB) return LacksHp(target) || CureScore(target, ailmentCureLevel) > 0;
    // A skill that only cures needs something it can cure at the user's level. Every other skill
    // passes.
    return !IsPureCure(skill) || CureScore(target, CureLevel(user, skill)) > 0;
}

// Whether the target already has everything that the skill would give.
bool IsRedundant(SkillLabel skill, const CharacterInfo& user, const CharacterInfo& target) {
    const SkillTraits& traits = TraitsOf(skill);
    const auto has = [&](StateLabel state) { return target.StateCheck(state); };
    switch (skill) {
        case SKILL_033_KNIGHT_IRONHEART: {  // each level adds one resistance
            // At level 2 only the first two buffs are tested. The minimum keeps the range below
            // inside the list when the level exceeds its length.
            const auto count =
                std::min<std::ptrdiff_t>(MCharaParam::GetSkill_Lv(user, skill), std::ssize(traits.buffs));
            return std::all_of(traits.buffs.begin(), traits.buffs.begin() + count, has);
        }
        case SKILL_072_ELEMENTALER_FIREWEAPON:
        case SKILL_073_ELEMENTALER_ICEWEAPON:
        case SKILL_074_ELEMENTALER_THUNDERWEAPON:
        case SKILL_255_ENEMY_MODECHANGE:
            // One element is enough to make all of these redundant, so a fire weapon is not
            // replaced by an ice one.
            return has(BUFF_WP_FIRE) || has(BUFF_WP_WATER) || has(BUFF_WP_WIND);
        case SKILL_177_EQUIP_EARTHCLEAN:
            return CountStates(target, StateTypeLabel::DEBUFF) == 0;
        default: {
            // Afflictions count only for a skill that gives no buffs.
            const auto& given = traits.buffs.empty() ? traits.afflictions : traits.buffs;
            // A skill with a further effect, or with nothing here to compare, is not redundant.
            if (traits.doesMore || (given.empty() && !traits.dispels)) return false;
            // all_of is true for an empty list, so a skill that only dispels is redundant exactly
            // when the target has no buffs left to remove.
            return std::ranges::all_of(given, has) &&
                   !(traits.dispels && CountStates(target, StateTypeLabel::BUFF) > 0);
        }
    }
}

// The player may aim a skill at a target who does not need it.
bool CanAimAt(SkillLabel skill, const CharacterInfo& user, const CharacterInfo& target, bool stil_skip) {
    if (!CanUse(skill, user, true) || !IsOnAimedSide(Row(skill), user, target)) return false;
    // The equality rejects both mismatches: a standing target for the revival and a fallen one for
    // any other skill. Summons take no target, so they cannot be aimed at all.
    if (IsStanding(target) == (skill == SKILL_082_SAGE_REVIVE) || MBattleSkill::IsSummon(skill)) return false;
    // Only stealing looks at `stilItemHave`; `stil_skip` waives that condition.
    return skill != SKILL_091_THIEF_STEAL || stil_skip || target.stilItemHave;
}

}  // namespace

namespace MBattleSkill {

bool IsOfParty(const db::Skill& skill) {
    return !skill.SkillInfoText.empty() && skill.SkillInfoText[0] != SkillInfoLabel::NONE;
}

bool TargetCheck(SkillLabel skill, const CharacterInfo& user, const CharacterInfo* target, bool BattleFlag) {
    // CanUse leaves HP out, so the user's standing is tested here. The false passed on lets a
    // redundant skill through, since only need is required.
    return IsStanding(user) && CanUse(skill, user, BattleFlag) &&
           (!target || TargetCheck(Row(skill), user, *target, false));
}

bool TargetCheck(const db::Skill& skill, const CharacterInfo& user, const CharacterInfo& target, bool state_check) {
    const SkillLabel label = skill.SkillLabel;
    if (!IsOnAimedSide(skill, user, target)) return false;
    // Revival returns before the tests of need and redundancy, so `state_check` makes no
    // difference to it.
    if (label == SKILL_082_SAGE_REVIVE) return !IsStanding(target);
    return IsStanding(target) && TargetNeeds(label, user, target) && !(state_check && IsRedundant(label, user, target));
}

// Fewer than five standing enemies always leave a cell free.
bool SummonCheck(const CharacterInfo& user) {
    // Only an enemy in a running battle can summon. The battle must exist before its counters are
    // read below.
    if (!IsEnemy(user) || !BattleField::I()) return false;
    const int limit =
        GetParam(user, BossFlag) == 1 ? GlobalDefine::BATTLE_SUMMON_BOSS_MAX : GlobalDefine::BATTLE_SUMMON_NORMAL_MAX;
    return CurrentBattle().recallNum <= limit &&
           CurrentBattle().CountStanding(eCharacterType::Enemy) < GlobalDefine::BATTLE_SUMMON_LIMIT_NUM;
}

TARGET_TYPE GetTargetType(const CharacterInfo& user, SkillLabel skill) { return AimedGrid(Row(skill), user); }

bool CursorTargetCheck(SkillLabel skill, const CharacterInfo& user, int posX, int posY, bool stil_skip) {
    // The revival flag is passed along because that skill looks for fallen characters; CanAimAt
    // then has the last word on each one.
    return CursorReaches(Row(skill), user, posX, posY, skill == SKILL_082_SAGE_REVIVE,
                         [&](const CharacterInfo& target) { return CanAimAt(skill, user, target, stil_skip); });
}

void SetTargetList(const CharacterInfo& user, SkillLabel skill, bool stil_skip) {
    // The same predicate as for the cursor, so that the list and the cursor accept the same
    // characters.
    ListTargets([&](const CharacterInfo& target) { return CanAimAt(skill, user, target, stil_skip); });
}

int GetHit(const CharacterInfo& attacker, const CharacterInfo& defender, SkillLabel skill) {
    switch (Row(skill).SkillHitType) {
        case 0:
            return MBattle::GetHitType0(attacker, defender);
        case 1:
            // PARA on the defender makes a hit of this type certain before any stats are compared.
            if (defender.StateCheck(PARA)) return 100;
            // Half the stat difference is added to 100, with a floor of 80. Mat 150 against Mdf 90
            // gives 130, while 50 against 150 gives 50, raised to 80. The 0LL makes the
            // subtraction 64-bit, so extreme stats cannot overflow.
            return std::max(80, Saturate(100 + (0LL + GetParam(attacker, Mat) - GetParam(defender, Mdf)) / 2));
        case 2:
        case 3:
        case 6:
            return 100;
        case 4:
            // The 100 gets these skills past the general roll, so that only their own rolls
            // decide.
            return HasOwnRoll(skill) ? 100 : 0;
        default:
            return 0;
    }
}

void MomentStart(const db::Skill& skill, CharacterInfo* user) {
    const SkillLabel label = skill.SkillLabel;
    if (!user) return;
    // The two lists share no skill, so an action sets at most one of these states. This one takes
    // its strength from the user's value for the skill, the other carries 0.
    if (IsOneOf(label, {SKILL_001_FIGHTER_HARDBLOW, SKILL_016_ARCHER_OVERDRAW, SKILL_092_THIEF_FEINTATTACK,
                        SKILL_117_EXPLORER_GAMBLE}))
        MCharaParam::SetState(user, *user, MOMENT_HIT_P, MCharaParam::GetSkill_ValB(*user, label), 1);
    if (IsOneOf(label, {SKILL_047_SAMURAI_IAI, SKILL_191_ENEMY_BODYATTACK}))
        MCharaParam::SetState(user, *user, MOMENT_REF_BLOCK, 0, 1);
}

void MomentEnd(CharacterInfo* user) {
    // Clears by type, so it need not know which skill set the state, and it does no harm if none
    // was set.
    if (user) ClearStates(*user, StateTypeLabel::MOMENT);
}

}  // namespace MBattleSkill
