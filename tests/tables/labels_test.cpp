#include <gtest/gtest.h>

#include "engine/base/text_values.h"
#include "tables/EnemyEncountLabel.h"
#include "tables/Equip.h"
#include "tables/RuneFlagLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/SystemStringLabel.h"

namespace {

// Saves hold these numbers.
TEST(Labels, KeepTheirNumbers) {
    struct Case {
        int value, wanted;
    };
    for (const Case& c : {
             Case{RuneLabel::ENCHANT_WEAPON_ATTR_001, 120},
             Case{RuneFlagLabel::ENCHANT_FIELD_PICK_002, 52},
             Case{EquipLabel::NOEQUIP_COOK_01, 344},
             Case{EquipLabel::EQUIP_MONSTER_001, 387},
             Case{SystemStringLabel::BUTTON_OK, 467},
             Case{SceneFileLabel::GRASSLAND_A01, 14},
             Case{SceneFileLabel::VALLEY_B07, 53},
             Case{EnemyEncountLabel::ENCOUNT_001_WOLF, 51},
         })
        EXPECT_EQ(c.value, c.wanted);
}

TEST(Labels, KnowTheirNamesAndCountAsInts) {
    std::array<int, EquipLabel::Num> owned{};
    ++owned[EquipLabel::EQUIP_KNIFE_01];
    EXPECT_EQ(owned[2], 1);
    EXPECT_EQ(NameOf(EquipLabel::EQUIP_MONSTER_179), "EQUIP_MONSTER_179");
    EXPECT_EQ(EnumFromName<EquipLabel>("NOEQUIP_TOOL_22"), EquipLabel::NOEQUIP_TOOL_22);
    EXPECT_EQ(EnumFromName<EquipLabel>("Num"), std::nullopt);
}

TEST(Labels, AShortListReadsNeutralOutside) {
    const db::List<int> power{10, 20};
    EXPECT_EQ(power[1], 20);
    EXPECT_EQ(power[-1], 0) << "a skill that was not learned";
    EXPECT_EQ(power[2], 0);
}

}  // namespace
