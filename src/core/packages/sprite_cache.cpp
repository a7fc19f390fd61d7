#include "core/packages/sprite_cache.h"

void SpriteCache::Load(std::string_view name) {
    if (m_Kept.contains(name)) return;
    if (auto sprite = FindSprite(name)) m_Kept.emplace(name, std::move(sprite));
}

// An unknown name is not remembered: its atlas may be opened later.
SpritePtr SpriteCache::Get(std::string_view name) {
    for (const Sprites* sprites : {&m_Kept, &m_Passing})
        if (const auto found = sprites->find(name); found != sprites->end()) return found->second;
    auto sprite = FindSprite(name);
    if (sprite) m_Passing.emplace(name, sprite);
    return sprite;
}
