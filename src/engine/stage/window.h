#pragma once

#include <memory>
#include <string>

#include <glm/vec2.hpp>

class Input;
class Painter;
class Renderer;

// The window that the game is played in. Everything is drawn between two calls of Present.
class Window {
public:
    struct Settings {
        std::string title;
        glm::ivec2 size{1280, 720};
        bool fullScreen = false;
    };

    Window();
    ~Window();

    // Empty when it is open, else why it is not: a message for the player. Where no display is found the window is
    // refused unless SDL_VIDEODRIVER itself asks for an invisible one.
    std::string Open(const Settings& settings);

    // Hands on what the devices did since the last call. False once the player has closed the window.
    bool PollEvents(Input& input);

    void Draw();     // all canvases: belongs into the world's draw phase
    void Present();  // shows it; waits for the display when vertical sync is on

    void SetVerticalSync(int refreshes);  // 0: never waits
    void SetPictureScale(float scale);    // below 1 the picture has fewer pixels than the window

private:
    struct Devices;
    std::unique_ptr<Devices> m_Devices;
};
