#include "engine/base/at.h"
#include "ports/battle.h"
#include "rules/character_terms.h"
#include "rules/game.h"
#include "rules/growth.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/runes_in_effect.h"
#include "rules/weapon_mastery.h"
#include "tables/Enemy.h"
#include "tables/Equip.h"
#include "tables/Item.h"
#include "tables/Job.h"
#include "tables/State.h"

using namespace Rules;
using enum CharaParamType;
using Rune = EnchantMagicCategoryLabel;

namespace {

// The columns that a statistic grows by.
struct GrowthColumns {
    std::array<int, 2> db::Job::*init, db::Job::*limit;
    std::array<float, 2> db::Job::* type;
    float db::Job::* sub;
    int db::Enemy::*enemyInit, db::Enemy::*enemyLimit;
    float db::Enemy::* enemyType;
};

#define COLUMNS(Name)                                                                           \
    GrowthColumns {                                                                             \
        &db::Job::Init##Name, &db::Job::Limit##Name, &db::Job::Type##Name, &db::Job::Sub##Name, \
            &db::Enemy::Init##Name, &db::Enemy::Limit##Name, &db::Enemy::Type##Name             \
    }
constexpr std::array growthColumns{COLUMNS(HP),  COLUMNS(MP),  COLUMNS(ATK), COLUMNS(DEF), COLUMNS(MAT),
                                   COLUMNS(MDF), COLUMNS(HIT), COLUMNS(AVD), COLUMNS(SPD), COLUMNS(LUK)};
#undef COLUMNS

// What moves a statistic of battle, apart from what moves them all.
struct Terms {
    std::array<int, 2> db::Equip::* equip;
    Rune rune, dyingRune;                        // the latter only in a battle
    std::array<StateLabel, 3> states;            // percent
    std::array<SkillLabel, 3> rowPassive{};      // percent, in the front, middle and back row
    SkillLabel dyingPassive = SkillLabel::NONE;  // percent
};

constexpr std::array<Terms, 8> terms{{
    {&db::Equip::EquipATK,
     Rune::ENCHANT_ATK_UP,
     Rune::ENCHANT_DYING_ATK,
     {StateLabel::BUFF_ATK_P_UP, StateLabel::DEBUFF_ATK_P_DW},
     {SkillLabel::SKILL_050_SAMURAI_FRONTATKUP, SkillLabel::SKILL_130_DANCER_MIDDLEATKUP,
      SkillLabel::SKILL_020_ARCHER_BACKSATKUP},
     SkillLabel::SKILL_281_ENEMY_DYINGATKUP},
    {&db::Equip::EquipDEF,
     Rune::ENCHANT_DEF_UP,
     Rune::ENCHANT_DYING_DEF,
     {StateLabel::BUFF_DEF_P_UP, StateLabel::DEBUFF_DEF_P_DW},
     {SkillLabel::SKILL_040_KNIGHT_FRONTDEFUP},
     SkillLabel::SKILL_282_ENEMY_DYINGDEFUP},
    {&db::Equip::EquipMAT,
     Rune::ENCHANT_MAT_UP,
     Rune::ENCHANT_DYING_MAT,
     {StateLabel::BUFF_MAT_P_UP, StateLabel::DEBUFF_MAT_P_DW}},
    {&db::Equip::EquipMDF,
     Rune::ENCHANT_MDF_UP,
     Rune::ENCHANT_DYING_MDF,
     {StateLabel::BUFF_MDF_P_UP, StateLabel::DEBUFF_MDF_P_DW}},
    {&db::Equip::EquipHIT,
     Rune::ENCHANT_HIT_UP,
     Rune::ENCHANT_DYING_HIT,
     {StateLabel::BUFF_HIT_P_UP, StateLabel::MOMENT_HIT_P, StateLabel::DEBUFF_HIT_P_DW}},
    {&db::Equip::EquipAVD,
     Rune::ENCHANT_AVD_UP,
     Rune::ENCHANT_DYING_AVD,
     {StateLabel::BUFF_AVD_P_UP, StateLabel::DEBUFF_AVD_P_DW},
     {SkillLabel::SKILL_140_NINJA_FRONTAVDUP},
     SkillLabel::SKILL_283_ENEMY_DYINGAVDUP},
    {&db::Equip::EquipSPD,
     Rune::ENCHANT_SPD_UP,
     Rune::ENCHANT_DYING_SPD,
     {StateLabel::BUFF_SPD_P_UP, StateLabel::DEBUFF_SPD_P_DW}},
    {&db::Equip::EquipLUK, Rune::ENCHANT_LUK_UP, Rune::NONE, {StateLabel::BUFF_LUK_P_UP}},
}};

int GetBase(const CharacterInfo& chara, CharaParamType type) {
    return MCharaParam::GetBaseParam(chara, chara.saveParam.mainJob, chara.saveParam.subJob, type);
}

// The row in battle: 0 in front, 2 at the back. A character without a cell counts as in front.
std::size_t BattleRow(const CharacterInfo& chara) {
    int row = 1;
    if (chara.characterType == eCharacterType::Player)
        row = MFunc::GetFormationMapPos(Game().selectFormation, chara.saveParam.fID + 1) / 3;
    if (chara.characterType == eCharacterType::Enemy) row = chara.BtlPosY;
    return static_cast<std::size_t>(std::clamp(row, 0, 2));
}

// A column of a worn piece; mastered pieces have better numbers.
int OfPiece(const CharacterInfo& chara, const db::Equip& row, std::array<int, 2> db::Equip::* column) {
    const bool mastered = chara.characterType != eCharacterType::Enemy && MItem::GetProficiencyNo(row.EquipLabel) == 1;
    return (row.*column)[mastered];
}

long long OfPieces(const CharacterInfo& chara, std::array<int, 2> db::Equip::* column) {
    long long sum = 0;
    for (const EquipInfo& piece : chara.saveParam.equip)
        if (piece.label) sum += OfPiece(chara, Row(piece.label), column);
    return sum;
}

// The tomes are in the order of the statistics that they raise.
long long OfTomes(const CharacterInfo& chara, CharaParamType type) {
    const int index = static_cast<int>(type);
    return 1LL * chara.saveParam.boostItemNum[index] *
           Row(static_cast<ItemLabel>(ItemLabel::ITEM_TOME_HP + index)).ValA;
}

long long PercentTotal(const CharacterInfo& chara, CharaParamType type, const Terms& term, const RunesInEffect& runes) {
    long long percent =
        0LL + StateParam(chara, StateLabel::BUFF_ALL_P_UP) + StateParam(chara, StateLabel::DEBUFF_ALL_P_DW);
    for (const StateLabel state : term.states) percent += StateParam(chara, state);
    percent += PassiveA(chara, term.rowPassive[BattleRow(chara)]);

    const long long dying =
        0LL + (chara.battleNo >= 0 ? runes.ValueA(term.dyingRune) : 0) + PassiveA(chara, term.dyingPassive);
    if (dying != 0 && MBattle::CheckDying(chara)) percent += dying;

    constexpr auto support = SkillLabel::SKILL_285_ENEMY_BOSSSUPPORT;
    if (MCharaParam::isPassiveSkillEquip(chara, support))
        percent += MCharaParam::GetSkill_ValA(chara, support, MCharaParam::GetBattleCharaNum(chara, 5));
    if (type == Avd)
        percent -= chara.StateCheck(StateLabel::PARA) ? 50 : 0;
    else
        percent += chara.boost == 1 ? 50 : 0;
    return percent;
}

// What the mastery of the weapon in the hand gives to ATK (the first value) and MAT (the second).
long long OfWeaponMastery(const CharacterInfo& chara, CharaParamType type, const RunesInEffect& runes) {
    const db::Equip& weapon = MBattle::GetWeaponEquip(chara);
    if (weapon.EquipLabel == EquipLabel::EQUIP_NOWEAPON ||
        weapon.EquipCategory == EquipCategoryLabel::EQUIP_CATEGORY_SHIELD)
        return 0;
    const auto [passive, rune] = MasteryOf(weapon.EquipCategory);
    return type == Atk ? 0LL + PassiveA(chara, passive) + runes.ValueA(rune)
                       : 0LL + PassiveB(chara, passive) + runes.ValueB(rune);
}

// ATK to LUK.
int BattleStatistic(const CharacterInfo& chara, CharaParamType type) {
    const Terms& term = terms[static_cast<std::size_t>(type) - static_cast<std::size_t>(Atk)];
    const RunesInEffect runes(chara);
    long long flat = OfPieces(chara, term.equip) + OfTomes(chara, type) + runes.ValueA(term.rune) +
                     runes.ValueA(Rune::ENCHANT_PARAMETER_UP);
    if (type == Atk || type == Mat) flat += OfWeaponMastery(chara, type, runes);
    if (type == Atk && MCharaParam::GetArmsToOneHand(chara))
        flat += PassiveA(chara, SkillLabel::SKILL_009_FIGHTER_HOLDING);
    if (type == Luk) flat += PassiveA(chara, SkillLabel::SKILL_100_THIEF_LUKUP);
    return Saturate(Percent(GetBase(chara, type), 100 + PercentTotal(chara, type, term, runes)) + flat);
}

int Speed(const CharacterInfo& chara) {
    const int speed = std::max(10, BattleStatistic(chara, Spd));
    return Ports::Battle::battleIsOn() ? Saturate(speed + Percent(speed, chara.battleSpeed)) : speed;
}

// Most HP or MP.
int MostPoints(const CharacterInfo& chara, CharaParamType type) {
    const RunesInEffect runes(chara);
    long long points = Percent(GetBase(chara, type), chara.boost == 1 ? 150 : 100) + OfTomes(chara, type) +
                       runes.ValueA(type == HpMax ? Rune::ENCHANT_HP_UP : Rune::ENCHANT_MP_UP) +
                       runes.ValueA(Rune::ENCHANT_HPMP_UP);
    if (type == MpMax && BattleRow(chara) == 2) points += PassiveA(chara, SkillLabel::SKILL_090_SAGE_BACKSMPUP);
    return Saturate(points);
}

int Critical(const CharacterInfo& chara) {
    return Saturate(OfPieces(chara, &db::Equip::EquipCRT) + MItem::GetMagicParamValueA(chara, Rune::ENCHANT_CRT_UP) +
                    BattleStatistic(chara, Luk) / 10 + StateParam(chara, StateLabel::BUFF_CRT_UP) +
                    PassiveA(chara, SkillLabel::SKILL_139_NINJA_CRTUP));
}

int Guard(const CharacterInfo& chara) {
    const db::Equip& shield = MBattle::GetSieldEquip(chara);
    if (!shield.EquipLabel) return 0;
    return Saturate(0LL + OfPiece(chara, shield, &db::Equip::EquipGRD) +
                    MItem::GetMagicParamValueA(chara, Rune::ENCHANT_GRD_UP) +
                    PassiveA(chara, SkillLabel::SKILL_038_KNIGHT_SHIELDMASTERY));
}

bool IsLeftHandFree(const CharacterInfo& chara) { return !MBattle::GetSieldEquip(chara).EquipLabel; }

bool HoldsWeapon(const CharacterInfo& chara, bool twoHanded) {
    const db::Equip& weapon = MBattle::GetWeaponEquip(chara);
    return weapon.EquipLabel != EquipLabel::EQUIP_NOWEAPON && weapon.TwoHand == twoHanded;
}

}  // namespace

