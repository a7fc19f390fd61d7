#pragma once

#include <span>

#include "maps/bake/image.h"

// Repeating textures made of the art set's terrain hexagons and rocks.

FloatImage LayHexagons(std::span<const FloatImage> variants);    // on their own grid: floors whose joints must meet
FloatImage BlendHexagons(std::span<const FloatImage> variants);  // as soft discs, so that no grid shows
FloatImage HeapBoulders(std::span<const FloatImage> variants);

// Each channel divided by its mean, with half of the hue's variation left: any colour can be multiplied in.
Grid<glm::vec3> RelativeToMean(const FloatImage& texture);

// Glints on clear ground that are added to water.
FloatImage PaintRipples();
