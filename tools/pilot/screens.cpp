/*
 * Names the screen a player sees by asking the program's managers for their current state. The
 * list of areas is the one source for both functions: AllScreens reads its names without asking
 * any manager, and ScreenInFront asks each area in turn. The order of the list therefore matters,
 * since the first area that is shown hides those after it.
 */
#include "pilot/screens.h"

#include <algorithm>
#include <functional>

#include "battle/flow/battle_manager.h"
#include "blacksmith/frame/town_02_controller.h"
#include "creation/chara_create_manager.h"
#include "ending/ending_manager.h"
#include "field/player/map_player_controller.h"
#include "menu/frame/menu_manager.h"
#include "script/scp_controller.h"
#include "title/title_manager.h"
#include "town/arena/town_06_controller.h"
#include "town/guild/town_01_controller.h"
#include "town/hub/town_00_controller.h"
#include "town/shop/town_04_controller.h"
#include "town/tavern/town_03_controller.h"
#include "town/temple/town_05_controller.h"

namespace {

struct Area {
    std::string name;
    std::vector<std::string> states;  // by the owner's enum; empty for one that takes no input
    std::function<int()> state;       // negative while the area is not shown

    // An area without states gives its bare name for any index. Otherwise an unnamed state, or an
    // index past the end, gives an empty string: for "Town", 1 gives "Town/Map" and 0 gives "".
    std::string Screen(std::size_t index) const {
        if (states.empty()) return name;
        return index < states.size() && !states[index].empty() ? name + "/" + states[index] : "";
    }
};

template <class Owner, class... Name>
Area WithStates(const char* name, Name... states) {
    // The position of a name is the number of its state, so names must follow the order of the
    // owner's enum. This check catches a wrong count, not a wrong order.
    static_assert(sizeof...(states) == static_cast<int>(decltype(Owner::I()->GetState())::MAX), "Name every state");
    // Find comes first, so that the state is asked for only while there is an owner.
    return {name, {states...}, [] { return Owner::Find() ? static_cast<int>(Owner::I()->GetState()) : -1; }};
}

template <class Owner>
Area Plain(const char* name) {
    return {name, {}, [] { return Owner::Find() ? 0 : -1; }};
}

// Front to back.
const std::vector<Area> areas{
    WithStates<Menu_Manager>("Menu", "", "Top", "Formation", "System", "Options", "Equipment", "Items", "Quests",
                             "Saves", "Status", "Records", "Skills", "Jewels", "Manual", "Name", ""),
    WithStates<BattleManager>("Battle", "", "", "Commands", "", "Skills", "Items", "", "Action", "", "", "", "", "", "",
                              "Victory", "Defeat", "Tactics"),
    WithStates<CharaCreate_Manager>("Creation", "", "Party", "Member", "Job", "God", "Status", "", "Name"),
    {"Script", {}, [] { return ScpController::Find() && ScpController::I()->isEnable() ? 0 : -1; }},
    WithStates<Town_00_Controller>("Town", "", "Map", "Gate"),
    WithStates<Town_01_Controller>("Guild", "", "Top", "Quests", "Training", "Jobs"),
    WithStates<Town_02_Controller>("Smithy", "", "Top", "Craft", "", "Shelves", "Open", "Report", "DayChange",
                                   "SetRunes", "Dismantle", "Tree", "MoveRunes", "CraftByPart"),
    WithStates<Town_03_Controller>("Tavern", "", "Top", "Meal"),
    WithStates<Town_04_Controller>("Store", "", "Top", "Counter"),
    WithStates<Town_05_Controller>("Temple", "", "Top", "Heal", "Faith"),
    WithStates<Town_06_Controller>("Arena", "", "Top", "Leagues", "Prizes"),
    Plain<MapPlayerController>("Map"),
    Plain<EndingManager>("Ending"),
    Plain<TitleManager>("Title"),
};

}  // namespace

std::vector<std::string> AllScreens() {
    std::vector<std::string> screens;
    // The lower limit of one round lets an area without states contribute its bare name.
    for (const Area& area : areas)
        for (std::size_t i = 0; i < std::max<std::size_t>(area.states.size(), 1); ++i)
            if (std::string screen = area.Screen(i); !screen.empty()) screens.push_back(std::move(screen));
    return screens;
}

std::string ScreenInFront() {
    // The first shown area decides even when its state has no name. "Smithy" in state 3 gives an
    // empty string, and the search does not go on to the areas behind it.
    for (const Area& area : areas)
        if (const int state = area.state(); state >= 0) return area.Screen(static_cast<std::size_t>(state));
    return "";
}
