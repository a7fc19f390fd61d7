#include "tables/tables.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <optional>
#include <regex>

#include "engine/base/storage/whole_file.h"
#include "tables/all_labels.h"
#include "tables/csv.h"

namespace {

// A small content folder: the game's own descriptions of the tables, and sheets that the test writes.
class TableCompiler : public testing::Test {
protected:
    TableCompiler() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder / "tables");
        std::filesystem::create_directory_symlink(std::filesystem::absolute("content/schema"), folder / "schema");
        for (const std::string file : {"icons.txt", "keyboard.txt", "readings.txt"})
            std::filesystem::copy("content/tables/" + file, folder / "tables" / file);
        std::filesystem::create_directory_symlink(std::filesystem::absolute("content/tables/rules"),
                                                  folder / "tables/rules");
    }
    ~TableCompiler() override { std::filesystem::remove_all(folder); }

    void Write(const std::string& table, const std::string& text) {
        std::ofstream(folder / "tables" / (table + ".csv")) << text;
    }

    // What the compiler says, and the tables it made.
    std::string Compile() {
        Pack pack(folder, folder / "out");
        testing::internal::CaptureStderr();
        tables.emplace();
        ReadTables(pack, *tables);
        CheckTables(pack, *tables);
        return testing::internal::GetCapturedStderr();
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "table-compiler-test";
    std::optional<Tables> tables;
};

TEST_F(TableCompiler, ReadsWhatASpreadsheetSaves) {
    Write("Item",
          "\xEF\xBB\xBFItemLabel,ItemName ja,ItemName en,ItemInfo ja,ItemInfo "
          "en,EffectTarget,EffectFunc,WaitTime,When,BuyPrice,ActionType,IconName,Power\r\n"
          "ITEM_ANTIDOTE,毒消し,Antidote,\"苦い、\n\"\"とても\"\"\",\"Bitter, very\",0 2 0,. "
          "EFFECT_BTTLE_007,-1,Town04 >= 2,20,"
          "ACTION_TYPE_08,antidote,_+5,\r\n"
          ",,,,,,,,,,,,,\r\n");
    EXPECT_EQ(Compile(), "");
    const auto& antidote = tables->Item[ItemLabel::ITEM_ANTIDOTE];
    EXPECT_EQ(antidote.ItemName.en, "Antidote");
    EXPECT_EQ(antidote.ItemInfo.ja, "苦い、\n\"とても\"");
    EXPECT_EQ(antidote.EffectTarget, (std::array{0, 2, 0}));
    EXPECT_EQ(antidote.EffectFunc[1], EffectLabel::EFFECT_BTTLE_007);
    EXPECT_EQ(antidote.WaitTime[2], -1) << "one for all";
    EXPECT_EQ(antidote.Power, "+5");
    EXPECT_EQ(antidote.FlagLabel, FlagLabel::Town04);
    EXPECT_EQ(antidote.Operation, ComparisonOperationLabel::COMPL_03);
    EXPECT_EQ(antidote.OperationParam, 2);
    EXPECT_EQ(tables->Item[ItemLabel::ITEM_EYE_DROPS].Operation, ComparisonOperationLabel::NONE)
        << "unused: never offered";
}

TEST_F(TableCompiler, ReadsSchemasFromAnyEditor) {
    std::filesystem::remove(folder / "schema");
    std::filesystem::create_directory(folder / "schema");
    for (const auto& file : std::filesystem::directory_iterator("content/schema")) {
        const std::string text = std::regex_replace(ReadWhole(file), std::regex("\n    "), "\r\n\t");
        WriteFile(folder / "schema" / file.path().filename(), "\xEF\xBB\xBF" + text);
    }
    EXPECT_EQ(Compile(), "");
}

