#include "engine/stage/input/input_devices.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/stage/canvas/canvas.h"
#include "engine/stage/input/input.h"

namespace {

constexpr float padRest = 0.2f;  // a stick that isn't touched reads up to this

glm::vec2 CanvasPoint(int x, int y) { return CurrentScreen().ToCanvas({x, y}); }

struct DirectionKey {
    SDL_Scancode arrow, letter;  // by place, whatever the keyboard's language
    SDL_GameControllerButton cross;
    glm::vec2 way;
};
constexpr DirectionKey directionKeys[] = {
    {SDL_SCANCODE_RIGHT, SDL_SCANCODE_D, SDL_CONTROLLER_BUTTON_DPAD_RIGHT, {1, 0}},
    {SDL_SCANCODE_LEFT, SDL_SCANCODE_A, SDL_CONTROLLER_BUTTON_DPAD_LEFT, {-1, 0}},
    {SDL_SCANCODE_UP, SDL_SCANCODE_W, SDL_CONTROLLER_BUTTON_DPAD_UP, {0, 1}},
    {SDL_SCANCODE_DOWN, SDL_SCANCODE_S, SDL_CONTROLLER_BUTTON_DPAD_DOWN, {0, -1}},
};

// Where the player steers, by stick or by cross. Some pads have only one of them.
glm::vec2 WayOf(SDL_GameController* pad) {
    glm::vec2 way(SDL_GameControllerGetAxis(pad, SDL_CONTROLLER_AXIS_LEFTX),
                  -SDL_GameControllerGetAxis(pad, SDL_CONTROLLER_AXIS_LEFTY));
    way /= 32767;
    if (glm::length(way) <= padRest) way = {0, 0};
    for (const auto& direction : directionKeys)
        if (SDL_GameControllerGetButton(pad, direction.cross)) way += direction.way;
    return way;
}

}  // namespace

InputDevices::~InputDevices() {
    for (const auto& [id, pad] : m_Pads) SDL_GameControllerClose(pad);
}

void InputDevices::Handle(const SDL_Event& event, Input& input) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return OnMouseButton(event, input);
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) return;
            input.SetMouse(CanvasPoint(event.motion.x, event.motion.y));
            if (const int id = Find(leftButton); id >= 0) input.Move(id, CanvasPoint(event.motion.x, event.motion.y));
            return;
        case SDL_MOUSEWHEEL:
            return input.TurnWheel(event.wheel.preciseY);
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            return OnFinger(event, input);
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return OnKey(event, input);
        case SDL_CONTROLLERDEVICEADDED:
        case SDL_CONTROLLERDEVICEREMOVED:
        case SDL_CONTROLLERAXISMOTION:
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            return OnPad(event, input);
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_LEAVE) input.SetMouse(std::nullopt);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
                m_HasFocus = true;
                return SendStick(input);
            }
            if (event.window.event != SDL_WINDOWEVENT_FOCUS_LOST) return;
            m_HasFocus = false;
            m_Fingers.clear();
            m_Keys = 0;
            return input.CancelAll();
    }
}

int InputDevices::Find(std::int64_t finger) const {
    const auto found = std::find(m_Fingers.begin(), m_Fingers.end(), finger);
    return found == m_Fingers.end() ? -1 : static_cast<int>(found - m_Fingers.begin());
}

int InputDevices::Take(std::int64_t finger) {
    if (const int known = Find(finger); known >= 0) return known;
    if (Find(nobody) < 0) m_Fingers.push_back(nobody);
    const int id = Find(nobody);
    m_Fingers[id] = finger;
    return id;
}

void InputDevices::OnMouseButton(const SDL_Event& event, Input& input) {
    const auto& button = event.button;
    if (button.which == SDL_TOUCH_MOUSEID) return;
    const glm::vec2 position = CanvasPoint(button.x, button.y);
    const bool isLeft = button.button == SDL_BUTTON_LEFT;
    if (event.type == SDL_MOUSEBUTTONDOWN) return input.Press(isLeft ? Take(leftButton) : -button.button, position);
    const int id = isLeft ? Find(leftButton) : -button.button;
    if (isLeft && id >= 0) m_Fingers[id] = nobody;
    if (!isLeft || id >= 0) input.Release(id, position);
}

void InputDevices::OnFinger(const SDL_Event& event, Input& input) {
    const auto& finger = event.tfinger;
    if (finger.touchId == SDL_MOUSE_TOUCHID) return;
    const ScreenSize& screen = CurrentScreen();
    const glm::vec2 position = screen.ToCanvas(glm::vec2(finger.x, finger.y) * glm::vec2(screen.window));
    const std::int64_t key = finger.fingerId & 0x7fffffffffffffff;
    if (event.type == SDL_FINGERDOWN) return input.Press(Take(key), position);
    const int id = Find(key);
    if (id < 0) return;
    if (event.type == SDL_FINGERMOTION) return input.Move(id, position);
    m_Fingers[id] = nobody;
    input.Release(id, position);
}

void InputDevices::OnKey(const SDL_Event& event, Input& input) {
    const auto key = event.key.keysym.scancode;
    const bool isDown = event.type == SDL_KEYDOWN;
    if (isDown && !event.key.repeat && (key == SDL_SCANCODE_ESCAPE || key == SDL_SCANCODE_AC_BACK)) input.PressBack();
    int bit = 1;
    for (const auto& direction : directionKeys) {
        for (const auto code : {direction.arrow, direction.letter}) {
            if (key == code) m_Keys = static_cast<std::uint8_t>(isDown ? m_Keys | bit : m_Keys & ~bit);
            bit <<= 1;
        }
    }
    SendStick(input);
}

void InputDevices::OnPad(const SDL_Event& event, Input& input) {
    if (event.type == SDL_CONTROLLERDEVICEADDED) {
        if (auto* pad = SDL_GameControllerOpen(event.cdevice.which))
            m_Pads[SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad))] = pad;
    } else if (event.type == SDL_CONTROLLERDEVICEREMOVED) {
        SDL_GameControllerClose(m_Pads[event.cdevice.which]);
        m_Pads.erase(event.cdevice.which);
    } else if (event.type == SDL_CONTROLLERBUTTONDOWN && event.cbutton.button == SDL_CONTROLLER_BUTTON_B) {
        input.PressBack();
    }
    SendStick(input);
}

void InputDevices::SendStick(Input& input) const {
    glm::vec2 way(0);
    if (m_HasFocus)  // without it, a stick on its way back to rest is still reported
        for (const auto& [id, pad] : m_Pads) way += WayOf(pad);
    int bits = m_Keys;
    for (const auto& direction : directionKeys) {
        if (bits & 3) way += direction.way;
        bits >>= 2;
    }
    input.SetStick(way / std::max(1.0f, glm::length(way)));
}
