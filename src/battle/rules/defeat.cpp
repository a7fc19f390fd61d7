#include "battle/rules/actions.h"
#include "battle/rules/common/notices.h"
#include "engine/base/at.h"
#include "rules/drops.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "tables/Enemy.h"
#include "tables/SystemStringLabel.h"

using namespace BattleRules;

namespace {

void TryLastStand(CharacterInfo& chara) {
    const long long chance =
        0LL + chara.StateGetParam(BUFF_GUTS_UP) + RuneSum(chara, ENCHANT_GUTS) + PassiveA(chara, SKILL_030_MONK_GUTS);
    if (chara.gatsNG || !Roll(Saturate(chance))) return;
    if (IsMember(chara)) View().PlayMotion(chara, eCharacterAnimationType::down, false);
    MBattle::DmgView(chara, TEXT_BATTLE_GUTS, DamageColorType::Guts, "state_up", textGap);
    MBattle::EffectView(EffectLabel::EFFECT_BTTLE_001, chara.characterType, chara);
    chara.saveParam.hpNow = 1;
    chara.muscleCount = chara.escapeCount = 0;
    chara.StateClearAll();
    chara.setGuats = true;
    chara.guard = false;
    MBattle::UpdateHpMp(&chara);
}

void FellMember(CharacterInfo& member) {
    View().PlayMotion(member, eCharacterAnimationType::down, false);
    member.muscleCount = 0;
    member.deadFlag = true;
    member.StateClearAll();
    MBattle::UpdateHpMp(&member);
    View().SetBalloon(member, false);
}

void ReturnStolenMoney(const CharacterInfo& thief) {
    if (thief.suriParam <= 0) return;
    MItem::AddMoney(thief.suriParam);
    NotifyMoney(thief.suriParam, TEXT_FUNC_STEAL_GOLD_BACK);
}

// Quests, the encyclopedia and trophies.
void RecordKill(const CharacterInfo& enemy) {
    const db::Enemy& row = Row(enemy.enemyLabel);
    if (int& kills = At(Game().questEnemy, enemy.enemyLabel); kills >= 0) kills = std::min(kills, 98) + 1;
    if (row.BossFlag) MTrophy::AddParam(TrophyTableLabel::TROPHY_TABLE_M7ADV_04, 1);
    if (row.StealDifficulty == 0) MBook::Set(enemy.enemyLabel, MBook::eBookMons::STIL);
    MTrophy::EnemyTrophyUpdate();
    ForEachLabel<EnemyCategoryLabel>([&](EnemyCategoryLabel category) {
        if (MCharaParam::IsCategory(enemy, category))
            MTrophy::AddParam(static_cast<TrophyTableLabel>(TrophyTableLabel::TROPHY_TABLE_M7ADV_13 + (category - 1)),
                              1);
    });
}

void Remove(CharacterInfo& enemy, bool hasFled) {
    enemy.deadFlag = true;
    enemy.StateClearAll();
    View().HideEnemy(enemy, hasFled);
    std::erase(CurrentBattle().enemyList, &enemy);
}

void DefeatEnemy(const CharacterInfo* killer, CharacterInfo& enemy) {
    MBook::Set(enemy.enemyLabel, MBook::eBookMons::DEAD);
    CurrentBattle().enemyDeaded = true;
    Remove(enemy, false);
    MBattle::GetDrop(killer, enemy);
    MBattle::GetExp(enemy);
    ReturnStolenMoney(enemy);
    RecordKill(enemy);
}

// In tenths of a percent.
long long DropRate(const CharacterInfo* killer, const CharacterInfo& enemy, int listed) {
    long long rate = listed;
    if (killer) {
        if (listed > 0 && IsMember(*killer)) rate += 2LL * GetParam(*killer, Luk);
        rate += 0LL + PassiveA(*killer, SKILL_110_TAMER_DROPUP) + RuneSum(*killer, ENCHANT_DROP_UP);
    }
    if (Game().mapMode == MAP_MODE::HARD) rate += GlobalDefine::BATTLE_HARD_MODE_DROP;
    if (enemy.cutOffDead) rate = Percent(rate, 100LL + enemy.cutOffDeadVal);
    return enemy.boost == 1 ? 2 * rate : rate;
}

// A blow far beyond the enemy's HP may yield two or three pieces.
int RollPieces(const CharacterInfo& enemy) {
    const int hpMax = GetParam(enemy, HpMax);
    if (!Roll(std::clamp(Divide(10LL * enemy.hpOver, hpMax), 0, 50))) return 1;
    return Roll(100 - Divide(25LL * enemy.hpOver, hpMax)) ? 2 : 3;
}

int AverageSpeed(eCharacterType side) {
    long long sum = 0;
    for (const CharacterInfo* chara : CurrentBattle().Side(side))
        if (IsStanding(*chara)) sum += GetParam(*chara, Spd);
    return Divide(sum, CurrentBattle().CountStanding(side));
}

}  // namespace

namespace MBattle {

void DeadCheck(const CharacterInfo* actor, CharacterInfo& chara, bool action) {
    const bool settledBefore = chara.deadFlag && !IsStanding(chara);
    if (!settledBefore) {
        if (action && !IsStanding(chara)) TryLastStand(chara);
        if (!IsStanding(chara)) IsMember(chara) ? FellMember(chara) : DefeatEnemy(actor, chara);
        if (action && IsMember(chara)) View().DeactivateStatusWindow(chara);
    }
    chara.gatsNG = false;
}

void RemoveFledEnemy(CharacterInfo& enemy) {
    enemy.saveParam.hpNow = 0;
    Remove(enemy, true);
}

void GetDrop(const CharacterInfo* killer, const CharacterInfo& enemy) {
    using enum MBook::eBookMons;
    constexpr std::array bookBits{DROP1, DROP2, DROP3};
    const db::Enemy& row = Row(enemy.enemyLabel);
    for (std::size_t slot = 0; slot < bookBits.size(); ++slot) {
        if (!Roll(Saturate(DropRate(killer, enemy, row.DropPar[slot]) / 10))) continue;
        DropItemInfo goods = DropOf(row, slot);
        if (goods.label_id == 0) continue;
        if (row.DropParts[slot]) goods.num = RollPieces(enemy);
        MBook::Set(enemy.enemyLabel, bookBits[slot]);
        AddTo(CurrentBattle().dropItemList, goods);
    }
    MTrophy::EnemyTrophyUpdate();
}

void GetExp(const CharacterInfo& enemy) {
    CurrentBattle().dropExp =
        Saturate(CurrentBattle().dropExp + Row(enemy.enemyLabel).Exp * (enemy.boost == 1 ? 5LL : 1LL));
}

bool EscCheck(int bonus) {
    const CharacterInfo& actor = *CurrentBattle().activeChara;
    if (IsMember(actor) && IsOneSided()) return true;
    const int surprise = IsMember(actor) && CurrentBattle().firstAttackType == eCharacterType::Player ? 30 : 0;
    const long long pace =
        0LL + AverageSpeed(actor.characterType) + GetParam(actor, Spd) / 2 + GetParam(actor, Luk) / 5;
    const int lead = Divide(pace * 20, AverageSpeed(Opposite(actor.characterType)));
    return Roll(std::clamp(Saturate(0LL + bonus + surprise + RuneSum(actor, ENCHANT_ESCAPE) + lead), 30, 100));
}

}  // namespace MBattle