// Spreadsheet programs take such cells for formulas, numbers, percentages, dates or times, and save something else.
TEST(Sheets, SurviveASpreadsheet) {
    const std::regex changed(R"(['=+@][^]*|-\D[^]*|0\d+|\d{16,}|\d+%|\d+([-/:E]\d+)+)");
    for (const auto& file : FilesBelow("content/tables", ".csv")) {
        const Csv sheet = Csv::Read(file).value();
        for (const auto& row : sheet.rows)
            for (const auto& cell : row.cells)
                EXPECT_FALSE(std::regex_match(cell, changed)) << sheet.file << ":" << row.line << ": " << cell;
    }
}

TEST_F(TableCompiler, TheOrderOfColumnsAndBlanksAroundWordsDoNotMatter) {
    Write("Item", " ValA ,ItemName en,ItemLabel,Range,ItemName ja\n 5 ,Antidote,ITEM_ANTIDOTE , RANGE_02,毒消し\n");
    Compile();
    const db::Item& antidote = tables->Item[ItemLabel::ITEM_ANTIDOTE];
    EXPECT_EQ(antidote.ValA, 5);
    EXPECT_EQ(antidote.ItemName.en, "Antidote");
    EXPECT_EQ(antidote.Range, RangeLabel::RANGE_02);
}

