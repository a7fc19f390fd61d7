#pragma once

#include <span>

#include "maps/map_source.h"

struct Tables;
class WalkMesh;

// Reports what a map's things and the tables disagree on. `maps` are the names of all maps that have a file.
void CheckRows(Pack& pack, const Tables& tables, const MapSource& map, std::span<const std::string> maps);

// Throws a ContentError if anything cannot be walked to from the start. `mesh` is null if nothing is walkable.
void CheckWalking(const MapSource& map, const WalkMesh* mesh);
