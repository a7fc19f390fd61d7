/*
 * Lets the player drag a preview stick and carries its place to and from the options.
 * SetActive(true) loads size and position, a drag moves only the object, and SetActive(false)
 * writes the result back. Initialize must run before a drag, which uses the button it stores.
 */
#include "menu/options/joy_position.h"

#include <glm/common.hpp>

#include "core/audio/play_sound.h"
#include "engine/stage/canvas/canvas.h"
#include "field/hud/joystick.h"
#include "state/current_options.h"

void Menu_State_Option_JoyPosition::Initialize(UIButton& resetButton) {
    m_CancelButton = &resetButton;
    resetButton.SetCallback({this, &Menu_State_Option_JoyPosition::OnInitPosition});
}

void Menu_State_Option_JoyPosition::SetActive(bool flag) {
    OptionData& options = GlobalStaticParam::OptionData();
    Place& place = GetObject().place;
    if (!flag) {
        options.joyStickPosition = place.position;
        return;
    }
    const float scale = GlobalDefine::JOY_STICK_SIZE[options.padSize == PAD_SIZE::BIG ? 1 : 0];
    // GetAreaSize is given this object, so the scale has to be set before MoveTo asks for the
    // range.
    place.scale = {scale, scale, 1};
    MoveTo(options.joyStickPosition);
}

// Not clamped, so that the default is what gets stored whatever the stick's size. The field clamps it when it is used.
void Menu_State_Option_JoyPosition::OnInitPosition() {
    PlaySound(Sound::confirm);
    GetObject().place.position = {GlobalDefine::JOY_STICK_INIT, 0};
}

void Menu_State_Option_JoyPosition::OnDrag(const PointerEvent& event) {
    MoveTo(ToLocal(*checkAreaRect, event.position));
}

void Menu_State_Option_JoyPosition::MoveTo(glm::vec2 position) {
    // The range is half the area on each axis: with {100, 50}, a drag to {130, -20} ends at {100,
    // -20}.
    const glm::vec2 range = JoystickManager::GetAreaSize(*checkAreaRect, GetObject());
    GetObject().place.position = {glm::clamp(position, -range, range), 0};
}

void Menu_State_Option_JoyPosition::SetDragging(bool dragging) {
    for (const auto& image : imageList) image->color = {1, 1, 1, dragging ? 0.5f : 1};
    m_CancelButton->SetInterractable(!dragging);
}