TEST_F(TableCompiler, TellsWrongSheetsWithTheirPlace) {
    struct Case {
        const char *table, *text, *problem;
    };
    for (const Case& c : {
             Case{"Item", "ItemName ja\nx", "tables/Item.csv:1: error: there is no column \"ItemLabel\""},
             Case{"Item", "ItemLabel,Price\n", "tables/Item.csv:1: error: the table has no column \"Price\""},
             Case{"Item", "ItemLabel,ValA\nITEM_NEW,1",
                  "tables/Item.csv:2: error: schema/Item.txt has no label \"ITEM_NEW\""},
             Case{"Item", "ItemLabel,ValA\nITEM_ANTIDOTE,1,2", "tables/Item.csv:2: error: no heading is above \"2\""},
             Case{"Item", "ItemLabel,\nITEM_ANTIDOTE,1", "tables/Item.csv:2: error: no heading is above \"1\""},
             Case{"Item", "ItemLabel;ValA\nITEM_ANTIDOTE;1",
                  "Item.csv:1: error: the cells must be separated by commas"},
             Case{"Item", "ItemLabel,ValA\n\"ITEM_ANTIDOTE,1\"",
                  "Item.csv:2: error: the cells must be separated by commas"},
             Case{"Item", "ItemLabel,ItemName ja\nITEM_ANTIDOTE,#NAME?",
                  "Item.csv:2: error: the spreadsheet took a text"},
             Case{"Item", "ItemLabel,ValA,ValA\n", "Item.csv:1: error: two columns are called \"ValA\""},
             Case{"Equip", "EquipLabel,When\n", "Equip.csv:1: error: the table has no column \"When\""},
             Case{"Item", "ItemLabel,ItemName ja,ItemName en\n\nITEM_ANTIDOTE,\"x,x\nITEM_EYE_DROPS,\"y,y\",y\n",
                  "Item.csv:3: error: a quote is not closed"},
             Case{"Item", "ItemLabel,ItemName ja\nITEM_ANTIDOTE,5\" tall", "Item.csv:2: error: a quote is not closed"},
             Case{"Item", "ItemLabel,ItemName ja,ItemName en\nITEM_ANTIDOTE,Antidote,毒消し",
                  "Item.csv:2: error: ItemName en: the English text has Japanese letters"},
             Case{"Item", "ItemLabel,ItemName ja,ItemName en\nITEM_ANTIDOTE,???,Antidote",
                  "Item.csv:2: error: ItemName en: the letters of the Japanese text are lost"},
             Case{"Cook", "CookLabel,RecipeName ja,RecipeName en\nCOOK_DRINK01,{A}杯,Some cups",
                  "Cook.csv:2: error: RecipeName en: a mark in braces is missing"},
             Case{"BillingShop", "BillingShopLabel,Goods\nBILLINGSHOP_ITEM_01,TEAPOT", "Goods: there is no \"TEAPOT\""},
             Case{"Item", "ItemLabel\nITEM_ANTIDOTE\n\nITEM_ANTIDOTE",
                  "tables/Item.csv:4: error: ITEM_ANTIDOTE is in line 2 too"},
             Case{"Item", "ItemLabel,ValA\nITEM_ANTIDOTE,much", "2: error: ValA: \"much\" is no whole number"},
             Case{"Item", "ItemLabel,Range\nITEM_ANTIDOTE,WIDE", "2: error: Range: there is no \"WIDE\""},
             Case{"Item", "ItemLabel,EffectTarget\nITEM_ANTIDOTE,1 2", "EffectTarget: 2 entries instead of 3"},
             Case{"Item", "ItemLabel,EffectTarget\nITEM_ANTIDOTE,100200300",
                  "instead of 3 numbers: did a spreadsheet that is not in English join them?"},
             Case{"Item", "ItemLabel,IconName\nITEM_ANTIDOTE,-", "IconName: an empty entry is \".\", not \"-\""},
             Case{"Equip", "EquipLabel,EquipLimit\nEQUIP_KNIFE_03,01100000000000", "is neither 1 nor 0"},
             Case{"Message1", "Message1Label,MessageText ja,MessageText en\nMES_SYS_001,#NAME#、#1,#NAME#",
                  "Message1.csv:2: error: MES_SYS_001: no name belongs to the mark in \"#1\""},
             Case{"Item", "ItemLabel,ItemName ja\nITEM_ANTIDOTE,x",
                  "ITEM_ANTIDOTE: ItemName is given in one language only"},
             Case{"Item", "ItemLabel,Target\nITEM_ANTIDOTE,9", "ITEM_ANTIDOTE: Target is 9, out of range"},
             Case{"Item", "ItemLabel,BuyPrice\nITEM_ANTIDOTE,999999999", "BuyPrice is 999999999, out of range"},
             Case{"EventNote", "EventNoteLabel,EventNoteID\nEVENT_NOTE_001,1\nEVENT_NOTE_002,1",
                  "EventNote.csv:3: error: EVENT_NOTE_002: EventNoteID 1 is that of EVENT_NOTE_001 too"},
             Case{"Item", "ItemLabel,When\nITEM_ANTIDOTE,Town04 is 1", "\"is\" is no operator"},
             Case{"Item", "ItemLabel,When\nITEM_ANTIDOTE,Town99 = 1", "there is no flag \"Town99\""},
             Case{"Item", "ItemLabel,When\nITEM_ANTIDOTE,Town04 >= 0", "\"Town04 >= 0\" always holds"},
             Case{"Item", "ItemLabel,BuyPrice\nITEM_ANTIDOTE,20", "ITEM_ANTIDOTE: ItemName is empty"},
         }) {
        Write(c.table, c.text);
        EXPECT_NE(Compile().find(c.problem), std::string::npos) << c.text;
        Write(c.table, std::string(c.table) + "Label\n");
    }
}

