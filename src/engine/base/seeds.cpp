#include "engine/base/seeds.h"

#include <random>

namespace {

std::mt19937& Generator() {
    static std::mt19937 generator(std::random_device{}());
    return generator;
}

}  // namespace

unsigned NewSeed() { return static_cast<unsigned>(Generator()()); }

void RepeatSeeds(unsigned sequence) { Generator().seed(sequence); }
