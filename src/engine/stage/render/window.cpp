#include "engine/stage/render/window.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <epoxy/gl.h>
#include <optional>
#include <string_view>
#include <utility>

#include "engine/base/objects/world.h"
#include "engine/stage/audio/sound_output.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/input/input.h"
#include "engine/stage/input/input_devices.h"
#include "engine/stage/render/assets.h"
#include "engine/stage/render/painter.h"
#include "engine/stage/render/renderer.h"
#include "engine/stage/render/shown_picture.h"
#include "engine/stage/render/target.h"
#include "engine/stage/render/texture.h"

namespace {

// After a swap a buffer's contents are undefined, but software drivers only copy them to the display. With a graphics
// card a whole frame costs next to nothing.
bool KeepsPicture() {
    const auto* renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return renderer && std::string_view(renderer).starts_with("llvmpipe");
}

// Without a graphics card the driver draws with a thread on every core. They cost more than they bring while each has
// little to do: eight need a quarter more time for the start than two. One for each million pixels of the display keeps
// the frame rate in the largest window. The driver asks once, when it is loaded; the player's own wish counts first.
void LimitSoftwareThreads() {
    SDL_DisplayMode display;
    if (SDL_GetDesktopDisplayMode(0, &display) != 0) return;
    const int wanted = std::max(2, (display.w * display.h + 500'000) / 1'000'000);
    if (wanted < SDL_GetCPUCount()) setenv("LP_NUM_THREADS", std::to_string(wanted).c_str(), 0);
}

// On a display with many small pixels, the usual size can hardly be read.
glm::ivec2 FirstSize(glm::ivec2 usual) {
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return usual;
    const double most = std::min(1.0 * room.w / usual.x, 1.0 * room.h / usual.y);
    return glm::dvec2(usual) * std::max(1.0, most * 2 / 3);
}

}  // namespace

struct Window::Parts {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    InputDevices devices;
    Painter painter;
    std::optional<Renderer> renderer;
    ShownPicture shown;
    std::optional<Target> smallPicture;
    float pictureScale = 1;
    int refreshes = 0;         // of the display, for each picture
    glm::ivec2 corner{};       // from events: for a full screen, SDL returns where its display was at the start
    glm::ivec2 frameCorner{};  // of the window with its frame, before F11
    std::optional<SDL_Rect> lastDisplay;  // the one that the window filled until the last F11
    bool keepsPicture = false;  // what the window shows stays in its buffer, and parts of it can be drawn again
    bool isInvisible = false, isPaused = false, wasMaximised = false;
    bool isNew = false;  // drawn, and not yet presented

    void FitSize() {
        glm::ivec2 size;
        SDL_GetWindowSize(window, &size.x, &size.y);
        SetCurrentScreen(ScreenSize::OfWindow(size, pictureScale));
        smallPicture.reset();
        if (pictureScale < 1) smallPicture.emplace(CurrentScreen().WithBars(), false);
    }

    // Below 60 Hz, two refreshes take longer than a frame.
    void FitVerticalSync() const {
        SDL_DisplayMode display;
        const bool isSlow = SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &display) == 0 &&
                            display.refresh_rate > 0 && display.refresh_rate < 59;  // 59.94 Hz may be reported as 59
        SDL_GL_SetSwapInterval(isSlow ? std::min(refreshes, 1) : refreshes);
    }

    // The window keeps its shape. Its frame, which takes room too, exists only once it is shown.
    void FitToDisplay() const {
        SDL_Rect room;
        if (isInvisible || SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0) return;
        SDL_PumpEvents();  // the size of the frame arrives with an event
        if (SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED) return;
        int top = 0, left = 0, bottom = 0, right = 0;
        SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
        room = {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
        glm::ivec2 size;
        SDL_GetWindowSize(window, &size.x, &size.y);
        const double scale = std::min({1.0, 1.0 * room.w / size.x, 1.0 * room.h / size.y});
        size = glm::dvec2(size) * scale;
        SDL_SetWindowSize(window, size.x, size.y);
        SDL_SetWindowPosition(window, room.x + (room.w - size.x) / 2, room.y + (room.h - size.y) / 2);
    }

    void ToggleFullScreen() {
        const Uint32 state = SDL_GetWindowFlags(window);
        const bool isFull = state & SDL_WINDOW_FULLSCREEN;
        const glm::ivec2 size = CurrentScreen().window;
        lastDisplay = isFull ? std::optional(SDL_Rect{corner.x, corner.y, size.x, size.y}) : std::nullopt;
        // SDL 2.32 puts the window back as if it had no frame, and some window managers then lower it by its title bar.
        int top = 0, left = 0;
        SDL_GetWindowBordersSize(window, &top, &left, nullptr, nullptr);
        if (isFull) {
            SDL_SetWindowPosition(window, frameCorner.x + left, frameCorner.y + top);
        } else {
            SDL_GetWindowPosition(window, &frameCorner.x, &frameCorner.y);
            frameCorner -= glm::ivec2(left, top);
        }
        SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
        if (isFull && wasMaximised) SDL_MaximizeWindow(window);
        wasMaximised = state & SDL_WINDOW_MAXIMIZED;
    }

    // Some window managers restore a window to its old place even if the display there has been unplugged. If more than
    // an eighth of it can be seen, the player may have put it there, and it stays.
    void StayVisible() {
        const auto display = std::exchange(lastDisplay, std::nullopt);
        if (!display) return;
        const glm::ivec2 size = CurrentScreen().window;
        SDL_Rect place{0, 0, size.x, size.y}, seen;
        SDL_GetWindowPosition(window, &place.x, &place.y);
        if (SDL_IntersectRect(&place, &*display, &seen) && seen.w * seen.h > size.x * size.y / 8) return;

        const bool isMaximised = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
        if (isMaximised) SDL_RestoreWindow(window);
        SDL_SetWindowPosition(window, display->x, display->y);
        FitToDisplay();
        if (isMaximised) SDL_MaximizeWindow(window);
    }

    void SetPaused(bool paused) {
        if (std::exchange(isPaused, paused) == paused) return;
        if (auto* sound = SoundOutput::Current()) sound->SetPaused(paused);
        if (World::Exists()) World::Current().NotifyPause(paused);
    }

    void OnWindowEvent(const SDL_WindowEvent& event) {
        shown.Forget();
        if (event.event == SDL_WINDOWEVENT_MOVED) corner = {event.data1, event.data2};
        if (event.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
            FitSize();
            StayVisible();
        }
        if (event.event == SDL_WINDOWEVENT_DISPLAY_CHANGED) FitVerticalSync();
        if (event.event == SDL_WINDOWEVENT_MINIMIZED) SetPaused(true);
        // A window that was maximised comes back as such, without being "restored".
        if (event.event == SDL_WINDOWEVENT_RESTORED || event.event == SDL_WINDOWEVENT_MAXIMIZED ||
            event.event == SDL_WINDOWEVENT_FOCUS_GAINED)
            SetPaused(false);
        // Text input is on at first, and an input method then gets the keys before the game. Some Wayland compositors
        // only let the focused window turn it off.
        if (event.event == SDL_WINDOWEVENT_FOCUS_GAINED && SDL_IsTextInputActive()) SDL_StopTextInput();
        if (!World::Exists()) return;
        World& world = World::Current();
        if (event.event == SDL_WINDOWEVENT_FOCUS_GAINED) world.NotifyFocus(true);
        if (event.event == SDL_WINDOWEVENT_FOCUS_LOST) world.NotifyFocus(false);
    }
};

Window::Window() = default;

Window::~Window() {
    if (!m_Parts) return;
    m_Parts->smallPicture.reset();
    m_Parts->renderer.reset();
    Texture::DriverClosed();
    if (m_Parts->context) SDL_GL_DeleteContext(m_Parts->context);
    if (m_Parts->window) SDL_DestroyWindow(m_Parts->window);
    m_Parts.reset();
    SDL_Quit();
}

std::string Window::Open(const Settings& settings) {
    m_Parts = std::make_unique<Parts>();
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER))
        return std::string("No window can be opened: ") + SDL_GetError();
    const char* driver = SDL_GetCurrentVideoDriver();
    m_Parts->isInvisible = !std::strcmp(driver, "offscreen") || !std::strcmp(driver, "dummy");
    if (m_Parts->isInvisible && !std::getenv("SDL_VIDEODRIVER"))
        return "No display was found. Start the game from a desktop, or set DISPLAY or WAYLAND_DISPLAY to one.";

