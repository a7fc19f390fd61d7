#pragma once

#include <glm/vec2.hpp>
#include <memory>
#include <string>

class Input;
struct Pixels;

// The window that the game is played in. F11 fills the screen with it and restores it.
class Window {
public:
    struct Settings {
        std::string title;
        glm::ivec2 size{1280, 720};  // fitted to the display
    };

    Window();
    ~Window();

    // Returns an empty string on success, otherwise a message for the player. Without a display nothing opens, unless
    // SDL_VIDEODRIVER asks for an invisible window.
    std::string Open(const Settings& settings);
    void SetIcon(Pixels icon);

    // Forwards the device events since the last call, including pause and focus. Returns false once the player has
    // closed the window.
    bool PollEvents(Input& input);
    bool IsPaused() const;  // minimised or in the background: sound is paused, and no frame should run

    // Draws all canvases; call it in the world's draw phase. Returns false if nothing has changed and nothing was
    // drawn.
    bool Draw();
    void Present();  // shows it; waits for the display when vertical sync is on

    void SetVerticalSync(int refreshes);  // shows every so many of the display's pictures; 0 never waits
    void SetPictureScale(float scale);    // below 1 the picture has fewer pixels than the window

private:
    struct Parts;
    std::unique_ptr<Parts> m_Parts;
};
