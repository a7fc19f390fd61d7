#include "rules/runes_in_effect.h"

#include <tuple>

#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_compare.h"
#include "rules/m_func.h"
#include "rules/numbers.h"
#include "tables/EnchantMagicCategory.h"
#include "tables/Equip.h"
#include "tables/Formation.h"
#include "tables/God.h"

using namespace Rules;

namespace {

// Several grades share a rarity.
bool IsStronger(const db::Rune& left, const db::Rune& right) {
    const int rarity = MCompare::RuneInfoRea(left, right);
    return rarity > 0 || (rarity == 0 && std::tie(left.ValA, left.ValB) > std::tie(right.ValA, right.ValB));
}

}  // namespace

RunesInEffect::RunesInEffect(const CharacterInfo& chara) {
    for (const EquipInfo& piece : chara.saveParam.equip) {
        if (!piece.label) continue;
        const auto& row = Row(piece.label);
        Add(row.EnchantMagicAbilityUnique);
        for (const RuneLabel ability : row.EnchantMagicAbility) Add(ability);
        Add(piece.magic1);
        Add(piece.magic2);
    }
    if (chara.characterType != eCharacterType::Player) return;

    const auto& god = Row(chara.saveParam.god);
    Add(god.EnchantMagicAbility[0]);
    Add(god.EnchantMagicAbility[1]);
    if (god.EnchantMagicAbility[2] && (MFunc::IfFlagParam(god) || DebugSwitch(eDebugType::GodOpen)))
        Add(god.EnchantMagicAbility[2]);
    const auto& abilities = Row(Game().selectFormation).CharaAbility;
    Add(At(abilities, 2 * chara.saveParam.fID));
    Add(At(abilities, 2 * chara.saveParam.fID + 1));
}

void RunesInEffect::Add(RuneLabel label) {
    if (label) m_Runes[static_cast<std::size_t>(m_Count++)] = &Row(label);
}

RunesInEffect RunesInEffect::Of(EnchantMagicCategoryLabel category) const {
    RunesInEffect found;
    for (const db::Rune* rune : *this) {
        if (!category || rune->EnchantMagicCategory != category) continue;
        int place = found.m_Count++;
        for (; place > 0 && IsStronger(*found.m_Runes[place - 1], *rune); --place)
            found.m_Runes[place] = found.m_Runes[place - 1];
        found.m_Runes[place] = rune;
    }
    if (found.m_Count > 1 && !Row(category).Duplication) {
        found.m_Runes[0] = found.m_Runes[found.m_Count - 1];
        found.m_Count = 1;
    }
    return found;
}

int RunesInEffect::Sum(EnchantMagicCategoryLabel category, int db::Rune::* value) const {
    long long sum = 0;
    for (const db::Rune* rune : Of(category)) sum += rune->*value;
    return Saturate(sum);
}

RunesInEffect MItem::GetMagicParam(const CharacterInfo& chara, EnchantMagicCategoryLabel category) {
    return RunesInEffect(chara).Of(category);
}
int MItem::GetMagicParamValueA(const CharacterInfo& chara, EnchantMagicCategoryLabel category) {
    return RunesInEffect(chara).ValueA(category);
}
int MItem::GetMagicParamValueB(const CharacterInfo& chara, EnchantMagicCategoryLabel category) {
    return RunesInEffect(chara).ValueB(category);
}