namespace MCharaParam {

int GetParam(const CharacterInfo& chara, CharaParamType type) {
    switch (type) {
        case HpMax:
        case MpMax:
            return MostPoints(chara, type);
        case Spd:
            return Speed(chara);
        case Crt:
            return Critical(chara);
        case Grd:
            return Guard(chara);
        case BossFlag:
            return chara.characterType == eCharacterType::Enemy && Row(chara.enemyLabel).BossFlag;
        default:
            if (type >= Atk && type <= Luk) return BattleStatistic(chara, type);
            return type >= RegiObje && type <= RegiMind ? Resistance(chara, type) : 0;
    }
}

int GetBaseParam(const CharacterInfo& chara, JobLabel main_job, JobLabel sub_job, CharaParamType type) {
    if (type < HpMax || type > Luk) return 0;
    const GrowthColumns& column = growthColumns[static_cast<std::size_t>(type)];
    if (chara.characterType == eCharacterType::Enemy) {
        const auto& row = Row(chara.enemyLabel);
        return GrowthAt({row.*column.enemyInit, row.*column.enemyLimit, row.*column.enemyType}, 1, chara.saveParam.lv);
    }
    if (chara.characterType != eCharacterType::Player) return 0;
    const auto& row = Row(main_job);
    const int gen = chara.saveParam.gen;
    const float factor = sub_job ? Row(sub_job).*column.sub : 1;
    return GrowthAt({At(row.*column.init, gen), At(row.*column.limit, gen), At(row.*column.type, gen)}, factor,
                    chara.saveParam.lv);
}

bool GetArmsToOneHand(const CharacterInfo& chara) { return HoldsWeapon(chara, false) && IsLeftHandFree(chara); }
bool GetArmsToTwoHand(const CharacterInfo& chara) { return HoldsWeapon(chara, true) && IsLeftHandFree(chara); }

bool IsCategory(const CharacterInfo& chara, EnemyCategoryLabel type) {
    if (chara.characterType != eCharacterType::Enemy) return false;
    const auto& kinds = Row(chara.enemyLabel).EnemyCategory;
    return kinds[0] == type || kinds[1] == type;
}

int GetBattleCharaNum(const CharacterInfo& chara, int max) {
    return Ports::Battle::battleIsOn() ? std::min(max, Ports::Battle::standing(chara.characterType)) : 0;
}

}  // namespace MCharaParam

namespace MBattle {

const db::Equip& GetWeaponEquip(const CharacterInfo& chara) {
    const EquipLabel label = chara.saveParam.equip[static_cast<std::size_t>(EquipParts::RHnd)].label;
    return Row(label ? label : EquipLabel::EQUIP_NOWEAPON);
}
const db::Equip& GetSieldEquip(const CharacterInfo& chara) {
    return Row(chara.saveParam.equip[static_cast<std::size_t>(EquipParts::LHnd)].label);
}
bool CheckDying(const CharacterInfo& chara) {
    return Percent(MCharaParam::GetParam(chara, HpMax), 25) >= chara.saveParam.hpNow;
}
bool CheckDyingMp(const CharacterInfo& chara) {
    return Percent(MCharaParam::GetParam(chara, MpMax), 25) >= chara.saveParam.mpNow;
}
bool GetStateIconCheck(StateLabel label, int turn) {
    return label != StateLabel::NONE && turn > 0 && !Row(label).IconName.empty();
}

}  // namespace MBattle
