#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "state/character.h"
#include "state/options.h"
#include "state/random_table.h"
#include "state/save_slot.h"
#include "tables/ArenaLeagueLabel.h"
#include "tables/EnemyEncountLabel.h"
#include "tables/EnemyPointLabel.h"
#include "tables/EnemyUnitLabel.h"
#include "tables/EquipLabel.h"
#include "tables/EventListLabel.h"
#include "tables/MapPointLinkLabel.h"
#include "tables/PartsLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/SkillLabel.h"

// What a new game and a loaded slot begin with afresh.
struct FreshState : SavedState {
    std::array<CharacterInfo, 5> playerInfo;                 // the party; 0 is the hero
    std::vector<SkillLabel> proficiencySkill;                // learned by mastering equipment, for the whole party
    SceneFileLabel activeSceneLabel = SceneFileLabel::NONE;  // the map or town scene the player is in
    glm::vec3 playerPosition{0};                             // on the map, before a battle or a save
    std::array<float, 2> playerRotation{};

    // Where the next map puts the player; NONE: at playerPosition.
    MapPointLinkLabel mapStartPoint = MapPointLinkLabel::NONE;
    glm::vec2 mapStartPointRotation{0};
    bool mapInitEnable = true;   // leaving a scene switches off the map's player and controls first
    bool fieldNameView = false;  // the next map shows its name
    bool fieldRingButton = true;
    PerLabel<int, PartsLabel> searchPartsList{};  // what the last gathering gave

    float enemyEncountTime = 0;                            // seconds in which no monster begins a chase
    EnemyUnitLabel enemyUnitLabel = EnemyUnitLabel::NONE;  // group of the next battle
    EventListLabel endEventLabel = EventListLabel::NONE;   // event after the battle
    std::string enemyUnitBGName;                           // its background

    // Unused.
    EquipLabel kokoEatLabel = EquipLabel::NONE;
    int kokoEatNum = 0;

    int jewel = 0;                                // mirror of the balance that the shop library holds; never saved
    std::array<int, debugFlagCount> debugFlag{};  // by eDebugType
    SaveRecipeFilter recipeCookingFilter, cookingRegiFilter, kokoEatFilter, cookingEatFilter;
};

// A game in progress, without anything of the screen: rules, battles, tools and tests work on it alone. The program's
// own one is part of GlobalParam. There is one at a time.
class GameState : public FreshState {
public:
    GameState();
    virtual ~GameState();
    GameState(const GameState&) = delete;
    GameState& operator=(const GameState&) = delete;

    static GameState* I();

    // Resets the FreshState part, unless that was done since the last InitializeFlagReset.
    virtual void Initialize();
    void TakeSwitchesFromOptions();  // the debug switches and list filters, which no slot holds
    void InitializeFlagReset() { m_Initialized = false; }
    bool Initialized() const { return m_Initialized; }

    RandomTableManager random;

    EnemyPointLabel enemyPointLabel = EnemyPointLabel::NONE;  // the monster touched on the map; NONE in other battles
    bool battleEnable = false;                                // a battle scene is up
    bool battleEMuteki = false;                               // debug: enemies take no damage
    bool battlePMuteki = false;                               // debug: the party takes no damage
    ArenaLeagueLabel arenaLeague = ArenaLeagueLabel::NONE;    // being fought
    EventListLabel questSelect = EventListLabel::NONE;        // the quest that a script works on

    // Settings of lists that are not saved.
    int sortTown02CreateReverseParts = 0;
    int sortTown02TransferEquip = 0;
    bool filterEnablePlayerAI = false;
    bool filterEnablePlayerSkill = false;
    bool filterEnableMenuItemRecipe = false;
    bool filterEnableMenuSkill = false;
    bool filterEnableTown02Create = false;
    bool filterEnableTown02CreateReverseParts = false;
    bool filterEnableTown02CreateReverseRecipe = false;
    bool filterEnableTown04Recipe = false;
    bool filterEnableTown06Recipe = false;

    // Unused.
    EnemyEncountLabel debugFishingEnemy = EnemyEncountLabel::NONE;
    bool createOnly = false;

    SaveSlotHeaderSet saveSlotHeader;
    std::array<std::unique_ptr<SaveSlotData>, GlobalDefine::SAVE_SLOT_COUNT> saveSlotData;  // as last written or read

private:
    bool m_Initialized = false;
};
