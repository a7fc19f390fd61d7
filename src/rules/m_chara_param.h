#pragma once

#include <array>
#include <string_view>

#include "state/character.h"
#include "tables/EnchantMagicCategoryLabel.h"
#include "tables/EnemyCategoryLabel.h"

namespace db {
struct Equip;
}

enum class CharaParamType {
    HpMax,
    MpMax,
    Atk,
    Def,
    Mat,
    Mdf,
    Hit,
    Avd,
    Spd,
    Luk,
    Crt,
    Grd,
    // Resistances: 100 is neutral, 200 blocks.
    RegiObje,
    RegiFire,
    RegiWater,
    RegiWind,
    RegiDark,
    RegiSirn,
    RegiPoiz,
    RegiPara,
    RegiDead,
    RegiMind,
    BossFlag,
    Max
};

// Characters: their statistics, skills and growth.
namespace MCharaParam {

// Statistics in effect. They are computed at every call, so a change shows in the next one. Def and Mdf can be 0 or
// less: a caller that divides by them must use at least 1.
int GetParam(const CharacterInfo& chara, CharaParamType type);
// Of HpMax to Luk, what level and jobs alone give.
int GetBaseParam(const CharacterInfo& chara, JobLabel main_job, JobLabel sub_job, CharaParamType type);
bool GetArmsToOneHand(const CharacterInfo& chara);                     // a one-handed weapon, and the left hand free
bool GetArmsToTwoHand(const CharacterInfo& chara);                     // a two-handed one
bool IsCategory(const CharacterInfo& chara, EnemyCategoryLabel type);  // an enemy of that kind
int GetBattleCharaNum(const CharacterInfo& chara, int max);            // alive on its side of the battle, at most `max`

// Lowers HP and MP to their maxima; never raises them. Call it after anything that may have lowered a maximum.
void CutPointsToMaxima(CharacterInfo& chara);
void FillPoints(CharacterInfo& chara);  // HP and MP to their maxima

// Status effects.
int SetTurnNum(const CharacterInfo& chara, StateLabel type, int turn);  // the turns it would last, 0 when resisted
// Applies one and returns the turns it lasts. A resisted one ends what was running. The user may be absent.
int SetState(const CharacterInfo* pUse, CharacterInfo& pTarget, StateLabel state_type, int param, int turn);

// Skills. A level of -1 is the character's own.
int GetSkill_Lv(const CharacterInfo& chara, SkillLabel label);
int GetSkill_ValA(const CharacterInfo& chara, SkillLabel label, int level = -1);
int GetSkill_ValB(const CharacterInfo& chara, SkillLabel label, int level = -1);
int GetSkill_ValC(const CharacterInfo& chara, SkillLabel label, int level = -1);
const SkillLvInfo* GetSkillInfo(const CharacterInfo& chara, SkillLabel label);  // null: never learned
bool isPassiveSkillEquip(const CharacterInfo& chara, SkillLabel label);
bool isSkillList(const CharacterInfo& chara, SkillLabel label);
void AddSkill(CharacterInfo& chara, JobLabel job);  // what a job teaches when it is taken
void AddSkill(CharacterInfo& chara, SkillLabel label, int slv);
int GetBlankPassiveSlot(const CharacterInfo& chara, SkillLabel label);  // for a passive not yet set; -1 without one
void PlayerSkillSet(CharacterInfo& chara, bool battleFlag);             // the skills usable in this battle
void SetTempSkillListToField(CharacterInfo& chara);                     // and those usable on the field

// Growth and the party.
bool AddExp(CharacterInfo& chara, int addParam);  // true when a level was gained
void InitPlayerList(bool debug);                  // everything afresh for a new game
// The jobs offered at creation, by the screen's number.
inline constexpr std::array initJob{JobLabel::JOB_01_FIGHTER, JobLabel::JOB_02_ARCHER, JobLabel::JOB_06_PRIEST,
                                    JobLabel::JOB_07_WIZARD, JobLabel::JOB_10_THIEF};
void CharaCreate(CharacterInfo& pChara, std::string_view name, int gen, int job_no, GodLabel god, int lv);
void SetInitEquip(CharacterInfo& pChara);  // puts the job's first pieces into the bag and wears them
CharacterInfo* GetForceCharaInfo(int no);  // the party's member of that number, or null
std::string_view GetNameJp(const CharacterInfo& chara);
std::string_view GetNameEn(const CharacterInfo& chara);
std::string_view GetBattleIconName(const CharacterInfo& chara);
int GetEnchanMagicMax(EnchantMagicCategoryLabel category);  // the party's best sum of that kind of rune

}  // namespace MCharaParam

// The battle's rules that statistics depend on. They work without a battle too.
namespace MBattle {

const db::Equip& GetWeaponEquip(const CharacterInfo& chara);  // bare hands when there is none
const db::Equip& GetSieldEquip(const CharacterInfo& chara);   // of the left hand
bool CheckDying(const CharacterInfo& chara);                  // at most a quarter of its HP left
bool CheckDyingMp(const CharacterInfo& chara);                // likewise for MP
bool GetStateIconCheck(StateLabel label, int turn);           // the effect has an icon and turns left

}  // namespace MBattle
