#pragma once

#include "maps/bake/relief.h"

// Fills in the vertices, indices and patches: few large triangles where the ground is flat, small ones on cliffs, and
// no cracks between them.
void BuildMesh(const Relief& relief, TerrainData& terrain);
