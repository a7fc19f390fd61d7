#include "player/acts/trip.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "battle/flow/battle_manager.h"
#include "core/game/global_static_param.h"
#include "engine/walk/walk_space.h"
#include "field/events/gathering_point.h"
#include "field/events/map_enemy_point.h"
#include "field/events/map_treasure_point.h"
#include "field/events/story_points.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "player/acts/battle.h"
#include "player/acts/gate.h"
#include "player/acts/menu.h"
#include "player/plans/party.h"
#include "player/plans/story.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "script/scp_controller.h"
#include "tables/all_rows.h"

using Rules::Row;

namespace {

constexpr int mostTripsBeforeBoss = 3;

glm::vec3 PlayerPosition() { return MapPlayerController::I()->Position(); }

glm::vec3 PositionOf(const MapEventBase& thing) {
    const auto* monster = dynamic_cast<const MapEnemyPoint*>(&thing);
    return monster && monster->Character() ? monster->Character()->Body().WorldPosition()
                                           : thing.GetObject().WorldPosition();
}

template <class... Kind>
bool Is(const MapEventBase& thing) {
    return (... || dynamic_cast<const Kind*>(&thing));
}

bool IsPresent(const MapEventBase& thing) {
    return thing.IsRunning() && thing.GetState() >= eMapEventState::NON_ACTIVE &&
           thing.GetState() < eMapEventState::PLAY;
}

bool IsInReach(const MapEventBase& thing) {
    const auto& near = Session::Game().activeEvent;
    return !near.empty() && near.back().Get() == &thing;
}

std::vector<MapEventBase*> ThingsOnMap() {
    std::vector<MapEventBase*> things;
    for (const auto& child : MapController::I()->GetObject().Parent()->Children())
        if (auto* thing = child->GetComponent<MapEventBase>()) things.push_back(thing);
    return things;
}

SceneFileLabel DestinationOf(const MapJumpPoint& exit) {
    return Row(exit.GetMapPointLink()->ToMapPointLinkLabel).SceneFileLabel;
}

// The direction along the walk mesh, or none at the goal.
glm::vec2 Heading(glm::vec3 goal) {
    for (const glm::vec3 corner : WalkSpace::CurrentMesh()->FindPath(PlayerPosition(), goal))
        if (const glm::vec2 way = Flat(corner) - Flat(PlayerPosition()); glm::length(way) > 0.15f)
            return glm::normalize(way);
    return {0, 0};
}

double PartyHealth() {
    double sum = 0;
    for (const CharacterInfo& member : Session::Game().playerInfo) sum += Plans::HpShare(member);
    return sum;
}

bool IsShortOfMp() {
    constexpr double least = 0.3;
    double now = 0, most = 0;
    for (const CharacterInfo& member : Session::Game().playerInfo) {
        now += member.saveParam.mpNow;
        most += MCharaParam::GetParam(member, CharaParamType::MpMax);
    }
    return now < least * most;
}

auto ChestsOpened() { return std::ranges::count(Session::Game().treasureOpenFlag, true); }

class Trip {
public:
    explicit Trip(Session& session)
        : m_Session(session),
          m_Journal(session.journal),
          m_Dungeon(Session::Game().dungeonLabel),
          m_IsErrand(!Row(m_Dungeon).HardFlag && Plans::PartyLevel() > Plans::MonsterLevel(m_Dungeon) + 8) {}

    void Run() {
        while (MapPlayerController::Find() && m_Session.Scene() != "Ending") {
            if (m_Visited.insert(Session::Game().activeSceneLabel).second) Arrive();
            const bool isFit = Recover(0.6) && !m_Session.wasDefeated && !m_IsExhausted;
            const bool hasPurpose =
                !m_IsErrand || m_Dungeon == Plans::NewestDungeon() || Plans::HasErrandIn(m_Journal, m_Dungeon);
            if (MapEventBase* target = isFit && hasPurpose ? NextTarget() : nullptr)
                Visit(*target);
            else
                Return();
        }
        m_Session.wasDefeated = false;
    }

