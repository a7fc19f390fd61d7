#include "debug/test_scenes/walking.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/base/objects/world.h"
#include "engine/stage/input/input.h"
#include "engine/walk/walk_mesh_builder.h"
#include "engine/walk/walk_space.h"

void Ground_Test::OnAwake() {
    const glm::vec2 corner(static_cast<float>(reach));
    GetComponent<WalkSpace>()->SetMesh(WalkMesh::Load(BuildWalkMesh(-corner, corner, [](glm::vec2) { return 0.0f; })));
    for (int x = -reach; x <= reach; x += 2)
        for (int z = -reach; z <= reach; z += 2)
            if (Object* mark = World::Current().Instantiate(markTemplate, &GetObject()))
                mark->place.position = glm::vec3(x, 0, z);
}

int Player_Test::AngleOf(glm::vec2 stick) {
    if (std::abs(stick.y) >= std::abs(stick.x)) return stick.y < 0 ? 0 : 2;
    return stick.x > 0 ? 1 : 3;
}

void Player_Test::Update() {
    const glm::vec2 stick = Input::Current().Stick();
    if (agent) agent->Move(glm::vec3(stick.x, -Gravity, stick.y) * speed * World::Current().clock.Delta());

    const bool isWalking = stick != glm::vec2(0);
    const int mode = isWalking ? 1 : 0, angle = isWalking ? AngleOf(stick) : _nowAngle;
    myAnime->SetBool("isWalk", isWalking);
    myAnime->SetFloat("angle", static_cast<float>(angle));
    if (mode != _nowMode || angle != _nowAngle) myAnime->SetTrigger("ModeChenge");
    _nowMode = mode;
    _nowAngle = angle;
}

void PlayerCamera_Test::Start() {
    player = World::Current().Find<Player_Test>();
    LateUpdate();
    if (auto* myCamera = World::Current().Find<MapCamera>())
        myCamera->pitch = glm::degrees(std::atan2(distance.y, -distance.z));
}

void PlayerCamera_Test::LateUpdate() {
    if (player) GetObject().SetWorldPosition(player->GetObject().WorldPosition() + distance);
}

// The line of sight past the top of a sprite that faces the camera meets the plane of the leaning one at its new top.
float CharaModelChenge_Test::Stretch(glm::vec3 foot, float height, glm::vec3 eye, float lerp) {
    const glm::vec3 toEye(0, eye.y - foot.y, eye.z - foot.z);
    const glm::vec3 side = glm::cross(-toEye, glm::vec3(0, 1, 0));
    const glm::vec3 sight = glm::normalize(glm::cross(side, -toEye)) * height - toEye;
    const glm::vec3 normal = glm::mix(toEye, glm::vec3(0, 0, toEye.z), lerp);
    const glm::vec3 top = toEye - sight * (glm::dot(normal, toEye) / glm::dot(normal, sight));
    const float stretch = glm::length(top) / height;
    return std::isfinite(stretch) ? stretch : 1;  // seen from straight above it has no such plane
}

float CharaModelChenge_Test::Lean(glm::vec3 foot, glm::vec3 eye, float lerp) {
    const float up = eye.y - foot.y, away = std::abs(eye.z - foot.z);
    return glm::degrees(std::atan2(up, away) - std::atan2(up * (1 - lerp), away));
}

void CharaModelChenge_Test::Update() {
    if (!GetComponent<Billboard>()->WasDrawn()) return;
    const glm::vec3 eye = MapCamera::Main()->GetObject().WorldPosition();
    if (std::exchange(bufCameraPos, eye) != eye) Resize();
}

void CharaModelChenge_Test::Resize() {
    const MapCamera* camera = MapCamera::Main();
    if (!camera) return;
    Billboard& billboard = *GetComponent<Billboard>();
    const glm::vec3 foot = GetObject().WorldPosition(), eye = camera->GetObject().WorldPosition();
    GetObject().place.scale.y = Stretch(foot, mySprite->GetObject().Size().y * billboard.unit, eye, lerp);
    billboard.lean = Lean(foot, eye, lerp);
}
