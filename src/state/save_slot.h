#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "state/character.h"
#include "state/constants.h"
#include "state/inventory.h"
#include "state/label_array.h"
#include "tables/ArenaLeagueLabel.h"
#include "tables/BookLabel.h"
#include "tables/DungeonLabel.h"
#include "tables/EnemyLabel.h"
#include "tables/EnemyPointLabel.h"
#include "tables/EnemyUnitLabel.h"
#include "tables/EquipLabel.h"
#include "tables/EventListLabel.h"
#include "tables/FlagLabel.h"
#include "tables/FormationLabel.h"
#include "tables/ItemLabel.h"
#include "tables/MapPointLinkLabel.h"
#include "tables/PartsLabel.h"
#include "tables/PartsPointLabel.h"
#include "tables/RuneLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/ShopRankLabel.h"
#include "tables/SkillLabel.h"
#include "tables/TreasureLabel.h"
#include "tables/TrophyTableLabel.h"

// The saved games. The keys and their order are the stored format; so are the rows' places in the tables.

enum class MAP_MODE { NORMAL, HARD };
enum class eAIType { Normal, Heal, Buff, Eco, MAX };

// A visible monster of the current map.
struct MapEnemyInfo {
    EnemyPointLabel label = EnemyPointLabel::NONE;
    EnemyUnitLabel unit = EnemyUnitLabel::NONE;  // the group that it leads into battle
    glm::vec3 position{0};
    glm::vec2 direct{0};
    bool active = false;
    float repopTime = 0;  // seconds until it comes back

    void Fields(auto& f) {
        f("label", label);
        f("unit", unit);
        f("position", position);
        f("direct", direct);
        f("active", active);
        f("repopTime", repopTime);
    }
};

// What a slot and the live game hold under the same names. Saving and loading copy it as a whole.
struct SavedState {
    MapPointLinkLabel worldMapPosition = MapPointLinkLabel::NONE;  // of the dungeon chosen at the gate
    DungeonLabel dungeonLabel = DungeonLabel::NONE;
    PerLabel<bool, TreasureLabel> treasureOpenFlag{};
    PerLabel<int, PartsPointLabel> partsSearchNum{};  // searches of a gathering point; negative once it is used up
    MAP_MODE mapMode = MAP_MODE::NORMAL;
    bool worldmapSkipFlag = false;
    bool dungeonFlag = false;  // a dungeon was chosen today
    std::vector<MapEnemyInfo> mapEnemyList;

    PerLabel<int, FlagLabel> eventFlag{};
    PerLabel<ItemInfo, ItemLabel> itemList = OneForEachLabel<ItemInfo, ItemLabel>();
    PerLabel<PartsInfo, PartsLabel> partsList = OneForEachLabel<PartsInfo, PartsLabel>();
    PerLabel<RuneInfo, RuneLabel> runeList = OneForEachLabel<RuneInfo, RuneLabel>();
    PerLabel<ProficiencyInfo, EquipLabel> proficiencyList = OneForEachLabel<ProficiencyInfo, EquipLabel>();
    std::vector<EquipInfo> equipList;       // sorted, one stack a kind
    std::vector<RecipeInfo> recipeHistory;  // newest first
    PerLabel<eQuestState, EventListLabel> questStateList{};
    PerLabel<int, EnemyLabel> questEnemy{};  // defeats counted for quests

    // A second bag, with entries only for what was gained.
    std::vector<ItemInfo> kokoItemList;
    std::vector<EquipInfo> kokoEquipList;
    std::vector<PartsInfo> kokoPartsList;
    std::vector<RuneInfo> kokoRuneList;

    // The encyclopedia: 0 unknown, 1 new, 2 seen; a set of bits for monsters.
    PerLabel<int, ItemLabel> wikiItemList{};
    PerLabel<int, PartsLabel> wikiPartsList{};
    PerLabel<int, EquipLabel> wikiEquipList{};
    PerLabel<int, RuneLabel> wikiRuneList{};
    PerLabel<int, EquipLabel> wikiBookList{};  // by BookLabel; longer than the table since the first saved game
    PerLabel<int, EquipLabel> wikiRecipeEquipList{};
    PerLabel<int, PartsLabel> wikiRecipePartsList{};
    PerLabel<int, FormationLabel> wikiFormationList{};
    PerLabel<int, EnemyLabel> wikiEnemyList{};
    PerLabel<int, EquipLabel> wikiQuestList{};

    PerLabel<int, TrophyTableLabel> trophyParam{};  // counters
    PerLabel<int, TrophyTableLabel> trophyGet{};    // rewards claimed
    int arenaPoint = 0;
    int arenaNum = 0;  // fights today
    PerLabel<int, ArenaLeagueLabel> arenaClear{};
    std::array<RegisterInfo, 10> registerList{};
    FormationLabel selectFormation = FormationLabel::FORMATION_01;
    eAIType battleAiType = eAIType::Normal;

    int CalendarWeek = 0;
    int CalendarDay = 0;
    float CalendarTime = 0;  // seconds played
    int mony = 0;
    int rankMony = 0;  // counted toward the shop's next rank
    ShopRankLabel shopRank = ShopRankLabel::NONE;
    int happyPoint = 0;
    int fieldHeal = 100;  // percent of HP below which the field recovery heals a member
    int clearNum = 0;

