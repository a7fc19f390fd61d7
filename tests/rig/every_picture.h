#pragma once

#include "engine/stage/render/sprite.h"

// Without packages: every picture is there, 32 units large.
struct EveryPicture {
    EveryPicture() {
        SetSpriteSource([](std::string_view name) {
            auto sprite = std::make_shared<Sprite>();
            sprite->name = name;
            sprite->size = {32, 32};
            return sprite;
        });
    }
    ~EveryPicture() { SetSpriteSource(nullptr); }
};
