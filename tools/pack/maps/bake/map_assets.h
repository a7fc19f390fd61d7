#pragma once

#include "maps/scene_text.h"
#include "pack.h"

// The slow half of the map compiler: each function is the work of one cached job.

// The terrain, lightmaps, minimaps and walk mesh. Throws a ContentError if a thing cannot be walked to.
Pack::Assets BakeMap(const MapSource& map, const MapNames& names, const MapArt& art);

// The sheet with all pictures of these props that are sprites.
Pack::Assets MakePropSheet(const std::set<std::string>& props, const std::string& prefix, const MapArt& art);

Pack::Assets PhotographStage(const MapSource& stage, const StageShot& shot, const MapArt& art);