// All of these would go wrong in the running game without a word.
TEST_F(TableCompiler, RefusesSilentTraps) {
    struct Case {
        const char *table, *text, *problem;
    };
    for (const Case& c : {
             Case{"ExpTable", "ExpTableLabel,NextPoint\nLV_30,0", "LV_30: NextPoint is 0, out of range"},
             Case{"Skill", "SkillLabel,SkillLvMax,ActionType\nSKILL_010_FIGHTER_NORMALATTACK,0,ACTION_TYPE_08",
                  "SkillLvMax is 0, out of range"},
             Case{"Skill", "SkillLabel,SkillLvMax,ActionType,ValB\nSKILL_034_KNIGHT_PRESSURE,2,ACTION_TYPE_08,10 20",
                  "the strength of what it lowers must be negative"},
             Case{"Skill", "SkillLabel,SkillLvMax,Target\nSKILL_097_THIEF_ESCAPE,1,3", "Target is 4 for summons"},
             Case{"Skill", "SkillLabel,SkillLvMax,Range\nSKILL_091_THIEF_STEAL,1,RANGE_05", "its Range is one cell"},
             Case{"Skill", "SkillLabel,SkillLvMax,ValA\nSKILL_275_ENEMY_SUMMONWOLF,1,999",
                  "the monster that it summons"},
             Case{"Skill", "SkillLabel,SkillLvMax,SkillHitType\nSKILL_051_PRIEST_HEALING,1,4", "it always misses"},
             Case{"Skill", "SkillLabel,SkillLvMax,ActionType,UseMp\nSKILL_061_WIZARD_FIREBALL,2,ACTION_TYPE_02,0 3",
                  "must cost MP at every level"},
             Case{"Skill", "SkillLabel,SkillLvMax,ActionType,ValA\nSKILL_061_WIZARD_FIREBALL,2,ACTION_TYPE_02,0 100",
                  "with a ValA of 0 it does nothing"},
             Case{"Skill", "SkillLabel,SkillLvMax,UpgradeCost\nSKILL_053_PRIEST_BRAVE,2,0 100", "its training is free"},
             Case{"Skill", "SkillLabel,SkillLvMax,SkillUseType\nSKILL_053_PRIEST_BRAVE,1,0",
                  "it does nothing outside a battle"},
             Case{"Skill", "SkillLabel,SkillLvMax,ActionType\nSKILL_051_PRIEST_HEALING,1,ACTION_TYPE_03",
                  "its ActionType helps, but its Target is the other side"},
             Case{"Skill", "SkillLabel,SkillLvMax,SkillInfoText\nSKILL_051_PRIEST_HEALING,1,SKILL_INFO_051_01",
                  "no job and no equipment teaches it"},
             Case{"SkillInfo", "SkillInfoLabel,SkillText ja,SkillText en\nSKILL_INFO_001_01,$ValA$,$ValD$",
                  "no value belongs to the mark in \"$ValD$\""},
             Case{"Item", "ItemLabel,WaitTime,Motion\nITEM_ANTIDOTE,0 -1 0,10", "a Motion that never ends"},
             Case{"Item", "ItemLabel,SkillUseType\nITEM_TOME_HP,0", "tomes work in the menu only"},
             Case{"Item", "ItemLabel,BuyPrice,SellPrice\nITEM_ANTIDOTE,20,21", "SellPrice must be below BuyPrice"},
             Case{"Book", "BookLabel,Price\nBOOK_001,400", "it teaches nothing"},
             Case{"Arena", "ArenaLabel,ArenaLeagueLabel\nARENA_02,ARENALEAGUE_R2_05", "not in an earlier arena"},
             Case{"Enemy", "EnemyLabel,Skill,NormalLv,HardLv\nENEMY_012,SKILL_224_ENEMY_PICKPOCKET,0,0",
                  "without a weight in AIType[5]"},
             Case{"Equip", "EquipLabel,ProficiencyMax\nEQUIP_KNIFE_03,0", "it is mastered from the start"},
             Case{"Equip", "EquipLabel,BookID\nEQUIP_KNIFE_03,0", "without a BookID nobody can own it"},
             Case{"Equip", "EquipLabel,EquipCategory\nEQUIP_KNIFE_03,EQUIP_CATEGORY_BOW", "is not its category"},
             Case{"Parts", "PartsLabel,PartsCategoryLabel,CraftParts,CraftNum\nPARTS_009,PARTS_CATEGORY_01,PARTS_010,0",
                  "CraftNum must be 1 or more"},
             Case{"Parts",
                  "PartsLabel,PartsCategoryLabel,PartsRecipe,PartsNum,CraftParts,CraftNum,BuyPrice,SellPrice\n"
                  "PARTS_001,PARTS_CATEGORY_01,,,,,14,2\n"
                  "PARTS_002,PARTS_CATEGORY_01,PARTS_001,2 0,PARTS_002,1,0,28",
                  "PARTS_002: it sells for more than its materials cost"},
             Case{"Parts", "PartsLabel,PartsRecipe,PartsNum,CraftParts,CraftNum\nPARTS_002,PARTS_002,2 0,PARTS_002,1",
                  "Parts.csv:2: error: PARTS_002 is needed to make itself"},
             Case{"Formation", "FormationLabel,FormationPos\nFORMATION_02,1 2 3 4 0 0 0 0 4",
                  "member 4 must stand in one place"},
             Case{"RandomName", "RandomNameLabel,CharaName ja,CharaName en,Gender\nRAND_NAME_MAN_001,カイ,Kai,1",
                  "needs two different ones of each gender"},
             Case{"RandomName",
                  "RandomNameLabel,CharaName ja,CharaName en,Gender\nRAND_NAME_MAN_001,長い名前だよね君,Kai,1",
                  "the keyboard cannot type"},
             Case{"EventList",
                  "EventListLabel,StackIDLabel,SCPFile\nEVENT_SYSTEM_02,,MainEvent_002\n"
                  "EVENT_LIST_001,EVENT_SYSTEM_02,MainEvent_003",
                  "EVENT_LIST_001: EVENT_SYSTEM_02 is always true and hides it"},
             Case{"EventList",
                  "EventListLabel,EventType,Done,SCPFile,RewardMoney,RewardItem,RewardRune\n"
                  "EVENT_LIST_201,1,ENEMY_001 >= 3,MainEvent_201,10,ITEM_ANTIDOTE,ENCHANT_HP_UP_001",
                  "EVENT_LIST_201: there is room for two rewards"},
             Case{"EventList", "EventListLabel,EventType,Done,SCPFile\nEVENT_LIST_201,1,PARTS_001 >= 500,MainEvent_201",
                  "it must ask for \">= 1\" to \">= 99\""},
             Case{"EventList", "EventListLabel,RewardItem\nEVENT_LIST_001,ITEM_ANTIDOTE",
                  "a reward and its number do not go together"},
             Case{"EnemyUnit", "EnemyUnitLabel,SetPar\nENEMY_UNIT_001,50 50 50 50 50", "nobody comes for sure"},
             Case{"EnemyPoint", "EnemyPointLabel,FieldTemplatePath\nENEMY_GRASSLAND_A01_01,enemy_050_figure",
                  "\"enemy_050_figure\" is not in every group of ENCOUNT_001"},
             Case{"Parts", "PartsLabel,PartsCategoryLabel,GetMap\nPARTS_002,PARTS_CATEGORY_01,DUNGEON_02_MINE_A_N",
                  "nobody finds it in the dungeon that GetMap names"},
             Case{"Parts",
                  "PartsLabel,PartsName ja,PartsName en,PartsCategoryLabel\nPARTS_001,鰯,Sardine,PARTS_CATEGORY_01",
                  "how is \"鰯\" in 鰯 read?"},
             Case{"Dungeon", "DungeonLabel,HardFlag\nDUNGEON_01_GRASSLAND_A_H,0", "its entry leads to no map"},
         }) {
        Write(c.table, c.text);
        EXPECT_NE(Compile().find(c.problem), std::string::npos) << c.text;
        Write(c.table, std::string(c.table) + "Label\n");
    }
}

