/*
 * Keeps the one current lighting and a list of surfaces, which enter it when constructed and leave
 * it when destroyed; Running copies out those that are switched on.
 */
#include "engine/stage/view/lighting.h"

#include <algorithm>
#include <iterator>

namespace {

// Made at its first use, so it exists before a surface enters it.
std::vector<LitSurface*>& AllSurfaces() {
    static std::vector<LitSurface*> surfaces;
    return surfaces;
}

}  // namespace

SceneLighting& SceneLighting::Current() {
    static SceneLighting lighting;
    return lighting;
}

LitSurface::LitSurface() { AllSurfaces().push_back(this); }
LitSurface::~LitSurface() { std::erase(AllSurfaces(), this); }

std::vector<LitSurface*> LitSurface::Running() {
    std::vector<LitSurface*> running;
    std::ranges::copy_if(AllSurfaces(), std::back_inserter(running),
                         [](const LitSurface* surface) { return surface->IsRunning(); });
    return running;
}
