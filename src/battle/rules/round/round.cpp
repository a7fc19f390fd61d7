/*
 * Sets up a battle and prepares each round. SetUpBattle places both sides and decides who strikes
 * first, which WantsToAct later uses to hold the other side back. RoundUpkeep must run before
 * GatherActors: it clears the flags of the last round, ages states and settles falls, so the queue
 * is built from what remains. It also initializes battleFuncParam, whose Enable decides whether a
 * member joins the queue, so the party's commands belong between the two calls.
 */
#include "battle/rules/actions.h"
#include "battle/rules/common/ailments.h"
#include "engine/base/at.h"
#include "rules/m_trophy.h"
#include "tables/EnemyUnit.h"
#include "tables/SystemString.h"

using namespace BattleRules;

namespace {

// What the standing combatants of a side add up to, from a passive skill and a kind of rune.
int SideTotal(eCharacterType side, SkillLabel passive, EnchantMagicCategoryLabel runes) {
    long long total = 0;
    for (const CharacterInfo* chara : CurrentBattle().Side(side))
        if (IsStanding(*chara)) total += 0LL + PassiveA(*chara, passive) + RuneSum(*chara, runes);
    return Saturate(total);
}

bool RollFirstStrike(eCharacterType side) {
    const int stealth = SideTotal(side, SKILL_099_THIEF_PREEMPTIVE, ENCHANT_PREEMPTIVE);
    const int caution = SideTotal(Opposite(side), SKILL_019_ARCHER_CAUTION, ENCHANT_CAUTION);
    // Without skills or runes this is 80 / 10 = 8 percent. A side with 20 stealth against no
    // caution gets 10.
    return Roll(Saturate((80LL + stealth - caution) / 10));
}

// Returns whether anything was recovered.
bool Regenerate(CharacterInfo& chara) {
    // Runes and buff are summed in 64 bits and restored as one amount with one pop-up.
    const int hp = Saturate(0LL + RuneSum(chara, ENCHANT_TURN_HP) + chara.StateGetParam(BUFF_TURN_HP_HEAL));
    const int mp = Saturate(0LL + RuneSum(chara, ENCHANT_TURN_MP) + chara.StateGetParam(BUFF_TURN_MP_HEAL) +
                            PassiveA(chara, SKILL_079_ELEMENTALER_TURNMP));
    if (hp > 0) MBattle::AddDamage(chara, -hp, DamageColorType::HpDmg, "blue", false, numberGap);
    if (mp > 0) MBattle::AddDamage(chara, -mp, DamageColorType::MpDmg, "blue", false, numberGap);
    return hp > 0 || mp > 0;
}

void SufferPoison(CharacterInfo& chara, int strength) {
    // A strength of 10 with 250 HpMax costs 25 HP, whatever HP is left.
    const int damage = PercentOf(GetParam(chara, HpMax), strength);
    ChangeHp(chara, -damage);
    MBattle::DmgView(chara, damage, DamageColorType::HpDmg, "red", numberGap);
    MBattle::CharaAnimation(chara, eCharacterAnimationType::damage);
    // Set whether or not the poison fells its victim, so there is no last stand against it.
    chara.gatsNG = true;
}

// Counts an active status down. Poison also strikes in the round in which it ends.
void AgeState(CharacterInfo& chara, StateLabel state) {
    const int cureLevel = PassiveA(chara, SKILL_059_PRIEST_AUTOCLEARANCE);
    const int cureChance = PassiveB(chara, SKILL_059_PRIEST_AUTOCLEARANCE);
    CharacterStateInfo& slot = At(chara.stateList, state);
    // The attack boost does not run out with the rounds; Rush clears it when it spends it.
    if (state != BUFF_ATK_BOOST) --slot.turn;
    // The skill's first value is the level of ailments it can cure and its second the chance.
    // Setting the turns to 0 ends the state at once.
    if (IsAilment(state) && cureLevel >= CureLevelOf(state) && Roll(cureChance)) slot.turn = 0;
    // Debuffs need the higher level and get a roll of their own.
    if (cureLevel >= debuffCureLevel && Roll(cureChance) && Row(state).StateType == StateTypeLabel::DEBUFF)
        slot.turn = 0;
    // The strength is still in the slot when the turns have reached 0.
    if (state == POIZ) SufferPoison(chara, slot.param);
}

void NotifyCured(const CharacterInfo& chara) {
    const qLanguageText& what = Row(TEXT_FUNC_ABNORMAL).text;
    const qLanguageText& cured = Row(TEXT_FUNC_HEAL).text;
    View().ShowNotice({what.ja + cured.ja, what.en + cured.en}, MCharaParam::GetBattleIconName(chara));
}

void BeginRound(CharacterInfo& chara) {
    // Guarding lasts until this point, and an enemy summoned last round becomes free to act.
    chara.guard = chara.turnFunc = false;
    chara.battleFuncParam.Initialize();
    if (IsMember(chara)) View().SetBalloon(chara, false);

    // SetUpBattle never chooses Max, so nobody regenerates while its choice still stands.
    bool changed = CurrentBattle().firstAttackType == eCharacterType::Max && Regenerate(chara);
    bool cured = false;
    ForEachLabel<StateLabel>([&](StateLabel state) {
        // States that are not active are skipped, so their turns never fall below 0 here.
        if (!chara.StateCheck(state)) return;
        AgeState(chara, state);
        changed = true;
        // Asked again after ageing: the state must have ended and its bearer must still stand, so
        // death by poison brings no message of a cure.
        cured = cured || (IsAilment(state) && !chara.StateCheck(state) && IsStanding(chara));
    });
    if (cured) NotifyCured(chara);
    if (changed) MBattle::UpdateHpMp(&chara);
}

bool WantsToAct(const CharacterInfo& chara) {
    // If the other side has the first strike, this combatant sits the round out.
    if (chara.turnFunc || CurrentBattle().firstAttackType == Opposite(chara.characterType)) return false;
    return IsMember(chara) ? chara.battleFuncParam.Enable : IsStanding(chara);
}

// A copy, because enemies who fall leave their list.
std::vector<CharacterInfo*> Everybody() {
    std::vector<CharacterInfo*> all = CurrentBattle().playerList;
    all.insert(all.end(), CurrentBattle().enemyList.begin(), CurrentBattle().enemyList.end());
    return all;
}

}  // namespace

