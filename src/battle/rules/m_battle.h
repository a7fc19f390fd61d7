#pragma once

#include <string_view>

#include "battle/rules/battle_field.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "tables/EffectLabel.h"

namespace db {
struct Skill;
}

// The rules that every battle action shares. Chances are in percent and may be outside 0 to 100.
namespace MBattle {

int GetHitType0(const CharacterInfo& attacker, const CharacterInfo& defender);  // of a physical blow
int GetStateHit(int chance, const CharacterInfo& defender);                     // of an ailment from a weapon's rune
// The chance of a status effect against a resistance. Type 2 scales with the user's Mat against the target's Mdf.
int GetHitType2(const CharacterInfo& user, const CharacterInfo& target, CharaParamType resistance, int value);
int GetHitType3(const CharacterInfo& user, const CharacterInfo& target, CharaParamType resistance, int value);
// The expected damage of a normal attack, without spread, critical hit or guard. `label` names the resistance.
int GetAIAttackDmg(const CharacterInfo& attacker, const CharacterInfo& defender, SystemStringLabel& label);

// Takes HP (HpDmg) or MP (MpDmg), or restores them for a negative amount, and shows the number. Other colours only show
// it. The caller runs DeadCheck afterwards.
void AddDamage(CharacterInfo& chara, int dmg, DamageColorType color, std::string_view animation, bool playDamage,
               float delay, bool critical = false, SystemStringLabel add_label = {});
DamageColorType GetDmgColor(int dmg, DamageColorType base);
void SetDying(CharacterInfo& chara);  // leaves a quarter of its HP
// Settles the fall of a combatant without HP: the last stand (only after an `action`), rewards and bookkeeping. A
// defeated enemy leaves enemyList. `actor` may be null.
void DeadCheck(const CharacterInfo* actor, CharacterInfo& chara, bool action);

void GetDrop(const CharacterInfo* killer, const CharacterInfo& enemy);  // into dropItemList
void GetExp(const CharacterInfo& enemy);                                // into dropExp
bool EscCheck(int bonus);                                               // rolls the escape of activeChara

// Shorthands for the battle's view. `delay` is the gap before the combatant's next pop-up.
void UpdateHpMp(CharacterInfo* chara);
void DmgView(CharacterInfo& chara, int amount, DamageColorType color, std::string_view animation, float delay,
             bool critical = false, SystemStringLabel add_label = {});
void DmgView(CharacterInfo& chara, SystemStringLabel text, DamageColorType color, std::string_view animation,
             float delay, bool critical = false, SystemStringLabel add_label = {});
void ShowMiss(CharacterInfo& chara);
int GetDmgViewCount(const CharacterInfo* chara = nullptr);
void CharaAnimation(CharacterInfo& chara, eCharacterAnimationType motion);
void EffectView(EffectLabel effect, eCharacterType side, const CharacterInfo& target, bool isHeard = true);

// The battle's target list.
void SetTargetList(const CharacterInfo& user);  // its standing opponents
// Appends those on a cell whom the AI would use the skill on.
void SetSkillTargetCharaList(const db::Skill& skill, const CharacterInfo& user, int x, int y, TARGET_TYPE side);
CharacterInfo* GetTargetCharaToPosition(int x, int y);
// Returns the standing combatant on a cell or, with `revival`, the fallen one.
CharacterInfo* GetCharaToPosition(int x, int y, TARGET_TYPE side, bool revival);

// Where the cursor starts, as an index into the target list. (now_x, now_y) is the cell aimed at last.
int GetHpParMinTarget(int now_x, int now_y);
int GetSkillInitTarget(const CharacterInfo& user, SkillLabel skill, int now_x, int now_y);
int GetItemInitTarget(ItemLabel item, int now_x, int now_y);

}  // namespace MBattle
