#include "pilot/photographer.h"

#include <cstdlib>
#include <gdk-pixbuf/gdk-pixbuf.h>

#include "engine/base/text/log.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/render/renderer.h"
#include "engine/stage/render/target.h"

Photographer::Photographer() {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);  // nobody here reads the event that Ctrl-C would become
    if (const auto problem = m_Window.Open({.title = "Photographer"}); problem.empty())
        m_Renderer = std::make_unique<Renderer>();
    else
        Log::Error("{}", problem);
}

Photographer::~Photographer() = default;

bool Photographer::Save(const std::filesystem::path& file) {
    if (!m_Renderer) return false;
    const ScreenSize& screen = CurrentScreen();
    m_Painter.Begin(screen.pixels, screen.bar);
    DrawCanvases(m_Painter);
    const Target target(screen.window, false);
    target.Use();
    m_Renderer->Draw(m_Painter, screen.window);
    const auto pixels = target.Read();
    GdkPixbuf* picture = gdk_pixbuf_new_from_data(pixels.data(), GDK_COLORSPACE_RGB, true, 8, screen.window.x,
                                                  screen.window.y, screen.window.x * 4, nullptr, nullptr);
    const bool isWritten = gdk_pixbuf_save(picture, file.c_str(), "png", nullptr, "compression", "2", nullptr);
    g_object_unref(picture);
    return isWritten;
}