namespace MBattle {

void SetUpBattle(EnemyUnitLabel unit) {
    using enum eCharacterType;
    const db::EnemyUnit& group = Row(unit);
    const auto& levels = Game().mapMode == MAP_MODE::HARD ? group.HardLv : group.NormalLv;
    // A cell with label 0 stays empty, and each of the others is filled only if its own SetPar
    // roll succeeds.
    for (int cell = 0; cell < std::ssize(group.Enemy); ++cell)
        if (group.Enemy[cell] && Roll(group.SetPar[cell]))
            CurrentBattle().CreateEnemy(group.Enemy[cell], cell, levels[cell]);
    MTrophy::EnemyTrophyUpdate();
    for (int no = 0; no < std::ssize(Game().playerInfo); ++no)
        if (CharacterInfo* member = MCharaParam::GetForceCharaInfo(no)) CurrentBattle().CreatePlayer(*member);

    // Both sides must be in place by now, because the roll adds up the skills and runes of those
    // standing. The party rolls first and a boss battle denies the enemies their roll. Object
    // means that neither side is held back.
    if (IsOneSided() || RollFirstStrike(Player))
        CurrentBattle().firstAttackType = Player;
    else
        CurrentBattle().firstAttackType = !CurrentBattle().bossBattle && RollFirstStrike(Enemy) ? Enemy : Object;
}

void RoundUpkeep() {
    for (CharacterInfo* chara : Everybody()) {
        if (IsStanding(*chara)) BeginRound(*chara);
        // A second test and not an else, since poison in BeginRound may just have felled the
        // combatant.
        if (!IsStanding(*chara)) DeadCheck(nullptr, *chara, false);
    }
}

// The sort is stable, so at equal speed the party goes first.
void GatherActors() {
    auto& actors = CurrentBattle().activeCharaList;
    // Everybody lists the party before the enemies, which is the order that the stable sort keeps
    // between equals.
    actors = Everybody();
    std::erase_if(actors, [](const CharacterInfo* chara) { return !WantsToAct(*chara); });
    for (CharacterInfo* actor : actors) {
        const int speed = GetParam(*actor, Spd);
        // In a one-sided battle members count as having a speed of at least 99, while enemies keep
        // their own.
        actor->sortPoint = static_cast<float>(IsMember(*actor) && IsOneSided() ? std::max(speed, 99) : speed);
    }
    std::ranges::stable_sort(actors, std::greater(), &CharacterInfo::sortPoint);
}

// WantsToAct does not look at paralysis, so a paralysed combatant can be in the queue and is
// caught only by this test.
bool CheckFunc(const CharacterInfo* chara) { return chara && IsStanding(*chara) && !chara->StateCheck(PARA); }

}  // namespace MBattle