    LimitSoftwareThreads();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // a software driver then skips covered layers
    const glm::ivec2 size = FirstSize(settings.size);
    m_Parts->window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x,
                                       size.y, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    if (m_Parts->window) m_Parts->context = SDL_GL_CreateContext(m_Parts->window);
    if (!m_Parts->context) return std::string("The graphics driver does not offer OpenGL ES 3: ") + SDL_GetError();
    SDL_SetWindowMinimumSize(m_Parts->window, 640, 360);  // smaller texts can't be read
    m_Parts->FitToDisplay();
    m_Parts->renderer.emplace();
    m_Parts->keepsPicture = KeepsPicture();
    m_Parts->FitSize();
    return {};
}

void Window::SetIcon(Pixels icon) {
    for (std::size_t i = 0; i + 3 < icon.rgba.size(); i += 4)  // a desktop expects colours that are not premultiplied
        for (std::size_t k = i; k < i + 3 && icon.rgba[i + 3] > 0; ++k)
            icon.rgba[k] = static_cast<std::uint8_t>(std::min(255, icon.rgba[k] * 255 / icon.rgba[i + 3]));
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.rgba.data(), icon.size.x, icon.size.y, 32,
                                                              icon.size.x * 4, SDL_PIXELFORMAT_RGBA32);
    if (surface) SDL_SetWindowIcon(m_Parts->window, surface);
    SDL_FreeSurface(surface);
}

