#pragma once

#include "maps/bake/decoration.h"
#include "maps/bake/random.h"

// Paints the unlit picture of a map's ground, cliffs and water. Several threads may paint at once.
class GroundPainter {
public:
    GroundPainter(const Blueprint& blueprint, const Relief& relief, const MapArt& art,
                  std::span<const Decoration> decorations);

    FloatImage PaintRows(int top, int count) const;

private:
    // A material with its texture at hand.
    struct Coat {
        const Grid<glm::vec3>* texture;
        glm::vec3 color;
        float contrast;
    };
    // One texel of the picture, and the ground that it shows.
    struct Texel {
        glm::vec2 place, point;
        float height;
        Site site;
        float grain;   // fine noise that frays edges
        float detail;  // falls where the ground is hardly seen, which makes the picture smaller
    };

    static Coat Prepare(const Material& material, const MapArt& art);
    static glm::vec3 ColorOf(const Coat& coat, const Texel& texel);
    static void Cover(glm::vec3& color, const Coat& coat, const Texel& texel, float share);

    glm::vec3 Paint(glm::vec2 place) const;
    glm::vec3 Soil(const Texel& texel) const;
    void AddCliff(glm::vec3& color, const Texel& texel) const;
    glm::vec3 RockFace(const Texel& texel) const;
    void AddMasonry(glm::vec3& color, const Texel& texel) const;
    glm::vec3 Blocks(const Texel& texel, glm::vec2 at, glm::vec2 size, float jointWidth = 0.05f) const;
    glm::vec3 SideBlocks(const Texel& texel) const;
    glm::vec3 Timbering(const Texel& texel) const;
    void AddWater(glm::vec3& color, const Texel& texel) const;
    void AddBridge(glm::vec3& color, const Texel& texel) const;

    const MapSet& m_Set;
    const Relief& m_Relief;
    std::span<const Decoration> m_Decorations;
    float m_Cell, m_TexelsPerUnit;
    Coat m_Floor, m_Patches, m_Verge, m_Path, m_Shore, m_Rock, m_Moss, m_Plaster;
    Random m_Random;
    Noise m_PatchNoise{m_Random, 3.5f}, m_MossNoise{m_Random, 1.6f}, m_Grain{m_Random, 0.22f};
    Noise m_Waves{m_Random, {0.9f, 0.2f}}, m_WoodGrain{m_Random, {0.05f, 0.75f}};
};
