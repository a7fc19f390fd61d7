#include "engine/stage/render/sprite.h"

#include "engine/base/text/log.h"

namespace {

std::function<SpritePtr(std::string_view)> g_Source;

}  // namespace

void SetSpriteSource(std::function<SpritePtr(std::string_view)> source) { g_Source = std::move(source); }

SpritePtr FindSprite(std::string_view name) { return g_Source ? g_Source(name) : nullptr; }

bool FromText(std::string_view text, SpritePtr& sprite) {
    sprite = FindSprite(text);
    if (!sprite && !text.empty()) Log::Error("There is no picture \"{}\"", text);
    return true;
}
