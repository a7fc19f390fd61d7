#pragma once

#include "battle/rules/common/terms.h"
#include "tables/SystemStringLabel.h"

// Blindness, silence, poison and paralysis, and their cures.
namespace BattleRules {

struct Ailment {
    StateLabel state;
    CharaParamType resistance;
    SystemStringLabel hitText, blockedText;
    ItemLabel remedy, powder;
};

// A cure of level n lifts the first n of these. From `debuffCureLevel` on it also lifts every debuff.
inline constexpr std::array<Ailment, 4> ailments{{
    {DARK, RegiDark, TEXT_BATTLE_DARKNESS_HIT, TEXT_BATTLE_DARKNESS_BLOCK, ITEM_EYE_DROPS, ITEM_BLINDNESS_POWDER},
    {SIRN, RegiSirn, TEXT_BATTLE_SILENCE_HIT, TEXT_BATTLE_SILENCE_BLOCK, ITEM_THROAT_TROCHE, ITEM_SILENCE_POWDER},
    {POIZ, RegiPoiz, TEXT_BATTLE_POISON_HIT, TEXT_BATTLE_POISON_BLOCK, ITEM_ANTIDOTE, ITEM_POISON_POWDER},
    {PARA, RegiPara, TEXT_BATTLE_PARALYZE_HIT, TEXT_BATTLE_PARALYZE_BLOCK, ITEM_PALA_NEUTRALIZER,
     ITEM_PARALYSIS_POWDER},
}};
inline constexpr int ailmentCureLevel = 4;
inline constexpr int debuffCureLevel = 5;

constexpr bool IsAilment(StateLabel state) { return state >= DARK && state <= PARA; }
constexpr int CureLevelOf(StateLabel ailment) { return ailment - DARK + 1; }
constexpr const Ailment& AilmentOf(StateLabel ailment) { return ailments[static_cast<std::size_t>(ailment - DARK)]; }

// How much a cure of that level would do: 1 to 4 for each ailment, 1 for each debuff.
int CureScore(const CharacterInfo& target, int level);
void Cure(CharacterInfo& target, int level);

int AilmentTurns(const CharacterInfo& target, StateLabel ailment);
int AilmentStrength(const CharacterInfo& target, StateLabel ailment);
void ShowBlocked(CharacterInfo& target, SystemStringLabel text);
void ShowAilment(CharacterInfo& target, StateLabel ailment);

// Returns false when the roll failed. Otherwise a text has said that the ailment landed or was blocked.
bool TryInflict(const CharacterInfo& user, CharacterInfo& target, StateLabel ailment, int turns, int chance);

}  // namespace BattleRules
