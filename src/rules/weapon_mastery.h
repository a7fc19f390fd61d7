#pragma once

#include <array>

#include "tables/EnchantMagicCategoryLabel.h"
#include "tables/EquipCategoryLabel.h"
#include "tables/SkillLabel.h"

namespace Rules {

// A member who masters a kind of equipment may wear it in any job and is stronger with it.
struct WeaponMastery {
    SkillLabel passive = SkillLabel::NONE;
    EnchantMagicCategoryLabel rune = EnchantMagicCategoryLabel::NONE;  // does the same for strength
};

constexpr WeaponMastery MasteryOf(EquipCategoryLabel category) {
    using Rune = EnchantMagicCategoryLabel;
    constexpr std::array<WeaponMastery, 12> masteries{{
        {},
        {SkillLabel::SKILL_098_THIEF_KNIFEMASTERY, Rune::ENCHANT_WEAPON_KNIFE},
        {SkillLabel::SKILL_008_FIGHTER_ONESWORDMASTERY, Rune::ENCHANT_WEAPON_ONESWORD},
        {SkillLabel::SKILL_078_ELEMENTALER_TWOSWORDMASTERY, Rune::ENCHANT_WEAPON_TWOSWORD},
        {SkillLabel::SKILL_048_SAMURAI_KATANAMASTERY, Rune::ENCHANT_WEAPON_KATANA},
        {SkillLabel::SKILL_028_MONK_GLOVEMASTERY, Rune::ENCHANT_WEAPON_GLOVE},
        {SkillLabel::SKILL_058_PRIEST_CLUBMASTERY, Rune::ENCHANT_WEAPON_CLUB},
        {SkillLabel::SKILL_068_WIZARD_RODMASTERY, Rune::ENCHANT_WEAPON_ROD},
        {SkillLabel::SKILL_118_EXPLORER_SPEARMASTERY, Rune::ENCHANT_WEAPON_SPEAR},
        {SkillLabel::SKILL_108_TAMER_WIPEMASTERY, Rune::ENCHANT_WEAPON_WIPE},
        {SkillLabel::SKILL_018_ARCHER_BOWMASTERY, Rune::ENCHANT_WEAPON_BOW},
        {SkillLabel::SKILL_038_KNIGHT_SHIELDMASTERY},
    }};
    const auto index = static_cast<std::size_t>(category);
    return index < masteries.size() ? masteries[index] : WeaponMastery{};
}

}  // namespace Rules
