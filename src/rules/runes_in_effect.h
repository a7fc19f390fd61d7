#pragma once

#include <array>
#include <span>

#include "state/character.h"
#include "tables/EnchantMagicCategoryLabel.h"
#include "tables/Rune.h"

// The runes that act on a character: of what it wears and, for a party member, of its god and its place in the
// formation. Collected once, then asked for each kind of effect; statistics do so at every call, so nothing is
// allocated.
class RunesInEffect {
public:
    explicit RunesInEffect(const CharacterInfo& chara);

    // Kinds that do not add up are left with their strongest rune alone.
    int ValueA(EnchantMagicCategoryLabel category) const { return Sum(category, &db::Rune::ValA); }
    int ValueB(EnchantMagicCategoryLabel category) const { return Sum(category, &db::Rune::ValB); }

    // Those of one kind, the rarest last.
    RunesInEffect Of(EnchantMagicCategoryLabel category) const;

    auto begin() const { return m_Runes.begin(); }
    auto end() const { return m_Runes.begin() + m_Count; }
    int size() const { return m_Count; }
    bool empty() const { return m_Count == 0; }

private:
    RunesInEffect() = default;
    void Add(RuneLabel label);
    int Sum(EnchantMagicCategoryLabel category, int db::Rune::* value) const;

    static constexpr int most = 6 * 5 + 3 + 2;  // five for each worn piece, the god's, the formation's
    std::array<const db::Rune*, most> m_Runes;
    int m_Count = 0;
};

namespace MItem {

RunesInEffect GetMagicParam(const CharacterInfo& chara, EnchantMagicCategoryLabel category);
int GetMagicParamValueA(const CharacterInfo& chara, EnchantMagicCategoryLabel category);
int GetMagicParamValueB(const CharacterInfo& chara, EnchantMagicCategoryLabel category);

}  // namespace MItem
