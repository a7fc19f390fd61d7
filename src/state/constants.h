#pragma once

#include <array>
#include <cstdint>
#include <glm/vec2.hpp>
#include <string_view>

#include "engine/base/objects/callback.h"
#include "engine/base/objects/routine.h"

class Object;

// What the whole program shares: callback types, limits, tuning values, picture names. Colours and the functions that
// set texts need the screen and are in core/game/global_define.h.
namespace GlobalDefine {

using CallbackDefault = Callback<>;
using CallbackSelectID = Callback<int>;                          // the chosen index or id
using CallbackSelectIDBool = Callback<int, bool>;                // true: chosen while the list is built
using CallbackScrollListChildCallback = Callback<int, Object&>;  // fills a list's row object for a row index

// Hands a routine to somebody who runs it to its end. Once its owner is gone the routine ends at once.
class CallbackIEnumerator {
public:
    CallbackIEnumerator() = default;
    CallbackIEnumerator(std::nullptr_t) {}
    // CallbackIEnumerator(this, &Page::FadeOut)
    template <class T, class Base>
    CallbackIEnumerator(T* owner, Routine (Base::*method)())
        : m_Make(owner, [owner, method](Routine& made) { made = (owner->*method)(); }) {}

    explicit operator bool() const { return static_cast<bool>(m_Make); }
    Routine operator()() const {
        Routine made;
        m_Make(made);
        return made;
    }

private:
    Callback<Routine&> m_Make;
};

// Limits.
inline constexpr int EXP_MAX = 65535;
inline constexpr int EP_MAX = 65535;
inline constexpr int MONY_MAX = 99999999;
inline constexpr int JEWEL_MAX = 99999;
inline constexpr int RANK_MONY_MAX = 9999999;  // counted toward the shop's rank
inline constexpr int HISTORY_MAX = 100;        // recipes remembered
inline constexpr int MAGIC_ITEM_MAX = 256;
inline constexpr int SKILL_SPECIALLY = 100;
inline constexpr int POSING_MAX = 5;
inline constexpr int BOOST_ITEM_USE_MAX = 100;
inline constexpr int BOOST_ITEM_54_USE_MAX = 30;
inline constexpr int BOOST_ITEM_55_USE_MAX = 30;
inline constexpr int ARENA_NUM_MAX = 5;  // fights a day
inline constexpr int ARENA_POINT_MAX = 999999;

// Save slots: 0 to 9 are the player's own.
inline constexpr int SAVE_SLOT_MAX = 10;
inline constexpr int SAVE_AUTO_SLOT = 10;
inline constexpr int SAVE_BATTLE_SLOT = 11;  // written when a battle starts, for the retry
inline constexpr int SAVE_SLOT_COUNT = 12;
// Where an automatic save shows its badge: at the top of the screen, or below the header bar.
inline constexpr float SAVE_BADGE_TOP = -64, SAVE_BADGE_BELOW_HEADER = -128;

inline constexpr int FAST_MODE_NORMAL_FPS = 30;
inline constexpr int FAST_MODE_MENU_FPS = 30;

// Levels from which a sub job and the further passive slots are open.
inline constexpr int SUB_JOB_ENABLE = 10;
inline constexpr int PASSIVE_SLOT_3 = 10;
inline constexpr int PASSIVE_SLOT_4 = 30;
inline constexpr int PASSIVE_SLOT_5 = 50;
inline constexpr int PASSIVE_SLOT_6 = 70;

// Jewels given and taken.
inline constexpr int JEWEL_INIT_GET = 100;
inline constexpr int JEWEL_BATTLE_MAX = 10;  // every tenth battle gives some
inline constexpr int JEWEL_BATTLE_GET = 1;
inline constexpr int JEWEL_BAR_OPEN_MAX = 4;  // every fourth business day with sales
inline constexpr int JEWEL_BAR_OPEN_GET = 1;
inline constexpr int BATTLE_GAME_OVER_JEWEL = 10;  // price of going on after a defeat

// Battle; times in seconds of game time.
inline constexpr int BATTLE_HARD_MODE_EXP = 25;             // percent more
inline constexpr int BATTLE_HARD_MODE_DROP = 25;            // tenths of a percent, added to each chance
inline constexpr std::int64_t BATTLE_VIBRATION_TIME = 100;  // milliseconds
inline constexpr float BATTLE_QUAKE_TIME = 0.1f;
inline constexpr float BATTLE_QUAKE_X = 2;
inline constexpr float BATTLE_QUAKE_Y = 2;
inline constexpr float BATTLE_DMG_WAIT_TIME = 0.4f;
inline constexpr float BATTLE_STATE_WAIT_TIME = 0.6f;
inline constexpr float BATTLE_TIME_SCALE = 1.2f;
inline constexpr float BATTLE_AUTO_TIME_SCALE = 1.8f;
inline constexpr int BATTLE_BUFF_TURN = 4;
inline constexpr std::array<int, 7> BATTLE_SPEED_VALUE{-15, -10, -5, 0, 5, 10, 15};  // percent
inline constexpr int BATTLE_SUMMON_BOSS_MAX = 16;
inline constexpr int BATTLE_SUMMON_NORMAL_MAX = 8;
inline constexpr int BATTLE_SUMMON_LIMIT_NUM = 5;
inline constexpr float BATTLE_STATE_ICON_PAGE = 2;  // each page of status icons

// Field.
inline constexpr int ENEMY_PRIORITY_NORMAL = 40;
inline constexpr int ENEMY_PRIORITY_ENCOUNT = 60;
inline constexpr float ENEMY_ENCOUNT_TIME = 1;  // seconds without a chase after a touch
inline constexpr float MAP_PLAYER_SPEED = 5;
inline constexpr float MAP_PLAYER_GRAVITY = 2;
inline constexpr float MAP_JOYSTICK_MIN = 0.3f;  // below it the player does not move
inline constexpr glm::vec2 JOY_STICK_INIT{-100, -52};
inline constexpr glm::vec2 JOY_STICK_SIZE{1, 1.5f};  // scale of the normal and the big stick
inline constexpr float MINIMAP_SCALE = 1.2f;

// Pictures of the icon atlas and of the packages.
inline constexpr std::string_view ARENA_BG_NAME = "UI_img_bg_06_Arena";
inline constexpr std::string_view ARENA_ICON = "icon_0072";
inline constexpr std::string_view QUESTION_ICON = "icon_0012";
inline constexpr std::string_view STATE_MESSAGE_ICON = "icon_0015";
inline constexpr std::string_view OPTION_ICON = "icon_0029";
inline constexpr std::string_view MONY_ICON = "icon_0003";
inline constexpr std::string_view JUWEL_ICON = "icon_0002";
inline constexpr std::string_view LOCK_ICON = "icon_0013";
inline constexpr std::string_view PLAYER_WIN_01 = "00_player_win_01";
inline constexpr std::string_view PLAYER_WIN_02 = "00_player_win_02";
inline constexpr std::string_view PLAYER_ICON = "Player_icon_0000";

// Series of pictures, numbered without gaps.
inline constexpr std::array<std::string_view, 9> FORMATION_POS_ICON{"icon_big_0019", "icon_big_0020", "icon_big_0021",
                                                                    "icon_big_0022", "icon_big_0023", "icon_big_0024",
                                                                    "icon_big_0025", "icon_big_0026", "icon_big_0027"};
inline constexpr std::array<std::string_view, 6> EQUIP_SLOT_ICON{"icon_0035", "icon_0036", "icon_0037",
                                                                 "icon_0038", "icon_0039", "icon_0040"};
// By kind of equipment; skills use the ten weapons among them.
inline constexpr std::array<std::string_view, 18> EQUIP_LIMIT_ICON{
    "icon_0225", "icon_0226", "icon_0227", "icon_0228", "icon_0229", "icon_0230",
    "icon_0231", "icon_0232", "icon_0233", "icon_0234", "icon_0235", "icon_0236",
    "icon_0237", "icon_0238", "icon_0239", "icon_0240", "icon_0241", "icon_0242"};
inline constexpr std::array<std::string_view, 10> RESIST_ICON{"icon_0089", "icon_0090", "icon_0091", "icon_0092",
                                                              "icon_0093", "icon_0094", "icon_0095", "icon_0096",
                                                              "icon_0097", "icon_0098"};
inline constexpr std::array<std::string_view, 3> COOK_CATE_ICON{"icon_0189", "icon_0190", "icon_0191"};

// Placeholder texts of full-width signs.
inline constexpr std::string_view NONE_STRING_8 = "－－－－－－－－";
inline constexpr std::string_view NONE_STRING_5 = "－－－－－";
inline constexpr std::string_view QUESTION_STRING_8 = "？？？？？？？？";
inline constexpr std::string_view QUESTION_STRING_5 = "？？？？？";

}  // namespace GlobalDefine
