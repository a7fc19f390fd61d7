#pragma once

#include "maps/bake/light_baker.h"

// A blueprint with all that follows from it.
struct BakedMap {
    static constexpr int previewShrink = 4;

    // Sprites are named `spritePrefix` and their picture's name. `quality` is the ground picture's.
    BakedMap(const Blueprint& blueprint, const Relief& relief, const MapArt& art, std::string_view spritePrefix,
             int quality);

    const Blueprint& blueprint;
    const Relief& relief;
    std::vector<Decoration> decorations;
    LightBaker light;
    TerrainData terrain;
    std::vector<const PropPicture*> sprites;  // those that the terrain names
    FloatImage preview;                       // the unlit ground, smaller by `previewShrink`

private:
    void PaintGround(const MapArt& art, int quality);
    void AddProp(const Decoration& decoration, std::string_view spritePrefix);
    void AddGlow(const Decoration& decoration);
};