    // Sort keys of the workshop's lists.
    int sortTown02CreateParts = 0;
    int sortTown02CreateEquip = 0;
    int sortTown02DismantleEquip = 0;
    int sortTown02StoreEquip = 0;
    int sortTown02UpGradeEquip = 0;
};

// The stored record of one slot.
struct SaveSlotData : SavedState {
    int randomPos = 0;
    SceneFileLabel mapLabel = SceneFileLabel::NONE;  // activeSceneLabel of the live game
    glm::vec3 playerPosition{0};
    std::array<float, 2> playerRotation{};
    std::array<CharacterSaveParam, 5> playerSaveParam;  // of playerInfo
    std::vector<SkillLabel> proficiencySaveSkill;       // proficiencySkill
    // Never filled and never read.
    std::vector<BookInfo> recipeList;
    std::vector<int> wikiRecipeList;
    int jewel = 0;

    void Fields(auto& f) {
        f("randomPos", randomPos);
        f("mapLabel", mapLabel);
        f("playerPosition", playerPosition);
        f("playerRotation", playerRotation);
        f("worldMapPosition", worldMapPosition);
        f("dungeonLabel", dungeonLabel);
        f("treasureOpenFlag", treasureOpenFlag);
        f("partsSearchNum", partsSearchNum);
        f("mapMode", mapMode);
        f("worldmapSkipFlag", worldmapSkipFlag);
        f("dungeonFlag", dungeonFlag);
        f("mapEnemyList", mapEnemyList);
        f("playerSaveParam", playerSaveParam);
        f("proficiencySaveSkill", proficiencySaveSkill);
        f("eventFlag", eventFlag);
        f("itemList", itemList);
        f("partsList", partsList);
        f("recipeList", recipeList);
        f("runeList", runeList);
        f("proficiencyList", proficiencyList);
        f("equipList", equipList);
        f("recipeHistory", recipeHistory);
        f("questStateList", questStateList);
        f("questEnemy", questEnemy);
        f("kokoItemList", kokoItemList);
        f("kokoEquipList", kokoEquipList);
        f("kokoPartsList", kokoPartsList);
        f("kokoRuneList", kokoRuneList);
        f("wikiItemList", wikiItemList);
        f("wikiPartsList", wikiPartsList);
        f("wikiEquipList", wikiEquipList);
        f("wikiRuneList", wikiRuneList);
        f("wikiBookList", wikiBookList);
        f("wikiRecipeEquipList", wikiRecipeEquipList);
        f("wikiRecipePartsList", wikiRecipePartsList);
        f("wikiFormationList", wikiFormationList);
        f("wikiRecipeList", wikiRecipeList);
        f("wikiEnemyList", wikiEnemyList);
        f("wikiQuestList", wikiQuestList);
        f("trophyParam", trophyParam);
        f("trophyGet", trophyGet);
        f("arenaPoint", arenaPoint);
        f("arenaNum", arenaNum);
        f("arenaClear", arenaClear);
        f("registerList", registerList);
        f("selectFormation", selectFormation);
        f("battleAiType", battleAiType);
        f("CalendarWeek", CalendarWeek);
        f("CalendarDay", CalendarDay);
        f("CalendarTime", CalendarTime);
        f("mony", mony);
        f("jewel", jewel);
        f("rankMony", rankMony);
        f("shopRank", shopRank);
        f("happyPoint", happyPoint);
        f("fieldHeal", fieldHeal);
        f("clearNum", clearNum);
        f("sortTown02CreateParts", sortTown02CreateParts);
        f("sortTown02CreateEquip", sortTown02CreateEquip);
        f("sortTown02DismantleEquip", sortTown02DismantleEquip);
        f("sortTown02StoreEquip", sortTown02StoreEquip);
        f("sortTown02UpGradeEquip", sortTown02UpGradeEquip);
    }
};

struct SaveSlotHeaderCharaInfo {
    std::string sName;
    int lv = 0;

    void Fields(auto& f) {
        f("sName", sName);
        f("lv", lv);
    }
};

// What the list of saved games shows of a slot.
struct SaveSlotHeader {
    bool enabled = false;  // holds a saved game
    int calendarWeek = 0;
    int calendarDay = 0;
    float calendarTime = 0;
    SceneFileLabel mapPos = SceneFileLabel::NONE;
    ShopRankLabel shopRank = ShopRankLabel::NONE;
    int mony = 0;
    int clearNum = 0;
    bool ending = false;                 // saved after the credits
    SaveSlotHeaderCharaInfo playerInfo;  // the hero

    void Fields(auto& f) {
        f("enabled", enabled);
        f("calendarWeek", calendarWeek);
        f("calendarDay", calendarDay);
        f("calendarTime", calendarTime);
        f("mapPos", mapPos);
        f("shopRank", shopRank);
        f("mony", mony);
        f("clearNum", clearNum);
        f("ending", ending);
        f("playerInfo", playerInfo);
    }
};

// Always twelve headers: a stored list with fewer leaves the others empty, surplus ones are dropped.
struct SaveSlotHeaderSet {
    std::array<SaveSlotHeader, GlobalDefine::SAVE_SLOT_COUNT> header;
    int selectSlot = 0;  // the player's slot last saved or loaded

    void Fields(auto& f) {
        f("header", header);
        f("selectSlot", selectSlot);
    }
};
