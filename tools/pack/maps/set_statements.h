#pragma once

#include "maps/bake/map_set.h"
#include "maps/statements.h"

class MapArt;

// Applies a statement about the look. Options that it does not give keep their values. Returns false for a statement of
// another kind, and throws for a wrong one.
bool ApplyToSet(const Statement& statement, const MapArt& art, MapSet& set);

// Throws if the catalogue has no such prop.
void ExpectProp(const MapArt& art, const std::string& name);
