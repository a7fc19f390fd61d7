#pragma once

#include "maps/bake/grid.h"

class Picture;

// Premultiplied RGBA. Unlike a Picture, threads may share one for reading.
using FloatImage = Grid<glm::vec4>;

FloatImage ToImage(const Picture& picture);
Picture ToPicture(const FloatImage& image);

// Paints `source` over the rectangle of `target` from `min` to `max`, in pixels; mirrored if min.x > max.x. With
// `wraps`, what leaves the target on one side comes in on the other.
void Stamp(FloatImage& target, const FloatImage& source, glm::vec2 min, glm::vec2 max, glm::vec3 tint = glm::vec3(1),
           bool wraps = false);

FloatImage Shrunk(const FloatImage& image, int factor);  // the means of squares of pixels
