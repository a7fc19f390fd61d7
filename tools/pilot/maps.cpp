#include "pilot/maps.h"

#include "core/game/game_system.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/walk/walk_space.h"
#include "field/player/map_player_controller.h"
#include "rules/game.h"
#include "tables/SceneFile.h"
#include "town/hub/dungeon_rules.h"

void SetOutFor(Pilot& pilot, DungeonLabel dungeon) {
    SceneChangeManager& changer = *SceneChangeManager::I();
    pilot.WaitUntil([&] { return changer.isIdle(); }, "the last scene change to end");
    Rules::Game().activeSceneLabel = DungeonRules::SetOut(dungeon);
    const std::string& scene = Rules::Row(Rules::Game().activeSceneLabel).SceneName;
    GameSystem::I()->SetEscapeCallback(nullptr);
    changer.SceneChange(scene, false);
    pilot.WaitUntil([&] { return pilot.world.IsSceneLoaded(scene) && MapPlayerController::Find(); }, scene);
}

bool AwaitControl(Pilot& pilot) {
    const auto isFree = [] {
        const MapPlayerController* player = MapPlayerController::Find();
        return player && player->GetPhase() == MapPlayerController::ePhase::Active && !player->IsFrozen() &&
               SceneChangeManager::I()->isIdle();
    };
    return pilot.WaitUntil(isFree, "the player to be free");
}

void StandAt(Pilot& pilot, glm::vec3 point) {
    constexpr float searchRadius = 10;
    MapPlayerController::I()->SetWarp(WalkSpace::CurrentMesh()->Nearest(point, searchRadius).value_or(point));
    pilot.Frames(3);
}

void StandBefore(Pilot& pilot, std::string_view thing) {
    if (pilot.WaitFor(thing)) StandAt(pilot, pilot.Find(thing)->WorldPosition() - glm::vec3(0, 0, 1));
}
