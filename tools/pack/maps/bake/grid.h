#pragma once

#include <algorithm>
#include <cmath>
#include <glm/glm.hpp>
#include <vector>

// A rectangle of values, row by row from the top. The value (x, y) is a sample at (x + 0.5, y + 0.5).
template <class T>
class Grid {
public:
    Grid() = default;
    explicit Grid(glm::ivec2 size, T value = T())
        : m_Size(size), m_Values(static_cast<std::size_t>(size.x) * size.y, value) {}

    // A grid of valueAt(glm::ivec2).
    static Grid Of(glm::ivec2 size, const auto& valueAt) {
        Grid grid(size);
        grid.ForEach([&](glm::ivec2 at, T& value) { value = valueAt(at); });
        return grid;
    }

    glm::ivec2 Size() const { return m_Size; }
    bool Contains(glm::ivec2 at) const { return at.x >= 0 && at.y >= 0 && at.x < m_Size.x && at.y < m_Size.y; }
    const std::vector<T>& Values() const { return m_Values; }

    T& operator[](glm::ivec2 at) { return m_Values[static_cast<std::size_t>(at.y) * m_Size.x + at.x]; }
    const T& operator[](glm::ivec2 at) const { return m_Values[static_cast<std::size_t>(at.y) * m_Size.x + at.x]; }
    const T& Clamped(glm::ivec2 at) const { return (*this)[glm::clamp(at, glm::ivec2(0), m_Size - 1)]; }

    // Bilinear samples. Beyond the edges the first one continues them, the second one repeats the grid.
    T Sample(glm::vec2 point) const {
        point = glm::clamp(point - 0.5f, glm::vec2(0), glm::vec2(m_Size - 1));
        const glm::ivec2 first(point);
        return Blend(first, glm::min(first + 1, m_Size - 1), point - glm::vec2(first));
    }
    T SampleTiled(glm::vec2 point) const {
        const glm::ivec2 whole(glm::floor(point + 0.5f)), second = (whole % m_Size + m_Size) % m_Size;
        const glm::ivec2 first(second.x ? second.x - 1 : m_Size.x - 1, second.y ? second.y - 1 : m_Size.y - 1);
        return Blend(first, second, point + 0.5f - glm::vec2(whole));
    }

    // Calls visit(glm::ivec2, T&) for all values, or for those within a rectangle.
    void ForEach(const auto& visit) { ForEachIn({0, 0}, m_Size, visit); }
    void ForEachIn(glm::vec2 min, glm::vec2 max, const auto& visit) {
        const glm::ivec2 from = glm::max(glm::ivec2(glm::floor(min)), 0),
                         to = glm::min(glm::ivec2(glm::ceil(max)), m_Size);
        for (int y = from.y; y < to.y; ++y)
            for (int x = from.x; x < to.x; ++x) visit(glm::ivec2(x, y), (*this)[{x, y}]);
    }

private:
    T Blend(glm::ivec2 a, glm::ivec2 b, glm::vec2 share) const {
        const glm::vec2 rest = 1.0f - share;
        return (*this)[a] * (rest.x * rest.y) + (*this)[{b.x, a.y}] * (share.x * rest.y) +
               (*this)[{a.x, b.y}] * (rest.x * share.y) + (*this)[b] * (share.x * share.y);
    }

    glm::ivec2 m_Size{0};
    std::vector<T> m_Values;
};

inline glm::vec2 CentreOf(glm::ivec2 sample) { return glm::vec2(sample) + 0.5f; }

// 0 at `from`, 1 at `to`, smooth between them. `from` may be the larger one.
inline float Ramp(float from, float to, float value) {
    const float share = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

// Close to a Gaussian blur with that standard deviation, in samples.
Grid<float> Blurred(Grid<float> grid, float deviation);

// The distance in samples to the outline of the values above `threshold`: positive inside, negative outside.
Grid<float> SignedDistance(const Grid<float>& mask, float threshold = 0.5f);
