#pragma once

#include <span>

#include "maps/bake/map_art.h"
#include "maps/bake/relief.h"

// A prop or a lamp in its place.
struct Decoration {
    glm::vec2 point{0};                     // of the relief
    float height = 0;                       // of its foot
    std::span<const PropPicture> pictures;  // its frames; none for a lamp alone
    PropLook look = PropLook::upright;
    glm::vec2 scale{1};  // mirrored if x is negative
    float tilt = 0;      // radians
    glm::vec3 tint{1};
    float baseDepth = 0;  // props are drawn at a slant: the middle of the base is this far north of the foot
    bool castsShadow = true;
    Lamp lamp;

    glm::vec2 Size() const { return pictures[0].Units() * scale; }
    bool IsSprite() const { return !pictures.empty() && (look == PropLook::upright || look == PropLook::shining); }
};

// The landmarks of the blueprint and what its set scatters, from north to south.
std::vector<Decoration> Decorate(const Blueprint& blueprint, const Relief& relief, const MapArt& art);