bool Window::PollEvents(Input& input) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) return false;
        if (event.type == SDL_WINDOWEVENT) m_Parts->OnWindowEvent(event.window);
        if (event.type == SDL_KEYDOWN && event.key.keysym.scancode == SDL_SCANCODE_F11 && !event.key.repeat)
            m_Parts->ToggleFullScreen();
        if (event.type == SDL_APP_DIDENTERBACKGROUND || event.type == SDL_APP_WILLENTERFOREGROUND) {
            input.CancelAll();
            m_Parts->SetPaused(event.type == SDL_APP_DIDENTERBACKGROUND);
        }
        m_Parts->devices.Handle(event, input);
    }
    return true;
}

bool Window::IsPaused() const { return m_Parts->isPaused; }

bool Window::Draw() {
    const ScreenSize& screen = CurrentScreen();
    Painter& painter = m_Parts->painter;
    painter.Begin(screen.pixels, screen.bar);
    DrawCanvases(painter);
    auto changes = m_Parts->shown.TakeChanges(painter);
    if (changes.empty()) return false;
    if (changes.front() == ShownPicture::everything) changes.clear();

    if (m_Parts->smallPicture) {
        m_Parts->smallPicture->Use();
        m_Parts->renderer->Draw(painter, screen.WithBars(), changes);
        m_Parts->smallPicture->CopyToWindow(screen.window);
    } else {
        if (!m_Parts->keepsPicture) changes.clear();
        m_Parts->renderer->Draw(painter, screen.window, changes);
    }
    m_Parts->shown.WasDrawn();
    m_Parts->isNew = true;
    return true;
}

void Window::Present() {
    if (!std::exchange(m_Parts->isNew, false)) return;
    SDL_GL_SwapWindow(m_Parts->window);
    // Where nobody looks, a driver lets pictures pile up and drops most of them: nothing could be measured.
    if (m_Parts->isInvisible) glFinish();
}

void Window::SetVerticalSync(int refreshes) {
    m_Parts->refreshes = refreshes;
    m_Parts->FitVerticalSync();
}

// OpenGL ES copies no picture into a window that smooths edges, as some drivers can be told to do.
void Window::SetPictureScale(float scale) {
    int samples = 0;
    glGetIntegerv(GL_SAMPLES, &samples);
    m_Parts->pictureScale = samples > 0 ? 1 : scale;
    m_Parts->shown.Forget();
    m_Parts->FitSize();
}
