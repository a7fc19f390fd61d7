#pragma once

#include <algorithm>
#include <array>

#include "battle/rules/battle_field.h"
#include "battle/rules/battle_view.h"
#include "battle/rules/m_battle.h"
#include "ports/system.h"
#include "rules/action_kinds.h"
#include "rules/character_terms.h"
#include "rules/game.h"
#include "rules/numbers.h"
#include "rules/runes_in_effect.h"
#include "tables/ElementTypeLabel.h"
#include "tables/State.h"

// The vocabulary of the battle rules' source files.
namespace BattleRules {

// Labels carry their kind in their names, so the tables of rules write them without a prefix.
using namespace values_of_ElementTypeLabel;
using namespace values_of_EnchantMagicCategoryLabel;
using namespace values_of_EnemyCategoryLabel;
using namespace values_of_ItemLabel;
using namespace values_of_SkillLabel;
using namespace values_of_StateLabel;
using namespace values_of_SystemStringLabel;
using namespace Rules;
using enum CharaParamType;
using MCharaParam::GetParam;

// Seconds until a combatant's next pop-up, after a number and after a text.
inline constexpr float numberGap = GlobalDefine::BATTLE_DMG_WAIT_TIME;
inline constexpr float textGap = GlobalDefine::BATTLE_STATE_WAIT_TIME;

inline BattleField& CurrentBattle() { return *BattleField::I(); }
inline BattleView& View() { return CurrentBattle().view; }

inline bool Roll(int percent) { return Game().random.CheckRandomPercent(percent); }
inline int Draw(int min, int max) { return Game().random.GetRange(min, max); }

inline bool IsMember(const CharacterInfo& chara) { return chara.characterType == eCharacterType::Player; }
inline bool IsEnemy(const CharacterInfo& chara) { return chara.characterType == eCharacterType::Enemy; }
inline bool IsStanding(const CharacterInfo& chara) { return chara.saveParam.hpNow > 0; }
inline bool IsAt(const CharacterInfo& chara, int x, int y) { return chara.BtlPosX == x && chara.BtlPosY == y; }
inline eCharacterType Opposite(eCharacterType side) {
    return side == eCharacterType::Enemy ? eCharacterType::Player : eCharacterType::Enemy;
}

// Statistics can be 0 or less, so every divisor counts as at least 1.
constexpr int Divide(long long value, long long divisor) { return Saturate(value / std::max(divisor, 1LL)); }
constexpr int PercentOf(long long value, long long percent) { return Saturate(Percent(value, percent)); }

inline int HpPercent(const CharacterInfo& chara) {
    return Divide(100LL * chara.saveParam.hpNow, GetParam(chara, HpMax));
}
inline int MpPercent(const CharacterInfo& chara) {
    return Divide(100LL * chara.saveParam.mpNow, GetParam(chara, MpMax));
}
inline bool LacksHp(const CharacterInfo& chara) { return chara.saveParam.hpNow < GetParam(chara, HpMax); }
inline bool LacksMp(const CharacterInfo& chara) { return chara.saveParam.mpNow < GetParam(chara, MpMax); }

inline void ChangeHp(CharacterInfo& chara, long long by) {
    chara.saveParam.hpNow = std::max(0, std::min(Saturate(chara.saveParam.hpNow + by), GetParam(chara, HpMax)));
}
inline void ChangeMp(CharacterInfo& chara, long long by) {
    chara.saveParam.mpNow = std::max(0, std::min(Saturate(chara.saveParam.mpNow + by), GetParam(chara, MpMax)));
}

inline int RuneSum(const CharacterInfo& chara, EnchantMagicCategoryLabel category) {
    return MItem::GetMagicParamValueA(chara, category);
}

// The debug switch that decides every roll for the party.
inline bool IsOneSided() { return DebugSwitch(eDebugType::BattleSet) && Ports::System::debugMode(); }

template <class List, class Value>
constexpr bool Contains(const List& list, const Value& value) {
    return std::ranges::find(list, value) != std::ranges::end(list);
}
template <class Label>
constexpr bool IsOneOf(Label label, std::initializer_list<Label> labels) {
    return Contains(labels, label);
}

// Calls `visit` for every status of a kind, in label order.
template <class Visit>
void ForEachState(StateTypeLabel kind, Visit visit) {
    ForEachLabel<StateLabel>([&](StateLabel state) {
        if (Row(state).StateType == kind) visit(state);
    });
}

inline int CountStates(const CharacterInfo& chara, StateTypeLabel kind) {
    int count = 0;
    ForEachLabel<StateLabel>(
        [&](StateLabel state) { count += chara.StateCheck(state) && Row(state).StateType == kind; });
    return count;
}

inline void ClearStates(CharacterInfo& chara, StateTypeLabel kind) {
    ForEachState(kind, [&](StateLabel state) { chara.StateClear(state); });
}

}  // namespace BattleRules
