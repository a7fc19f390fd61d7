#pragma once

#include <glm/geometric.hpp>

#include "core/scenes/scene_change_manager.h"
#include "engine/walk/walk_space.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "pilot/maps.h"
#include "rig/game_test.h"
#include "tables/all_rows.h"

// A new party on the way to the first dungeon, whose monsters stand still unless a test says otherwise.
class FieldTest : public GameTest {
protected:
    using Phase = MapPlayerController::ePhase;
    static constexpr DungeonLabel meadows = DungeonLabel::DUNGEON_01_GRASSLAND_A_N;

    FieldTest() {
        Begin(PreparedGame::NewParty);
        for (int label = 1; label < EnemyPointLabel::Num; ++label) {
            db::EnemyPoint& monster = Edit(static_cast<EnemyPointLabel>(label));
            monster.HomingStart = 0;
            monster.MoveSpeed = {0, 0};
        }
    }

    void Enter() {
        SetOutFor(*this, meadows);
        AwaitControl(*this);
    }

    static MapPlayerController& Player() { return *MapPlayerController::I(); }
    static glm::vec3 Ground(glm::vec3 point) { return WalkSpace::CurrentMesh()->Nearest(point, 10).value(); }
    static float DistanceTo(glm::vec3 point) { return glm::distance(Flat(Player().Position()), Flat(point)); }
    static bool IsDark() { return SceneChangeManager::I()->isFadeWait(); }

    template <class Event>
    Event& Thing(std::string_view name) {
        return *FindIn(*MapController::I()->GetObject().Parent(), name)->GetComponent<Event>();
    }

    void ExpectBackKeyOpensMenu() {
        Settle();
        PressBack();
        WaitUntil([&] { return world.IsSceneLoaded("Menu"); }, "the menu");
        Settle();
        PressBack();
        AwaitControl(*this);
    }
};

inline testing::AssertionResult IsNear(glm::vec2 actual, glm::vec2 expected, float tolerance = 0.01f) {
    if (glm::distance(actual, expected) <= tolerance) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "(" << actual.x << ", " << actual.y << ") is not (" << expected.x << ", "
                                       << expected.y << ")";
}
