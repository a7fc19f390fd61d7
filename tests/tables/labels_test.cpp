#include <fmt/core.h>
#include <gtest/gtest.h>

#include "engine/base/text/text_values.h"
#include "tables/all_rows.h"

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
             Case{EnemyUnitLabel::ENEMY_UNIT_R1_00, 179},
             Case{FlagLabel::OfferingPoint, 642},
             Case{FlagLabel::Flag_301, 726},
             Case{StateLabel::DEBUFF_REGI_PARA_DW, 52},
             Case{SELabel::SE_BATTLE_018, 70},
             Case{SkillInfoLabel::SKILL_INFO_012_05, 16},
             Case{BustupLabel::Bup01_Patia, 31},
         })
        EXPECT_EQ(c.value, c.wanted);
}

// The tables in the order in which they load, with their rows: saves hold arrays of these lengths.
TEST(Labels, EveryTableHasItsPlaceAndLength) {
    std::string tables;
#define TABLE(Name) tables += fmt::format("{}={} ", #Name, static_cast<int>(db::Name::Label::Num));
    FOR_EACH_TABLE(TABLE)
#undef TABLE
    EXPECT_EQ(
        tables,
        "ActionType=9 ArenaLeague=101 ArenaShop=89 Arena=11 BGM=30 BillingShop=72 Book=36 Bustup=59 ComboCategory=46 "
        "Combo=129 ComparisonOperation=7 Cook=34 Dungeon=21 Effect=167 ElementType=13 EnchantMagicCategory=85 "
        "EnemyCategory=9 EnemyEncount=52 EnemyPoint=367 EnemyUnit=180 Enemy=133 EquipCategory=22 Equip=566 "
        "EventList=323 EventNote=297 EventObject=18 EventPoint=19 ExpTable=100 Fig=117 Flag=748 FontFile=2 "
        "FontMaterial=4 FontParam=49 Formation=19 God=14 Item=79 Job=15 KeyText=44 LogicalOperation=3 "
        "ManualCategory=10 ManualImage=29 Manual=189 MapPointLink=128 Message1=316 Message2=624 Message3=616 "
        "Message4=591 Message5=901 Npc=26 PartsCategory=5 PartsPoint=429 Parts=201 RandomName=130 Range=6 "
        "RuneCategory=8 RuneFlag=53 Rune=220 SceneFile=68 Scp=323 SE=136 ShopRank=11 SkillInfo=219 Skill=286 State=56 "
        "SystemString=1211 Town=10 Treasure=98 TrophyPresent=160 TrophyTable=46 ");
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