TEST_F(TableCompiler, ReportsWrongListsOfRulesWithTheirPlace) {
    std::filesystem::remove(folder / "tables/rules");
    for (const auto& [list, from, to, problem] : {
             std::array<std::string, 4>{"EnemyGroup", ",1,", ",ten,",
                                        "EnemyGroup.csv:2: error: Level: \"ten\" instead of a whole number"},
             {"EnemyNature", "EFFECT_BTTLE_016", "EFFECT_16", "EnemyNature.csv:2: error: HitEffect: there is no"},
             {"EnemyNature", "Senses", "Sense", "EnemyNature.csv:1: error: there is no column \"Senses\""},
             {"EnemyNature", "\nENEMY_CATEGORY_01", "\n",
              "EnemyNature.csv: error: no row begins with ENEMY_CATEGORY_01"},
             {"EnemyGroup", "\nENEMY_UNIT_002", "\nENEMY_UNIT_001", ":5: error: ENEMY_UNIT_001 is in line 2 too"},
             {"EnemyGroup", "\nENEMY_UNIT_001", "\n", "EnemyGroup.csv:2: error: EnemyUnitLabel is empty"},
             {"EquipGrade", "PARTS_004", "", "EquipGrade.csv: error: the column \"metal\" must have no gap"},
             {"EquipKind", ",141,", ",999,", "EquipKind.csv:2: error: FirstSkill: there are no skills from 999 on"},
             {"RuneKind", ",24 380,", ",0 0,", "RuneKind.csv:2: error: Strength: the weakest of these runes"},
             {"Trophy", "\nTROPHY_TABLE_M7ADV_20", "\nTROPHY_TABLE_M7ADV_99", "TrophyTableLabel: there is no"},
             {"Trophy", ",2 4 7 10\n", ",24710\n", ":2: error: Steps: \"24710\" instead of several whole numbers"},
             {"Trophy", ",2 4 7 10\n", ",2 4 7 8 10\n",
              ":2: error: Steps: there is no reward TROPHY_PRESENT_M7SHOP_01_05"},
         }) {
        std::filesystem::remove_all(folder / "tables/rules");
        for (const auto& sheet : FilesIn("content/tables/rules", ".csv"))
            WriteFile(folder / "tables/rules" / sheet.filename(), ReadWhole(sheet));
        const auto file = folder / "tables/rules" / (list + ".csv");
        std::string text = ReadWhole(file);
        WriteFile(file, text.replace(text.find(from), from.size(), to));
        Pack pack(folder, folder / "out");
        testing::internal::CaptureStderr();
        tables.emplace();
        EXPECT_FALSE(ReadTables(pack, *tables));
        const std::string reported = testing::internal::GetCapturedStderr();
        EXPECT_NE(reported.find(problem), std::string::npos) << reported;
    }
}

