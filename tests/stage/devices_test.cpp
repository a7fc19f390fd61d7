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
    void Focus(bool has) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = has ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST;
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

class PadsTest : public DevicesTest {
protected:
    PadsTest() { EXPECT_EQ(SDL_Init(SDL_INIT_GAMECONTROLLER), 0) << SDL_GetError(); }
    ~PadsTest() override {
        while (!pads.empty()) Unplug(pads.begin()->first);
        SDL_Quit();
    }

    glm::vec2 Stick() {
        SDL_JoystickUpdate();
        for (SDL_Event event; SDL_PollEvent(&event);) devices.Handle(event, controls.input);
        return controls.input.Stick();
    }
    void PlugIn(char name) {
        pads[name] = SDL_JoystickOpen(SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 6, 15, 0));
        Stick();
    }
    glm::vec2 Unplug(char name) {
        const auto id = SDL_JoystickInstanceID(pads[name]);
        for (int i = 0; i < SDL_NumJoysticks(); ++i)
            if (SDL_JoystickGetDeviceInstanceID(i) == id) SDL_JoystickDetachVirtual(i);
        SDL_JoystickClose(pads[name]);
        pads.erase(name);
        return Stick();
    }
    glm::vec2 Push(char name, int x, int y) {
        SDL_JoystickSetVirtualAxis(pads[name], SDL_CONTROLLER_AXIS_LEFTX, static_cast<Sint16>(x));
        SDL_JoystickSetVirtualAxis(pads[name], SDL_CONTROLLER_AXIS_LEFTY, static_cast<Sint16>(y));
        return Stick();
    }
    glm::vec2 Hold(char name, int button, bool down = true) {
        SDL_JoystickSetVirtualButton(pads[name], button, down);
        return Stick();
    }

    static constexpr int full = 32767;
    std::map<char, SDL_Joystick*> pads;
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

    Focus(false);
    EXPECT_EQ(input.Stick(), glm::vec2(0)) << "keys let go elsewhere don't stay down";
    Key(SDL_KEYUP, SDL_SCANCODE_W);
    EXPECT_EQ(input.Stick(), glm::vec2(0));
}

TEST_F(PadsTest, APadSteersAndItsBGoesBack) {
    PlugIn('a');
    EXPECT_EQ(Push('a', full / 10, full / 10), glm::vec2(0)) << "at rest";
    EXPECT_EQ(Push('a', full, 0), glm::vec2(1, 0));
    EXPECT_EQ(Push('a', 0, -full), glm::vec2(0, 1)) << "pushed away from the player";
    Push('a', 0, 0);

    Hold('a', SDL_CONTROLLER_BUTTON_DPAD_LEFT);
    EXPECT_NEAR(Hold('a', SDL_CONTROLLER_BUTTON_DPAD_DOWN).x, -0.7071f, 1e-4f);
    EXPECT_NEAR(Stick().y, -0.7071f, 1e-4f);
    EXPECT_EQ(Hold('a', SDL_CONTROLLER_BUTTON_DPAD_DOWN, false), glm::vec2(-1, 0));
    EXPECT_EQ(Hold('a', SDL_CONTROLLER_BUTTON_DPAD_LEFT, false), glm::vec2(0));

    Hold('a', SDL_CONTROLLER_BUTTON_B);
    Frames(1);
    EXPECT_TRUE(controls.input.BackPressed());
}

TEST_F(PadsTest, APadSteersOnlyTheWindowWithTheFocus) {
    PlugIn('a');
    Push('a', 0, -full);
    Focus(false);
    EXPECT_EQ(Stick(), glm::vec2(0));
    EXPECT_EQ(Push('a', 0, -full / 2), glm::vec2(0)) << "on its way back to rest";
    Focus(true);
    EXPECT_NEAR(Stick().y, 0.5f, 1e-4f) << "still held";
    Focus(false);
    Push('a', 0, 0);
    Focus(true);
    EXPECT_EQ(Stick(), glm::vec2(0)) << "let go elsewhere";
}

TEST_F(PadsTest, PadsComeAndGoInAnyOrder) {
    PlugIn('a');
    PlugIn('b');
    EXPECT_EQ(Push('a', full, 0), glm::vec2(1, 0));
    EXPECT_EQ(Push('b', full / 20, 0), glm::vec2(1, 0)) << "a pad that lies on the table";
    EXPECT_EQ(Unplug('b'), glm::vec2(1, 0)) << "the held stick counts on";
    PlugIn('b');
    EXPECT_EQ(Unplug('a'), glm::vec2(0)) << "unplugged while it was held";
    EXPECT_EQ(Push('b', 0, full), glm::vec2(0, -1));
    PlugIn('a');
    EXPECT_EQ(Push('a', 0, -full), glm::vec2(0)) << "one against the other";
    EXPECT_EQ(Unplug('b'), glm::vec2(0, 1));
}

}  // namespace
