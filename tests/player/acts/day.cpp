/*
 * Plays one day in town as a fixed round of errands: the morning at the guild, a trip, then the
 * evening's healing, trading and smithing. Visit is the common path into a facility, and
 * FollowStoryInTown runs between the errands to catch scripts that have become due. When the
 * ending scene appears, GoToSquare throws CreditsBegan, which unwinds whatever errand is running
 * and ends the day quietly in PlayDay.
 */
#include "player/acts/day.h"

#include "field/player/map_player_controller.h"
#include "player/acts/facilities.h"
#include "player/acts/guild.h"
#include "player/acts/menu.h"
#include "player/acts/menu_tour.h"
#include "player/acts/runes.h"
#include "player/acts/smithy.h"
#include "player/acts/trip.h"
#include "player/plans/story.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "tables/Town.h"
#include "tables/TownLabel.h"

namespace {

// Ties a door on the town map to the scene behind it and to the event under which its story
// scripts are looked up.
struct Facility {
    TownLabel point;
    const char* scene;
    EventListLabel event;
};
constexpr Facility guild{TownLabel::TOWN_01, "Town_01", EventListLabel::EVENT_SYSTEM_02},
    smithy{TownLabel::TOWN_02, "Town_02", EventListLabel::EVENT_SYSTEM_03},
    tavern{TownLabel::TOWN_03, "Town_03", EventListLabel::EVENT_SYSTEM_04},
    store{TownLabel::TOWN_04, "Town_04", EventListLabel::EVENT_SYSTEM_05},
    temple{TownLabel::TOWN_05, "Town_05", EventListLabel::EVENT_SYSTEM_06},
    arena{TownLabel::TOWN_06, "Town_06", EventListLabel::EVENT_SYSTEM_07};

struct CreditsBegan {};

bool IsOpen(const Facility& facility) { return MFunc::IfFlagParam(Rules::Row(facility.point)); }

void GoToSquare(Session& session) {
    ReturnToSquare(session);
    if (session.Scene() == "Ending") throw CreditsBegan();
}

// An event at the door may lead somewhere else, or turn everybody away.
void Visit(Session& session, const Facility& facility, std::initializer_list<void (*)(Session&)> errands) {
    for (const auto errand : errands) {
        // The scene is checked again for each errand, because the one before may have left the
        // facility. After three presses without getting in, the visit is dropped, already back on
        // the square.
        for (int tries = 0; session.Scene() != facility.scene; ++tries) {
            GoToSquare(session);
            if (!IsOpen(facility) || tries == 3) return;
            session.Press(fmt::format("Points/{}", NameOf(facility.point)));
        }
        errand(session);
    }
    GoToSquare(session);
}

void FollowStoryInTown(Session& session) {
    // The flag is cleared as each round begins and set by a visit, so the rounds stop after one
    // that finds nothing due.
    for (bool hasFoundOne = true; std::exchange(hasFoundOne, false);)
        for (const Facility& facility : {guild, smithy, tavern, store, temple, arena}) {
            const ScpLabel script = Plans::DueScript(session.journal, facility.event);
            if (!script || !IsOpen(facility)) continue;
            // Counted before the visit, so the attempt is on record even if the door leads
            // elsewhere.
            ++session.journal.scriptsSought[script];
            // Walking in is enough to start the script, so the errand itself is empty.
            Visit(session, facility, {[](Session&) {}});
            hasFoundOne = true;
        }
}

void Morning(Session& session) {
    FollowStoryInTown(session);
    Visit(session, guild, {SettleQuests, ChooseSubJobs, Train});
    // Follows the training, so that skills learned just now can be set at once.
    SetPassiveSkills(session);
    if (session.journal.day % 3 == 0) ClaimTrophies(session);
    ReadTomes(session);
    FollowStoryInTown(session);
}

void Evening(Session& session) {
    FollowStoryInTown(session);
    if (session.IsDue("use a skill")) HealBySkill(session);
    Visit(session, temple, {Heal});
    Visit(session, arena, {FightInArena});
    // Arena matches cost health, so the party is healed a second time once entries have been used.
    if (Session::Game().arenaNum > 0) Visit(session, temple, {Heal});
    Visit(session, tavern, {Eat});
    Visit(session, store, {SellSurplus, GoShopping});
    Visit(session, smithy, {Craft});
    FollowStoryInTown(session);
    EquipParty(session);
    Visit(session, store, {BuyRunes});
    Visit(session, guild, {SettleQuests});
    if (session.journal.chapter.days == 2) TourMenu(session);
    if (session.IsNew("buy with jewels")) BuySkipCard(session);
    Visit(session, smithy, {RescueRunes, SetRunes, OpenShop});
    FollowStoryInTown(session);
}

}  // namespace

void ReturnToSquare(Session& session) {
    // The ending also stops the loop, as there is no way back to the town from it; callers must
    // check which scene they got.
    while (session.Scene() != "Town_00" && session.Scene() != "Ending")
        MapPlayerController::Find() ? Explore(session) : session.Back();
}

void PlayDay(Session& session, DungeonLabel dungeon) {
    try {
        GoToSquare(session);
        Morning(session);
        // If the morning already led into a dungeon, no second trip is begun. A zero label leaves
        // the choice to the story.
        if (!Session::Game().dungeonFlag) MakeTrip(session, dungeon ? dungeon : Plans::NextDungeon(session.journal));
        GoToSquare(session);
        Evening(session);
    } catch (const CreditsBegan&) {
    }
}
