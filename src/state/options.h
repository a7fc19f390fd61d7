#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/text/language.h"
#include "state/constants.h"
#include "state/label_array.h"
#include "tables/RuneFlagLabel.h"

// What the installation remembers outside the save slots. The keys and their order are the stored format.

enum class PAD_MODE { JOY_STICK, CHIP_TAP };
enum class PAD_SIZE { NORMAL, BIG };
enum class JOYSTICK_TYPE { NORMAL, FREE, MAX };
enum class eOptionParam_Ringer { On, Off };
enum class eOptionParam_ScpSpeed { Normal, Skip };
enum class eOptionParam_OnOff { On, Off };
enum class eOptionParam_GameMode { Normal, SFastest };  // SFastest: plain look at half the resolution

// Lists are as long as they were stored: older records have shorter ones, which loading mends.
struct SaveRecipeFilter {
    std::array<int, 3> viewRecipe{};
    std::array<int, 19> cookingCategory{};
    std::vector<int> sortOder = std::vector<int>(6);

    void Fields(auto& f) {
        f("viewRecipe", viewRecipe);
        f("cookingCategory", cookingCategory);
        f("sortOder", sortOder);
    }
};

// Switches of the debug screen; a switch is on when its entry is 1.
enum class eDebugType {
    DebugView1,
    DebugView2,
    Fps,
    TimeScael,
    Mony,
    Rank,
    BarPrice,
    KokoPoint,
    HappyPoint,
    Jewel,
    Arena,
    ArenaNum,
    EncountSkip = 13,
    DungeonFlag,
    BattleSkillAll,
    BattleSet,
    BookAll,
    NoteAll,
    TrophyAll,
    DungeonMapAll,
    MiniMapOpen,
    EquipExpMax,
    ArenaOpen,
    JobAllOpen,
    HpBarOpen,
    FormationOpen,
    GodOpen,
    AllLvMax,
    AllItemGet,
    AllEquipGet,
    AllFoodGet,
    AllRecipeGet,
    AllRuneGet,
    ItemList,
    FlagList,
    TreasureList,
    CharaList,
    DebugMenuMax,
    Max
};
inline constexpr int debugFlagCount = static_cast<int>(eDebugType::Max);

struct OptionData {
    bool enable = false;  // the record was taken into use once
    PAD_MODE padMode = PAD_MODE::JOY_STICK;
    PAD_SIZE padSize = PAD_SIZE::NORMAL;
    JOYSTICK_TYPE joyStickType = JOYSTICK_TYPE::NORMAL;
    glm::vec2 joyStickPosition = GlobalDefine::JOY_STICK_INIT;
    int BgmVal = 5;  // 0 to 10
    int SeVal = 5;
    eOptionParam_Ringer RingerMode = eOptionParam_Ringer::On;
    eOptionParam_ScpSpeed MessageSpeed = eOptionParam_ScpSpeed::Normal;
    eOptionParam_OnOff Vibration = eOptionParam_OnOff::On;
    eOptionParam_GameMode GameMode = eOptionParam_GameMode::Normal;
    std::string eulaVersion;  // of the terms of use last accepted
    int miniMapViewType = 0;
    int miniMapZoomType = 0;
    int miniMapColor = 0;
    int miniMapAlpha = 5;
    std::string jewelTweetTime;
    int jewelBattleCount = 0;   // battles since the last free jewel
    int jewelBarOpenCount = 0;  // business days since the last free jewel
    SaveRecipeFilter recipeCookingFilter, cookingRegiFilter, kokoEatFilter, cookingEatFilter;
    PerLabel<int, RuneFlagLabel> runeShopFlag{};  // 1: unlocked in the jewel shop
    std::vector<int> debugFlag = std::vector<int>(debugFlagCount);

    void Fields(auto& f) {
        f("enable", enable);
        f("padMode", padMode);
        f("padSize", padSize);
        f("joyStickType", joyStickType);
        f("joyStickPosition", joyStickPosition);
        f("BgmVal", BgmVal);
        f("SeVal", SeVal);
        f("RingerMode", RingerMode);
        f("MessageSpeed", MessageSpeed);
        f("Vibration", Vibration);
        f("GameMode", GameMode);
        f("eulaVersion", eulaVersion);
        f("miniMapViewType", miniMapViewType);
        f("miniMapZoomType", miniMapZoomType);
        f("miniMapColor", miniMapColor);
        f("miniMapAlpha", miniMapAlpha);
        f("jewelTweetTime", jewelTweetTime);
        f("jewelBattleCount", jewelBattleCount);
        f("jewelBarOpenCount", jewelBarOpenCount);
        f("recipeCookingFilter", recipeCookingFilter);
        f("cookingRegiFilter", cookingRegiFilter);
        f("kokoEatFilter", kokoEatFilter);
        f("cookingEatFilter", cookingEatFilter);
        f("runeShopFlag", runeShopFlag);
        f("debugFlag", debugFlag);
    }
};

struct LanguageData {
    Language language = Language::NONE;

    void Fields(auto& f) { f("language", language); }
};
