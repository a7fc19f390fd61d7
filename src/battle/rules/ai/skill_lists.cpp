// The first step of a decision: which of the actor's skills would be of any use now.

#include "battle/rules/ai/options.h"
#include "battle/rules/common/ailments.h"
#include "battle/rules/common/aiming.h"
#include "battle/rules/effects/skill_traits.h"
#include "battle/rules/skill_rules.h"
#include "engine/base/at.h"

using namespace BattleRules;

namespace {

// The answer for the first skill that gives a status is kept for the whole decision, even if later skills have other
// targets.
template <class Question>
bool Cached(int& answer, Question question) {
    // The question is asked only while the answer is 0. A no is stored as -1, so it is not asked
    // again until Initialize_AIData clears the caches.
    if (answer == 0) answer = question() ? 1 : -1;
    return answer == 1;
}

template <class Test>
bool AnyAlly(const db::Skill& skill, Test test) {
    return std::ranges::any_of(CurrentBattle().aiPlayerList, [&](const CharacterInfo* ally) {
        // The actor is ruled out by skills for others only, and everybody else by skills for the
        // actor only. Any other aim lets the test decide.
        const TARGET_TYPE excluding = ally == &Actor() ? TARGET_TYPE::PLAYER_NOT_MY : TARGET_TYPE::PLAYER_ONLY_MY;
        return AimOf(skill) != excluding && test(*ally);
    });
}

// With `active` true this finds an ally who has the status, with false one who lacks it. The cache
// does not record which was asked, so a status must be asked about in one way only: CanBuff passes
// false and CanCure true.
bool AnyAllyWith(const db::Skill& skill, StateLabel state, bool active) {
    return Cached(At(CurrentBattle().aiStateChack_Player, state), [&] {
        return AnyAlly(skill, [&](const CharacterInfo& ally) { return ally.StateCheck(state) == active; });
    });
}

bool AnyOpponentLacks(const db::Skill& skill, StateLabel state, bool mustBeSusceptible) {
    // Returns before the cache is touched, so a skill with another aim leaves no answer behind for
    // later skills.
    if (AimOf(skill) != TARGET_TYPE::ENEMY) return false;
    return Cached(At(CurrentBattle().aiStateChack_Enemy, state), [&] {
        return std::ranges::any_of(CurrentBattle().aiEnemyList, [&](const CharacterInfo* opponent) {
            return !opponent->StateCheck(state) &&
                   (!mustBeSusceptible || MCharaParam::SetTurnNum(*opponent, state, 1) > 0);
        });
    });
}

template <class Test>
bool AnyState(StateTypeLabel kind, Test test) {
    bool found = false;
    // The visit cannot be stopped early, but once a state has passed, the test is no longer called
    // for the others.
    ForEachState(kind, [&](StateLabel state) { found = found || test(state); });
    return found;
}

bool CanDebuff(const db::Skill& skill) {
    const SkillLabel label = skill.SkillLabel;
    // These skills are listed without a look at the opponents' states.
    if (IsOneOf(label,
                {SKILL_205_ENEMY_NEUROTOXIN, SKILL_213_ENEMY_DEATHSCREAM, SKILL_217_ENEMY_DEATHSPORE,
                 SKILL_228_ENEMY_DEATHSONG, SKILL_238_ENEMY_DEATHFANG, SKILL_241_ENEMY_DEATH, SKILL_252_ENEMY_NECKCUT}))
        return true;
    // Listed only while suriParam is 0. From 1 on, SetAIFuncType gives the actor a weight for
    // escaping instead.
    if (label == SKILL_224_ENEMY_PICKPOCKET) return Actor().suriParam == 0;

    const SkillTraits& traits = TraitsOf(label);
    // Dispelling is listed even when nobody has a buff. Its choice of target then finds nobody.
    if (traits.dispels &&
        AnyState(StateTypeLabel::BUFF, [&](StateLabel buff) { return AnyOpponentLacks(skill, buff, false); }))
        return true;
    // Only a member's skills are checked for immunity here. An enemy's skill counts as useful as
    // soon as an opponent lacks the status.
    const bool mustBeSusceptible = IsMember(Actor()) && (traits.mindsImmunity || label == SKILL_153_EQUIP_CURSE);
    bool useful = false;
    // The |= asks about every affliction, even after a yes. Stopping early would leave statuses
    // unasked, and a later skill with other targets would then set their cached answers.
    for (const StateLabel state : traits.afflictions) useful |= AnyOpponentLacks(skill, state, mustBeSusceptible);
    return useful;
}

bool CanBuff(const db::Skill& skill) {
    const SkillLabel label = skill.SkillLabel;
    if (label == SKILL_025_MONK_RUSHCHARGE) return Actor().muscleCount < GlobalDefine::POSING_MAX;
    const auto& buffs = TraitsOf(label).buffs;
    // The number of buffs, counted from the front, that the skill really gives. For
    // SKILL_033_KNIGHT_IRONHEART it is the skill's level: at level 2, a third buff in the list
    // would not make it useful.
    auto given = label == SKILL_033_KNIGHT_IRONHEART ? MCharaParam::GetSkill_Lv(Actor(), label) : std::ssize(buffs);
    bool useful = false;
    for (const StateLabel buff : buffs) {
        // Asked before the limit is checked, so the answer is cached even for a buff that is not
        // given yet.
        const bool lacking = AnyAllyWith(skill, buff, false);
        useful |= given-- > 0 && lacking;
    }
    return useful;
}

// Ailments are tried first, each against its own cure level. Debuffs count only from
// debuffCureLevel on.
bool CanCure(const db::Skill& skill) {
    const int level = CureLevel(Actor(), skill.SkillLabel);
    const auto afflicts = [&](StateLabel state) { return AnyAllyWith(skill, state, true); };
    for (const Ailment& ailment : ailments)
        if (level >= CureLevelOf(ailment.state) && afflicts(ailment.state)) return true;
    return level >= debuffCureLevel && AnyState(StateTypeLabel::DEBUFF, afflicts);
}

bool CanHeal(const db::Skill& skill) {
    const SkillLabel label = skill.SkillLabel;
    // An ally at 79 % counts as hurt, one at 80 % does not. TryHeal is stricter outside Heal mode,
    // so a listed skill may still give no option there.
    const auto isHurt = [](const CharacterInfo& ally) { return IsStanding(ally) && HpPercent(ally) < 80; };
    if (TraitsOf(label).healsHp && AnyAlly(skill, isHurt)) return true;
    // Other healing skills are not listed for their cure alone; they need a hurt ally.
    return (IsPureCure(label) || label == SKILL_012_ARCHER_HERB) && CanCure(skill);
}

bool IsConsidered(const db::Skill& skill) {
    const CharacterInfo& actor = Actor();
    // Only members have a switch for each skill. Enemies consider all they know.
    if (IsMember(actor) && !At(actor.saveParam.aiUseSkill, skill.SkillLabel)) return false;
    // An enemy never hits the whole side with the same skill twice in a row.
    if (skill.SkillLabel == actor.doubleSkill && skill.Range == RangeLabel::RANGE_05) return false;
    return MBattleSkill::TargetCheck(skill.SkillLabel, actor, nullptr, true);
}

// The tests are independent, so one skill can enter several lists: a physical skill that also
// afflicts goes to both Attack and DeBuff.
void Enlist(const db::Skill& skill) {
    BattleField& battle = CurrentBattle();
    const SkillLabel label = skill.SkillLabel;
    if (skill.ActionType == physicalAction) battle.aiSkillList_Attack.push_back(label);
    if (label == SKILL_026_MONK_RUSH) battle.aiSkillList_Attack.push_back(label);
    if (skill.ActionType == magicAction) battle.aiSkillList_Magic.push_back(label);
    if (CanDebuff(skill)) battle.aiSkillList_DeBuff.push_back(label);
    if (CanBuff(skill)) battle.aiSkillList_Buff.push_back(label);
    if (CanHeal(skill)) battle.aiSkillList_Heal.push_back(label);
    // The party's list includes the fallen, so it is longer than the standing count once somebody
    // is down. An enemy's list holds only the standing, so the two counts agree and nothing is
    // listed.
    if (label == SKILL_082_SAGE_REVIVE && battle.CountStanding(Actor().characterType) < std::ssize(battle.aiPlayerList))
        battle.aiSkillList_Resurrection.push_back(label);
    if (MBattleSkill::IsSummon(label)) battle.aiSkillList_Summon.push_back(label);
}

// The party is listed whole, the enemies only while they are alive.
void ListSide(std::vector<CharacterInfo*>& list, eCharacterType side) {
    list.clear();
    for (CharacterInfo* chara : CurrentBattle().Side(side))
        if (IsMember(*chara) || IsStanding(*chara)) list.push_back(chara);
}

}  // namespace

// Both sides must be listed and the caches cleared before the skills are examined, because Enlist
// reads them. Everything here belongs to one decision and is rebuilt for the next.
void MBattleEnemy::Initialize_AIData() {
    BattleField& battle = CurrentBattle();
    const CharacterInfo& actor = Actor();
    Options().clear();
    ListSide(battle.aiPlayerList, actor.characterType);
    ListSide(battle.aiEnemyList, Opposite(actor.characterType));
    battle.aiFuncPar = {};
    battle.aiStateChack_Player = battle.aiStateChack_Enemy = {};
    for (auto* list : battle.SkillLists()) list->clear();

    // A member ordered to attack only keeps empty skill lists; SetAIParam also clears its weights
    // for the other categories up to Escape.
    if (IsMember(actor) && actor.battleFuncParam.Type == eBattleFuncType::AI_ATK) return;
    for (const auto& known : actor.battleActiveSkillList)
        if (const db::Skill& skill = Row(known->label); IsConsidered(skill)) Enlist(skill);
}
