#pragma once

#include "engine/base/objects/component.h"
#include "engine/base/objects/object.h"
#include "engine/base/text/fields.h"
#include "engine/base/text/language.h"
#include "engine/stage/render/sprite.h"

// Shows one object in Japanese and another one in English.
class LanguageObjectChanger final : public Component {
public:
    void Update() override;

    void Fields(auto& f) {
        f("object_jp", object_jp, Optional);
        f("object_en", object_en, Optional);
    }

private:
    Ref<Object> object_jp, object_en;
    Language m_Language = Language::NONE;  // shown
};

// Sets the image on its object to the sprite of the current language; a missing sprite leaves it unchanged.
class LanguageSpriteChanger final : public Component {
public:
    void Update() override;

    void Fields(auto& f) {
        f("sprite_jp", sprite_jp);
        f("sprite_en", sprite_en);
    }

private:
    SpritePtr sprite_jp, sprite_en;
    Language m_Language = Language::NONE;
};
