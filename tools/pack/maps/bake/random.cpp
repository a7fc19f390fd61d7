#include "maps/bake/random.h"

#include <glm/gtx/spline.hpp>

#include "maps/bake/grid.h"

namespace {

constexpr int waves = 64, samplesPerWave = 6;

// Enlarges the rows with a spline and swaps the axes.
Grid<float> StretchedAndTransposed(const Grid<float>& grid) {
    return Grid<float>::Of({grid.Size().y, waves * samplesPerWave}, [&](glm::ivec2 at) {
        const auto knot = [&](int i) { return glm::vec1(grid[{(at.y / samplesPerWave + i) % waves, at.x}]); };
        const float share = static_cast<float>(at.y % samplesPerWave) / samplesPerWave;
        return std::clamp(glm::catmullRom(knot(0), knot(1), knot(2), knot(3), share).x, -1.0f, 1.0f);
    });
}

// All noise reads one repeating tile, each at its own scale and offset.
const Grid<float> tile = [] {
    Random random(1);
    const auto knots = Grid<float>::Of(glm::ivec2(waves), [&](glm::ivec2) {
        const glm::vec2 two = random.InSquare();
        return two.x + two.y + random.Unit() - 1.5f;
    });
    return StretchedAndTransposed(StretchedAndTransposed(knots));
}();

}  // namespace

Noise::Noise(Random& random, glm::vec2 wavelength)
    : m_Scale(static_cast<float>(samplesPerWave) / wavelength),
      m_Offset((random.InSquare() + 1.0f) * glm::vec2(tile.Size())) {}

float Noise::operator()(glm::vec2 point) const { return tile.SampleTiled(point * m_Scale + m_Offset); }