    // Throws Beaten.
    [[noreturn]] void Hunt() {
        while (true) {
            MapEventBase* monster = Nearest(Is<MapEnemyPoint>);
            if (!monster && !WayOn()) m_Session.Fail("The party has beaten every monster");
            Visit(monster ? *monster : *WayOn());
        }
    }

private:
    // A monster may come before any button of the map, so only a success counts.
    void Return() {
        m_Session.Press("CommandBar/Return");
        if (m_Session.Scene() == "Town_00") m_Journal.checklist.Tick("return to town");
    }

    void ZoomMinimap() {
        const int& zoom = GlobalStaticParam::OptionData().miniMapZoomType;
        for (int taps = 0; taps == 0 || zoom != 0; ++taps) {
            m_Session.Press("MiniMap/Zoom");
            if (zoom != 0) m_Journal.checklist.Tick("zoom the minimap");
        }
    }

    void RecoverBySkills() {
        const double before = PartyHealth();
        m_Session.Press("CommandBar/Recover");
        if (PartyHealth() > before) m_Journal.checklist.Tick("recover on a map");
    }

    void Arrive() {
        m_Session.Pause(1);  // the minimap fades in
        m_Session.Proceed();
        m_Session.Look(m_Session.Scene());
        if (m_Session.IsDue("zoom the minimap")) ZoomMinimap();
        if (m_Visited.size() == 3 && m_Journal.IsFirstTime(fmt::format("quit in chapter {}", Plans::Chapter()))) {
            SaveOnMap(m_Session);
            throw Quit();
        }
        for (const MapEventBase* thing : ThingsOnMap())
            if (Is<MapEventPoint, MapEventObject>(*thing)) m_Journal.eventPlaces[thing->GetObject().Name()] = m_Dungeon;
    }

    // Heals whoever is below that share of their HP. Returns whether the party can go on.
    bool Recover(double share) {
        const auto anyBelow = [](double limit) {
            return std::ranges::any_of(Session::Game().playerInfo,
                                       [&](const CharacterInfo& member) { return Plans::HpShare(member) < limit; });
        };
        // A battle may interrupt it.
        while (m_RecoveredAfter < std::pair(m_Journal.battles, share)) {
            m_RecoveredAfter = {m_Journal.battles, share};
            if (anyBelow(share)) RecoverBySkills();
            UsePotions(m_Session, share);
        }
        return !anyBelow(0.5);
    }

    MapJumpPoint* WayOn() const {
        for (MapEventBase* thing : ThingsOnMap()) {
            auto* exit = dynamic_cast<MapJumpPoint*>(thing);
            if (exit && IsPresent(*exit) && DestinationOf(*exit) > Session::Game().activeSceneLabel) return exit;
        }
        return nullptr;
    }

    bool HasWaitedLongEnough() const { return m_Journal.chapter.trips[m_Dungeon] >= mostTripsBeforeBoss; }

    // What waits on a dungeon's last map is a boss: the player first gets as strong as the monsters around it.
    bool DaresEvents() const {
        return WayOn() || Plans::PartyLevel() > Plans::MonsterLevel(m_Dungeon) || HasWaitedLongEnough();
    }

    MapEventBase* Nearest(const std::function<bool(const MapEventBase&)>& isWanted) const {
        auto things = ThingsOnMap();
        std::erase_if(things, [&](const MapEventBase* thing) { return !IsPresent(*thing) || !isWanted(*thing); });
        const auto distance = [](const MapEventBase* thing) {
            return glm::distance(PositionOf(*thing), PlayerPosition());
        };
        return things.empty() ? nullptr : std::ranges::min(things, {}, distance);
    }

