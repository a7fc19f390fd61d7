#pragma once

#include <glm/vec3.hpp>
#include <string>

#include "engine/stage/animation/animator.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/view/billboard.h"
#include "engine/stage/view/map_camera.h"
#include "engine/walk/walker.h"

// Components for trying things out in a 3D scene without the field's rules. The scene "WalkTest" has them all.

// A level square to walk on, marked with a grid of copies of a template. Its object needs a WalkSpace.
class Ground_Test final : public Component {
public:
    void OnAwake() override;

    void Fields(auto& f) {
        f("reach", reach);
        f("markTemplate", markTemplate);
    }

private:
    int reach = 8;  // from the centre to an edge
    std::string markTemplate;
};

// Moves its object's Walker with the stick.
class Player_Test final : public Component {
public:
    static int AngleOf(glm::vec2 stick);  // 0 back, 1 right, 2 forward, 3 left; diagonals count as back or forward

    void Start() override { agent = GetComponent<Walker>(); }
    void Update() override;

    void Fields(auto& f) {
        f("speed", speed);
        f("myAnime", myAnime);
        f("Gravity", Gravity);
    }

private:
    float speed = 1, Gravity = 2;
    Ref<Animator> myAnime;
    Ref<Walker> agent;
    int _nowAngle = 0;
    int _nowMode = 0;  // 1 while walking
};

// Keeps its object at a fixed offset from the Player_Test. The camera is aimed once, and only up or down.
class PlayerCamera_Test final : public Component {
public:
    void Start() override;
    void LateUpdate() override;

    void Fields(auto& f) { f("distance", distance); }

private:
    Ref<Player_Test> player;
    glm::vec3 distance{0};
};

// Tilts its object's Billboard towards upright, and stretches it so that it still looks equally tall.
class CharaModelChenge_Test final : public Component {
public:
    // `lerp` is 0 for a sprite that faces the camera and 1 for an upright one. The camera looks along +z.
    static float Stretch(glm::vec3 foot, float height, glm::vec3 eye, float lerp);
    static float Lean(glm::vec3 foot, glm::vec3 eye, float lerp);  // degrees from facing the camera

    void Start() override { Resize(); }
    void Update() override;

    void Fields(auto& f) {
        f("mySprite", mySprite);
        f("lerp", lerp);
    }

private:
    void Resize();

    Ref<Image> mySprite;
    float lerp = 0.5f;
    glm::vec3 bufCameraPos{0};
};
