#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <optional>
#include <string>

// Returns the height of the ground at (x, z), or nothing where nobody can stand.
using GroundSampler = std::function<std::optional<float>(glm::vec2 point)>;

// Builds the stored form of a WalkMesh for the rectangle from `min` to `max` in (x, z). Pass the outline as it is
// drawn: the builder keeps walkers their radius away from it. The same ground gives the same bytes, and several threads
// may build at once. Returns an empty string if no ground is wide enough to stand on.
std::string BuildWalkMesh(glm::vec2 min, glm::vec2 max, const GroundSampler& ground);
