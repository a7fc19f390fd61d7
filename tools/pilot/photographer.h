#pragma once

#include <filesystem>
#include <memory>

#include "engine/stage/render/painter.h"
#include "engine/stage/render/window.h"

class Renderer;

// Draws the current screen to PNG files without a display. Create it before the world, which must go first: textures
// need the graphics context until they are freed.
class Photographer {
public:
    Photographer();
    ~Photographer();

    bool Save(const std::filesystem::path& file);  // false when there is no graphics driver or the file is not written
    const Painter& LastPicture() const { return m_Painter; }

private:
    Window m_Window;
    std::unique_ptr<Renderer> m_Renderer;
    Painter m_Painter;
};
