#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <map>
#include <vector>

union SDL_Event;
struct _SDL_GameController;
class Input;

// Turns what mouse, touch screen, keyboard and pad send into the game's input. The window hands it every event.
class InputDevices {
public:
    ~InputDevices();
    void Handle(const SDL_Event& event, Input& input);

private:
    static constexpr std::int64_t leftButton = -1;  // takes its place among the fingers

    // Touches are numbered from 0, each with the lowest free number.
    int Take(std::int64_t finger);
    int Find(std::int64_t finger) const;  // -1: it isn't down

    void OnMouseButton(const SDL_Event& event, Input& input);
    void OnFinger(const SDL_Event& event, Input& input);
    void OnKey(const SDL_Event& event, Input& input);
    void OnPad(const SDL_Event& event, Input& input);
    void SendStick(Input& input) const;

    static constexpr std::int64_t nobody = -2;
    std::vector<std::int64_t> m_Fingers;
    std::uint8_t m_Keys = 0;  // held direction keys, a bit each
    bool m_HasFocus = true;
    std::map<std::int32_t, _SDL_GameController*> m_Pads;  // by the id in their events; only open pads send any
};
