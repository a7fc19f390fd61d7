// The entry to all skill effects, and the few of them that take time.

#include "battle/rules/common/damage.h"
#include "battle/rules/common/notices.h"
#include "battle/rules/effects/special.h"
#include "battle/rules/skill_rules.h"
#include "engine/base/at.h"
#include "rules/m_book.h"
#include "rules/m_trophy.h"
#include "tables/Effect.h"
#include "tables/Enemy.h"
#include "tables/Skill.h"
#include "tables/SystemStringLabel.h"

using namespace BattleRules;
using namespace BattleRules::Effects;

namespace {

// Returns the damage dealt.
int StrikeAgain(const Cast& cast) {
    // Damage is worked out anew for each follow-up blow, so the hits of one skill can differ.
    SystemStringLabel label{};
    int damage = MBattleSkill::GetDamage(cast.user, cast.target, cast.skill.SkillLabel, false, label);
    // The damage that was handed to TargetFunc gates the critical roll: if it was 0, no follow-up
    // blow can be critical.
    const bool critical = cast.damage >= 1 && Roll(GetParam(cast.user, Crt));
    if (critical) {
        View().Shake();
        // Set before the damage lands, so a critical follow-up rules out a last stand against it.
        cast.target.gatsNG = true;
        damage = Saturate(2LL * damage);
    }
    MBattle::AddDamage(cast.target, damage, DamageColorType::HpDmg, "red", true, numberGap, critical, label);
    return damage;
}

// The Cast comes by value because the coroutine suspends between hits and needs its own copy in
// its frame. A landed hit takes four frames and a miss two, since the miss skips the second wait.
Routine FollowUpHits(Cast cast, int hits) {
    long long total = 0;
    for (int hit = 0; hit < hits; ++hit) {
        MBattle::EffectView(cast.skill.EffectFunc[2], cast.user.characterType, cast.target);
        co_await WaitFrames{2};
        if (!Roll(MBattle::GetHitType0(cast.user, cast.target))) {
            MBattle::ShowMiss(cast.target);
            continue;
        }
        total += StrikeAgain(cast);
        co_await WaitFrames{2};
    }
    // The hits are recorded as one sum, added up in 64 bits and saturated only here. If they all
    // miss, 0 is recorded.
    RecordDamage(cast.user, cast.target, Saturate(total));
}

Routine Rush(Cast cast) {
    co_await FollowUpHits(cast, cast.user.muscleCount);
    // Count and boost are spent only after the last hit, so they still stand while the blows are
    // worked out. AgeState never counts this boost down, so it has to be ended here.
    cast.user.muscleCount = 0;
    cast.user.StateClear(BUFF_ATK_BOOST);
}

Routine InstantDeath(Cast cast, Chance chance) {
    constexpr auto effect = EffectLabel::EFFECT_BTTLE_039;
    // A resistant target ends the effect silently, whereas a failed roll shows a miss.
    if (ResistsDeath(cast.target)) co_return;
    if (!Roll(chance.Against(cast, RegiDead))) co_return MBattle::ShowMiss(cast.target);
    MBattle::EffectView(effect, cast.target.characterType, cast.target);
    // The target collapses only after the effect's full running time.
    co_await WaitSeconds{Row(effect).MaxTime};
    Collapse(cast.target);
}

// Also called for an enemy with nothing to steal, so its book entry is completed as well.
void MarkRobbed(CharacterInfo& enemy) {
    MBook::Set(enemy.enemyLabel, MBook::eBookMons::STIL);
    enemy.stilItemHave = false;
    MTrophy::EnemyTrophyUpdate();
}

// A label of 0 means no goods of that kind. The three are independent, so one theft can bring up
// to three things.
void TakeStolenGoods(const db::Enemy& row) {
    if (row.StealItem) MItem::AddItem(ITEM_TYPE::ITEM, row.StealItem, 1);
    if (row.StealParts) MItem::AddItem(ITEM_TYPE::PARTS, row.StealParts, 1);
    if (row.StealRune) MItem::AddItem(ITEM_TYPE::RUNE, row.StealRune, 1);
}

Routine WaitForDialog() {
    while (View().IsDialogOpen()) co_await NextFrame();
}

Routine Steal(Cast cast) {
    const db::Enemy& row = Row(cast.target.enemyLabel);
    if (row.StealDifficulty == 0) {
        Notify(TEXT_FUNC_STOLEN_NOTHING);
        co_return MarkRobbed(cast.target);
    }
    if (!cast.target.stilItemHave) co_return Notify(TEXT_FUNC_STOLEN);
    // StealDifficulty is the base chance, so a higher value makes theft easier: 30 with a valA of
    // 10 and runes worth 5 gives 45 percent.
    const int chance = row.StealDifficulty + cast.valA + RuneSum(cast.user, ENCHANT_STEAL_UP);
    if (!Roll(IsMember(cast.user) && IsOneSided() ? 100 : chance)) co_return MBattle::ShowMiss(cast.target);

    // Settled before the first wait, so the enemy already counts as robbed while dialogs are open.
    MarkRobbed(cast.target);
    co_await WaitForDialog();  // the back key may have opened one during the action
    View().ShowStolenGoods(row.EnemyLabel, [&row] { TakeStolenGoods(row); });
    // Lets a frame pass before the view is asked whether the dialog is open.
    co_await NextFrame();
    co_await WaitForDialog();
}

// The encyclopedia knows everything about the enemy only while the panel is open.
Routine Library(Cast cast) {
    using enum MBook::eBookMons;
    const EnemyLabel enemy = cast.target.enemyLabel;
    // Must be read before the loop below sets the bits, as this copy is what restores them.
    const int known = At(Game().wikiEnemyList, enemy);
    for (const auto bit : {ENCNT, DEAD, DROP1, DROP2, DROP3, STIL}) MBook::Set(enemy, bit);
    View().OpenLibrary(cast.target);
    do co_await NextFrame();
    while (View().IsLibraryOpen());
    At(Game().wikiEnemyList, enemy) = known;
}

// The new enemy appears on the cell that the AI chose, and first acts in the next round.
void Summon(const CharacterInfo& user, SkillLabel skill) {
    BattleField& battle = CurrentBattle();
    const auto label = static_cast<EnemyLabel>(MCharaParam::GetSkill_ValA(user, skill));
    // Cells are numbered row by row: column 2 in row 1 is cell 2 + 3 * 1 = 5.
    CharacterInfo* summoned = battle.CreateEnemy(label, battle.AITargetX + 3 * battle.AITargetY, user.saveParam.lv);
    if (!summoned) return;
    // WantsToAct passes over a combatant with this flag, and BeginRound clears it.
    summoned->turnFunc = true;
    ++battle.recallNum;
}

Routine RunSteps(Cast cast) {
    // Steps run in order and the first one to return false ends the effect. Nothing here waits.
    for (const Step& step : StepsOf(cast.skill.SkillLabel))
        if (!step.run(cast)) co_return;
}

// Not a coroutine itself: it picks one and hands it a copy of the cast. A random number of hits is
// drawn here, once, before the first blow.
Routine EffectOf(const Cast& cast) {
    switch (cast.skill.SkillLabel) {
        case SKILL_026_MONK_RUSH:
            return Rush(cast);
        case SKILL_105_TAMER_WOODPECKER:
        case SKILL_182_ENEMY_RANDOMRAGE:
            return FollowUpHits(cast, Draw(cast.valB, cast.valC + 1));
        case SKILL_136_NINJA_ASSASSINARTS:
        case SKILL_205_ENEMY_NEUROTOXIN:
        case SKILL_238_ENEMY_DEATHFANG:
        case SKILL_252_ENEMY_NECKCUT:
            return InstantDeath(cast, Fixed(ValA));
        case SKILL_228_ENEMY_DEATHSONG:
        case SKILL_241_ENEMY_DEATH:
            return InstantDeath(cast, Magic(ValA));
        case SKILL_091_THIEF_STEAL:
            return Steal(cast);
        case SKILL_101_TAMER_LIBRARY:
            return Library(cast);
        default:
            return RunSteps(cast);
    }
}

}  // namespace

Routine MBattleSkill::TargetFunc(const db::Skill& pSkill, CharacterInfo& pUse, CharacterInfo* pTarget, int dmg) {
    // Comes before the null check because a summoning skill needs no target.
    if (IsSummon(pSkill.SkillLabel)) co_return Summon(pUse, pSkill.SkillLabel);
    if (!pTarget) co_return;
    const int level = MCharaParam::GetSkill_Lv(pUse, pSkill.SkillLabel);
    // The value tables start at level 1, which reads index 0, so the level must be at least 1.
    const Cast cast{pSkill, pUse, *pTarget, dmg, pSkill.ValA[level - 1], pSkill.ValB[level - 1], pSkill.ValC[level - 1],
                    level};
    co_await EffectOf(cast);
}
