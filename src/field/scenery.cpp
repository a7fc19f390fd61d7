/*
 * Adjusts a map's scenery to the options, the difficulty and the camera. One component reacts to
 * option changes, while the others keep checking: a decoration follows its billboard, and a canvas
 * pin follows a point of the world.
 */
#include "field/scenery.h"

#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/view/billboard.h"
#include "engine/stage/view/map_camera.h"
#include "field/game_access.h"
#include "field/player/map_player_controller.h"
#include "state/current_options.h"

Routine MapObjectSetActive::Subscribe() {
    co_await WaitUntil{[] { return GameSystem::Find() != nullptr; }};
    Apply();
    Field::Game().optionChangeCallback.Add({this, &MapObjectSetActive::Apply});
}

void MapObjectSetActive::Apply() {
    const auto show = [](const std::vector<Ref<Object>>& objects, bool flag) {
        for (const auto& object : objects)
            if (object) object->SetActive(flag);
    };
    const bool fullDetail = GlobalStaticParam::OptionData().GameMode == eOptionParam_GameMode::Normal;
    show(fastModeDisableList, fullDetail);
    // Fast mode leaves the two difficulty lists as they are. Otherwise the later calls win: on a
    // normal map, an object in both fastModeDisableList and hardModeList is shown above and hidden
    // again below.
    if (!fullDetail) return;
    show(normalModeList, !Field::IsHardMode());
    show(hardModeList, Field::IsHardMode());
}

void MapRenderController::Update() {
    const auto* billboard = GetComponent<Billboard>();
    if (TopObject) TopObject->SetActive(billboard && billboard->WasDrawn());
}

// The camera moves in the late update; this phase comes after it.
void MapPin::Start() { World::Current().StepInPhase<&MapPin::Follow>(Phase::Timeline, *this); }

bool MapPin::Follow() {
    const MapCamera* camera = MapCamera::Main();
    const MapPlayerController* player = MapPlayerController::Find();
    const glm::vec3 point = GetObject().Parent()->WorldPosition() + glm::vec3(0, m_Height, 0);
    const bool shown = camera && player && !player->IsFrozen() && camera->Sees(point, 1);
    GetComponent<Canvas>()->visible = shown;
    // The pin moves only while it is shown, which also guarantees the camera that the conversion
    // needs.
    if (shown) m_Pin->SetWorldPosition({camera->WorldToCanvas(point), 0});
    return true;
}