TEST_F(TableCompiler, EventsAskForUpToFourThings) {
    Write("EventList",
          "EventListLabel,When,Done\n"
          "EVENT_LIST_001,Flag_003 = 1 and ITEM_INVITATION > 0 or PARTS_007 >= 5,ENEMY_002 >= 3 and EQUIP_BOW_01 >= 1\n"
          "EVENT_LIST_002,never,\n");
    EXPECT_EQ(Compile(), "");
    const auto& event = tables->EventList[EventListLabel::EVENT_LIST_001];
    EXPECT_EQ(event.FlagLabel[0], FlagLabel::Flag_003);
    EXPECT_EQ(event.ItemLabel[1], ItemLabel::ITEM_INVITATION);
    EXPECT_EQ(event.PartsLabel[2], PartsLabel::PARTS_007);
    EXPECT_EQ(event.LogicalOperation[0], LogicalOperationLabel::LOGICAL_01);
    EXPECT_EQ(event.LogicalOperation[1], LogicalOperationLabel::LOGICAL_02);
    EXPECT_EQ(event.FlagVal[2], 5);
    EXPECT_EQ(event.EndEnemyLabel[0], EnemyLabel::ENEMY_002);
    EXPECT_EQ(event.EndEquipLabel[1], EquipLabel::EQUIP_BOW_01);
    const auto& never = tables->EventList[EventListLabel::EVENT_LIST_002];
    EXPECT_NE(never.FlagLabel[0], FlagLabel::NONE) << "a condition that names nothing counts as true";
    EXPECT_EQ(never.ComparisonOperationLabel[0], ComparisonOperationLabel::NONE);
}

}  // namespace
