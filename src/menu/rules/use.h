#pragma once

#include <vector>

#include "tables/all_tables.h"

struct CharacterInfo;

// What items and skills do outside battle. Members are named by their party position.
namespace MenuRules {

// The positions of the members on whom something took effect. Empty: it was refused and nothing was spent.
using Affected = std::vector<int>;

// Only bottles, the revival potion and tomes have an effect here; no other item is ever accepted.
bool CanUseItem(ItemLabel item, int position);
bool CheckItemUse(ItemLabel item);  // on anybody
// Applies the item and removes one from the bag. A large bottle reaches every member who can take it.
Affected UseItem(ItemLabel item, int position);

// The skill is not passive, is allowed outside battle and is affordable. Whether anybody needs it is not considered.
bool IsUsableHere(SkillLabel skill, const CharacterInfo& user);
bool CanUseSkill(SkillLabel skill, const CharacterInfo& user, int position);
bool HasSkillTarget(SkillLabel skill, const CharacterInfo& user);
// Spends the user's MP. Only the heals and the revival have an effect, so the table allows no other skill here.
Affected UseSkill(SkillLabel skill, CharacterInfo& user, int position);

}  // namespace MenuRules
