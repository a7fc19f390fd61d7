#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <random>

// Uniform numbers that are the same with every standard library.
class Random {
public:
    explicit Random(std::uint32_t seed) : m_Engine(seed) {}

    float Unit() { return static_cast<float>(m_Engine() >> 8) / (1 << 24); }  // in [0, 1)
    float Between(float low, float high) { return low + (high - low) * Unit(); }
    glm::vec2 InSquare() { return {Unit(), Unit()}; }
    const auto& OneOf(const auto& list) { return list[m_Engine() % list.size()]; }

private:
    std::mt19937 m_Engine;
};

// Smooth noise from -1 to 1, mostly within half of that.
class Noise {
public:
    Noise(Random& random, float wavelength) : Noise(random, glm::vec2(wavelength)) {}
    Noise(Random& random, glm::vec2 wavelength);

    float operator()(glm::vec2 point) const;  // for points with positive coordinates

private:
    glm::vec2 m_Scale, m_Offset;
};
