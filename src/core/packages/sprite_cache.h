#pragma once

#include <map>
#include <string>

#include "engine/stage/render/sprite.h"

// Pictures that were looked up in the open atlases once.
class SpriteCache {
public:
    void Load(std::string_view name);  // survives Release
    SpritePtr Get(std::string_view name);
    void Release() { m_Passing.clear(); }

private:
    using Sprites = std::map<std::string, SpritePtr, std::less<>>;
    Sprites m_Kept, m_Passing;
};
