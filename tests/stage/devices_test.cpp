#include <SDL2/SDL.h>
#include <cmath>
#include <fmt/core.h>
#include <map>

#include "engine/stage/input/input_devices.h"
#include "rig/stage_test.h"

namespace {

class DevicesTest : public StageTest {
protected:
    void Finger(std::uint32_t type, long finger, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.touchId = 5;
        event.tfinger.fingerId = finger;
        event.tfinger.x = x;
        event.tfinger.y = y;
        devices.Handle(event, controls.input);
    }
    void Button(std::uint32_t type, int button, int x, int y) {
        SDL_Event event{};
        event.type = type;
        event.button.button = static_cast<std::uint8_t>(button);
        event.button.x = x;
        event.button.y = y;
        devices.Handle(event, controls.input);
    }
    void Key(std::uint32_t type, SDL_Scancode key) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.scancode = key;
        devices.Handle(event, controls.input);
    }
    void Pad(std::uint32_t type, int part = 0, int value = 0) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_CONTROLLERBUTTONDOWN) event.cbutton.button = static_cast<std::uint8_t>(part);
        if (type == SDL_CONTROLLERAXISMOTION) {
            event.caxis.axis = static_cast<std::uint8_t>(part);
            event.caxis.value = static_cast<std::int16_t>(value);
        }
        devices.Handle(event, controls.input);
    }
    // "id@x,y" of every touch.
    std::string Touches() {
        Frames(1);
        std::string text;
        for (const Touch& touch : controls.input.Touches())
            text += fmt::format("{}@{},{} ", touch.id, std::lround(touch.position.x), std::lround(touch.position.y));
        return text;
    }

    InputDevices devices;
};

TEST_F(DevicesTest, FingersAndMouseAreNumberedFromTheLowest) {
    SetCurrentScreen(ScreenSize::OfWindow({1024, 768}));  // 96 pixels of bars above and below
    Finger(SDL_FINGERDOWN, 900, 0.5f, 0.5f);
    Finger(SDL_FINGERDOWN, 901, 1, 0.5f);
    EXPECT_EQ(Touches(), "0@0,0 1@640,0 ");
    Finger(SDL_FINGERUP, 900, 0.5f, 0.5f);
    Frames(2);
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 512, 96);
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 0, 384);
    EXPECT_EQ(Touches(), "1@640,0 0@0,360 -3@-640,0 ");
    Button(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 512, 96);
    Button(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT, 0, 384);
    Finger(SDL_FINGERUP, 901, 1, 0.5f);
    Frames(1);
    EXPECT_EQ(Touches(), "");
}

TEST_F(DevicesTest, ArrowsAndLettersSteer) {
    const Input& input = controls.input;
    Key(SDL_KEYDOWN, SDL_SCANCODE_RIGHT);
    Key(SDL_KEYDOWN, SDL_SCANCODE_D);
    EXPECT_EQ(input.Stick(), glm::vec2(1, 0));
    Key(SDL_KEYUP, SDL_SCANCODE_RIGHT);
    Key(SDL_KEYDOWN, SDL_SCANCODE_W);
    EXPECT_NEAR(input.Stick().x, 0.7071f, 1e-4f) << "no faster on the diagonal";
    EXPECT_NEAR(input.Stick().y, 0.7071f, 1e-4f);
    Key(SDL_KEYDOWN, SDL_SCANCODE_ESCAPE);
    Frames(1);
    EXPECT_TRUE(input.BackPressed());

    SDL_Event lost{};
    lost.type = SDL_WINDOWEVENT;
    lost.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    devices.Handle(lost, controls.input);
    EXPECT_EQ(input.Stick(), glm::vec2(0)) << "keys let go elsewhere don't stay down";
    Key(SDL_KEYUP, SDL_SCANCODE_W);
    EXPECT_EQ(input.Stick(), glm::vec2(0));
}

TEST_F(DevicesTest, APadSteersAndItsBGoesBack) {
    const Input& input = controls.input;
    const auto tilt = [&](int x, int y) {
        Pad(SDL_CONTROLLERAXISMOTION, SDL_CONTROLLER_AXIS_LEFTX, x);
        Pad(SDL_CONTROLLERAXISMOTION, SDL_CONTROLLER_AXIS_LEFTY, y);
        return input.Stick();
    };
    constexpr int full = 32767;
    EXPECT_EQ(tilt(full / 10, full / 10), glm::vec2(0)) << "at rest";
    EXPECT_EQ(tilt(full, 0), glm::vec2(1, 0));
    EXPECT_EQ(tilt(0, -full), glm::vec2(0, 1)) << "pushed away from the player";
    Pad(SDL_CONTROLLERDEVICEREMOVED);
    EXPECT_EQ(input.Stick(), glm::vec2(0)) << "unplugged";
    Pad(SDL_CONTROLLERBUTTONDOWN, SDL_CONTROLLER_BUTTON_B);
    Frames(1);
    EXPECT_TRUE(input.BackPressed());
}

TEST_F(DevicesTest, PadsComeAndGoInAnyOrder) {
    ASSERT_EQ(SDL_Init(SDL_INIT_GAMECONTROLLER), 0) << SDL_GetError();
    std::map<char, SDL_Joystick*> pads;
    const auto send = [&] {
        SDL_JoystickUpdate();
        for (SDL_Event event; SDL_PollEvent(&event);) devices.Handle(event, controls.input);
    };
    const auto plugIn = [&](char name) {
        pads[name] = SDL_JoystickOpen(SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 6, 15, 0));
        send();
    };
    const auto unplug = [&](char name) {
        const auto id = SDL_JoystickInstanceID(pads[name]);
        for (int i = 0; i < SDL_NumJoysticks(); ++i)
            if (SDL_JoystickGetDeviceInstanceID(i) == id) SDL_JoystickDetachVirtual(i);
        SDL_JoystickClose(pads[name]);
        send();
    };
    const auto push = [&](char name, int x, int y) {
        SDL_JoystickSetVirtualAxis(pads[name], SDL_CONTROLLER_AXIS_LEFTX, static_cast<Sint16>(x));
        SDL_JoystickSetVirtualAxis(pads[name], SDL_CONTROLLER_AXIS_LEFTY, static_cast<Sint16>(y));
        send();
        return controls.input.Stick();
    };
    constexpr int full = 32767;
    plugIn('a');
    plugIn('b');
    EXPECT_EQ(push('a', full, 0), glm::vec2(1, 0));
    EXPECT_EQ(push('b', full / 20, 0), glm::vec2(1, 0)) << "a pad that lies on the table";
    unplug('b');
    EXPECT_EQ(controls.input.Stick(), glm::vec2(1, 0)) << "the held stick counts on";
    plugIn('b');
    unplug('a');
    EXPECT_EQ(controls.input.Stick(), glm::vec2(0)) << "unplugged while it was held";
    EXPECT_EQ(push('b', 0, full), glm::vec2(0, -1));
    plugIn('a');
    EXPECT_EQ(push('a', 0, -full), glm::vec2(0)) << "one against the other";
    unplug('b');
    EXPECT_EQ(controls.input.Stick(), glm::vec2(0, 1));
    unplug('a');
    SDL_Quit();
}

}  // namespace
