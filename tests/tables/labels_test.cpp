#include <gtest/gtest.h>

#include "engine/base/text/text_values.h"
#include "tables/all_labels.h"
#include "tables/all_rows.h"

namespace {

// Saves hold these numbers, and arrays by label. A label that is inserted or removed moves the last one of the first
// release; a new one comes after it.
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
             Case{EnemyUnitLabel::ENEMY_UNIT_R1_00, 179},
             Case{FlagLabel::OfferingPoint, 642},
             Case{FlagLabel::Flag_301, 726},
             Case{StateLabel::DEBUFF_REGI_PARA_DW, 52},
             Case{SELabel::SE_BATTLE_018, 70},
             Case{SkillInfoLabel::SKILL_INFO_012_05, 16},
             Case{BustupLabel::Bup01_Patia, 31},
             Case{ArenaLeagueLabel::ARENALEAGUE_R10_10, 100},
             Case{EnemyLabel::ENEMY_132, 132},
             Case{EquipLabel::EQUIP_MONSTER_179, 565},
             Case{EventListLabel::EVENT_SYSTEM_11, 321},
             Case{FlagLabel::Flag_CharaLv, 747},
             Case{FormationLabel::FORMATION_18, 18},
             Case{ItemLabel::ITEM_FORMATION_CARD_12, 78},
             Case{PartsLabel::PARTS_200, 200},
             Case{PartsPointLabel::PARTS_RUINS_B09_07H, 428},
             Case{RuneLabel::ENCHANT_PARAMETER_DW_001, 219},
             Case{SkillLabel::SKILL_285_ENEMY_BOSSSUPPORT, 285},
             Case{StateLabel::MOMENT_REF_BLOCK, 55},
             Case{TreasureLabel::TREASURE_RUINS_B09_01, 97},
             Case{TrophyTableLabel::TROPHY_TABLE_M7ADV_20, 45},
         })
        EXPECT_EQ(c.value, c.wanted);
}

TEST(Labels, TheTablesLoadInTheirOrder) {
    std::string tables;
#define TABLE(Name) tables += #Name " ";
    FOR_EACH_TABLE(TABLE)
#undef TABLE
    EXPECT_EQ(tables,
              "ActionType ArenaLeague ArenaShop Arena BGM BillingShop Book Bustup ComboCategory Combo "
              "ComparisonOperation Cook Dungeon Effect ElementType EnchantMagicCategory EnemyCategory EnemyEncount "
              "EnemyPoint EnemyUnit Enemy EquipCategory Equip EventList EventNote EventObject EventPoint ExpTable Fig "
              "Flag FontFile FontMaterial FontParam Formation God Item Job KeyText LogicalOperation ManualCategory "
              "ManualImage Manual MapPointLink Message1 Message2 Message3 Message4 Message5 Npc PartsCategory "
              "PartsPoint Parts RandomName Range RuneCategory RuneFlag Rune SceneFile Scp SE ShopRank SkillInfo Skill "
              "State SystemString Town Treasure TrophyPresent TrophyTable ");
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