    MapEventBase* NextTarget() {
        for (const MapEventBase* thing : ThingsOnMap())
            if (Is<MapEnemyPoint>(*thing) && !IsPresent(*thing)) m_Done.insert(thing->GetObject().Name());
        const auto isLoot = [&](const MapEventBase& thing) {
            return !m_Done.contains(thing.GetObject().Name()) &&
                   (Is<MapTreasurePoint>(thing) || (!m_IsErrand && Is<MapPartsSearchPoint>(thing)) ||
                    (!m_IsErrand && m_Journal.options.huntsMonsters && Is<MapEnemyPoint>(thing)));
        };
        const auto isDue = [&](const MapEventBase& thing) {
            return Is<MapEventPoint, MapEventObject>(thing) && Plans::DueScriptAt(m_Journal, thing.GetObject().Name());
        };
        if (MapEventBase* loot = Nearest(isLoot)) return loot;
        if (MapEventBase* event = DaresEvents() ? Nearest(isDue) : nullptr) return event;
        return WayOn();
    }

    // Returns false if a battle or a script came first.
    bool WalkTo(const MapEventBase& thing) {
        const auto isInterrupted = [] {
            return MapPlayerController::I()->IsFrozen() || ScpController::I()->isEnable();
        };
        glm::vec3 lastPlace = PlayerPosition();
        for (int frames = 1; !IsInReach(thing) && !isInterrupted(); ++frames) {
            const glm::vec2 heading = Heading(PositionOf(thing));
            m_Session.HoldStick(heading, 1);
            if (frames % 20 != 0 || isInterrupted()) continue;
            // A chest or a person may stand in the way, or another thing's button may cover this one's.
            if (glm::distance(std::exchange(lastPlace, PlayerPosition()), PlayerPosition()) < 0.5f) {
                const auto angle = static_cast<float>(frames);
                m_Session.HoldStick({std::cos(angle), std::sin(angle)}, 12);
            }
        }
        return !isInterrupted();
    }

    void Visit(MapEventBase& thing) {
        const std::string name = thing.GetObject().Name();
        const bool isEvent = Is<MapEventPoint, MapEventObject>(thing), isChest = Is<MapTreasurePoint>(thing);
        const ScpLabel script = isEvent ? Plans::DueScriptAt(m_Journal, name) : ScpLabel::NONE;
        if (isEvent && (!Recover(0.9) || m_Session.wasDefeated)) return;
        m_IsExhausted = isEvent && !WayOn() && IsShortOfMp() && !HasWaitedLongEnough();
        if (m_IsExhausted) return;
        const bool hasArrived = WalkTo(thing), gathers = hasArrived && Is<MapPartsSearchPoint>(thing);
        const int parts = Plans::PartsOwned();
        const auto chests = ChestsOpened();
        if (hasArrived) {
            m_Session.Frames(2);
            if (const Object* ok = m_Session.Find("CommandBar/OK")) m_Session.TapAt(Pilot::CenterOf(*ok));
            if (isChest) m_Done.insert(name);  // it stays closed when the bag is full
        }
        const bool hasStarted = ScpController::I()->isEnable();
        m_Session.Proceed();
        if (gathers && Plans::PartsOwned() > parts) m_Journal.checklist.Tick("gather");
        if (ChestsOpened() > chests) m_Journal.checklist.Tick("open a chest");
        if (isEvent && hasStarted && !m_Session.wasDefeated) ++m_Journal.scriptsSought[script];
    }

    Session& m_Session;
    Journal& m_Journal;
    DungeonLabel m_Dungeon;
    bool m_IsExhausted = false;  // too much so for a boss, and out of potions
    bool m_IsErrand;             // the party has outgrown this dungeon, and walks past its monsters
    std::set<SceneFileLabel> m_Visited;
    std::set<std::string> m_Done;
    std::pair<int, double> m_RecoveredAfter{-1, 0};  // battle and share
};

}  // namespace

void Explore(Session& session) { Trip(session).Run(); }

void FightUntilBeaten(Session& session) {
    try {
        Trip(session).Hunt();
    } catch (const Beaten&) {
    }
}

void MakeTrip(Session& session, DungeonLabel dungeon) {
    ++session.journal.chapter.trips[dungeon];
    SetOut(session, dungeon);
    Explore(session);
}
