/*
 * Turns touches into a direction for the player, from a fixed stick or from one that appears under
 * the finger, and falls back on Input's stick while the touched one rests. Both kinds keep their
 * deflection in the shared base, where SetKnob alone writes it. The fixed stick takes pointer
 * events itself; the free one is fed by the touch handler, which screens out negative ids and
 * drags with several fingers. The manager shows at most one kind at a time and reads its value in
 * GetPosition.
 */
#include "field/hud/joystick.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/stage/canvas/canvas.h"
#include "engine/stage/input/input.h"

void JoystickBase::OnAwake() {
    _stick = GetObject().Find("Stick");
    if (!_stick) _stick = &GetObject().AddChild("Stick");
}

void JoystickBase::SetKnob(glm::vec2 offset) {
    // An offset of {300, 400} is 500 long, so it is cut to {60, 80} and the value becomes {0.6,
    // 0.8}. A zero offset skips this line, which keeps normalize from dividing by zero.
    if (glm::length(offset) > _radius) offset = glm::normalize(offset) * _radius;
    _stick->place.position = {offset, 0};
    _position = offset / _radius;
}

void JoystickController_Normal::Init() {
    SetKnob({0, 0});
    m_isDragging = false;
    m_Finger.reset();
}

void JoystickController_Normal::OnPointerDown(const PointerEvent& event) {
    m_isDragging = true;
    // A later finger leaves the first one in charge, and OnDrag ignores its moves.
    if (!m_Finger) m_Finger = event.id;
}

void JoystickController_Normal::OnDrag(const PointerEvent& event) {
    if (!m_isDragging) return OnDragBegin(event);
    if (m_Finger == event.id) SetKnob(ToLocal(GetObject(), event.position));
}

void JoystickController_Normal::OnPointerUp(const PointerEvent& event) {
    m_isDragging = false;
    if (m_Finger != event.id) return;
    m_Finger.reset();
    if (_shouldResetPosition) SetKnob({0, 0});
}

void JoystickController_Free::OnAwake() {
    // The base must find the knob first, because OnEndDrag moves it.
    JoystickBase::OnAwake();
    OnEndDrag(nullptr);
}

void JoystickController_Free::SetActive(bool flag) {
    // Letting go before the object is switched off leaves no finger, button or deflection behind
    // for the next time it is shown.
    if (!flag) OnEndDrag(nullptr);
    m_TouchSurface->takesTouches = flag;
    GetObject().SetActive(flag);
}

Button* JoystickController_Free::ButtonBeneathSurface(glm::vec2 position) const {
    const std::vector<Object*> hits = HitList(position);
    // Entries ahead of the surface in the hit list are skipped. If the surface isn't hit at all,
    // find gives the end and the result is null.
    for (auto hit = std::ranges::find(hits, &m_TouchSurface->GetObject()); hit != hits.end(); ++hit)
        if (auto* button = (*hit)->GetComponent<Button>(); button && button->IsInteractable()) return button;
    return nullptr;
}

glm::vec2 JoystickController_Free::InDragArea(const PointerEvent& event) const {
    // Uses the parent's space because the base's own position is given in it, so OnDrag can
    // subtract one from the other.
    return ToLocal(*GetObject().Parent(), event.position);
}

void JoystickController_Free::OnBeginPress(const PointerEvent& event) {
    m_Button = ButtonBeneathSurface(event.position);
    // A press on a button is kept for the release to click and doesn't bring up the stick. Nor
    // does a second finger move a stick that is already held.
    if (m_Button || m_TapID) return;
    m_TapID = event.id;
    GetObject().place.scale = glm::vec3(m_ScaleSize);
    GetObject().place.position = {InDragArea(event), 0};
    SetKnob({0, 0});
}

void JoystickController_Free::OnDrag(const PointerEvent& event) {
    if (m_TapID == event.id) SetKnob(InDragArea(event) - glm::vec2(GetObject().place.position));
}

void JoystickController_Free::OnEndDrag(const PointerEvent* event) {
    // Taking the button out first means that a second call for the same release, from OnPointerUp
    // and OnDragEnd, can't click twice.
    Button* pressed = std::exchange(m_Button, nullptr);
    SetKnob({0, 0});
    GetObject().place.scale = glm::vec3(0);
    m_TapID.reset();
    // Clicks only if the finger comes up over the button it went down on. A null event never
    // clicks.
    if (event && pressed && Input::Current().IsGateOpen() && ButtonBeneathSurface(event->position) == pressed)
        pressed->Click();
}

void JoystickTouchEventHandler::Initialize() { m_DraggingFingers.clear(); }

// Negative ids are the other mouse buttons.
void JoystickTouchEventHandler::OnPointerDown(const PointerEvent& event) {
    if (event.id >= 0) JoystickController_Free::I()->OnBeginPress(event);
}

void JoystickTouchEventHandler::OnPointerUp(const PointerEvent& event) {
    if (event.id >= 0) JoystickController_Free::I()->OnEndDrag(&event);
}

void JoystickTouchEventHandler::OnDragBegin(const PointerEvent& event) {
    if (event.id >= 0) m_DraggingFingers.insert(event.id);
}

void JoystickTouchEventHandler::OnDrag(const PointerEvent& event) {
    if (event.id < 0) return;
    // Adds the finger again in case Initialize emptied the set in the middle of its drag.
    m_DraggingFingers.insert(event.id);
    // Two dragging fingers drop the stick and any button waiting for a click. A second touch that
    // isn't dragging yet only holds the knob where it is.
    if (m_DraggingFingers.size() > 1)
        JoystickController_Free::I()->OnEndDrag(nullptr);
    else if (Input::Current().Touches().size() <= 1)
        JoystickController_Free::I()->OnDrag(event);
}

void JoystickTouchEventHandler::OnDragEnd(const PointerEvent& event) {
    OnPointerUp(event);
    m_DraggingFingers.erase(event.id);
}

// Not in OnAwake: the sticks may wake after their manager.
void JoystickManager::Start() { ShowKindInUse(); }

void JoystickManager::Show(JOYSTICK_TYPE type, glm::vec2 position, PAD_SIZE padSize) {
    SetActive(true);
    SetType(type);
    SetViewPosition(position, padSize);
    // Needed even after the calls above, since those reset the sticks only when the active flag or
    // the type changes.
    Initialize();
}

void JoystickManager::SetActive(bool flag) {
    if (std::exchange(m_Active, flag) != flag) ShowKindInUse();
}

void JoystickManager::SetType(JOYSTICK_TYPE type) {
    if (std::exchange(m_eJoySticjType, type) != type) ShowKindInUse();
}

void JoystickManager::ShowKindInUse() {
    // Clears the fixed stick before it may be hidden; the free one clears itself in SetActive.
    joystick->Init();
    joystick->GetObject().SetActive(m_Active && m_eJoySticjType == JOYSTICK_TYPE::NORMAL);
    joystickFree->SetActive(m_Active && m_eJoySticjType == JOYSTICK_TYPE::FREE);
}

void JoystickManager::Initialize() {
    joystick->Init();
    joystickFree->OnEndDrag(nullptr);
    JoystickTouchEventHandler::I()->Initialize();
}

glm::vec2 JoystickManager::GetPosition() const {
    const glm::vec2 touched = m_eJoySticjType == JOYSTICK_TYPE::FREE ? joystickFree->Value() : joystick->Value();
    return touched != glm::vec2(0) ? touched : Input::Current().Stick();
}

void JoystickManager::SetViewPosition(glm::vec2 position, PAD_SIZE padSize) {
    Place& place = joystick->GetObject().place;
    // The scale has to be set before GetAreaSize reads it below. Other sizes keep the present
    // scale.
    if (padSize == PAD_SIZE::NORMAL || padSize == PAD_SIZE::BIG) {
        const float scale = padSize == PAD_SIZE::BIG ? GlobalDefine::JOY_STICK_SIZE.y : GlobalDefine::JOY_STICK_SIZE.x;
        place.scale = {scale, scale, 1};
        joystickFree->m_ScaleSize = scale;
    }
    const glm::vec2 range = GetAreaSize(*checkAreaRect, joystick->GetObject());
    place.position = {glm::clamp(position, -range, range), 0};
}

glm::vec2 JoystickManager::GetAreaSize(const Object& area, const Object& image) {
    // An area 1000 wide and an image of 200 at scale 1.5 leave (1000 - 300) / 2 = 350 to each
    // side. The floor of 0 keeps the clamp's lower bound from passing its upper one.
    return glm::max((area.Size() - image.Size() * glm::vec2(image.place.scale)) * 0.5f, 0.0f);
}

void JoystickMovingCube::Update() {
    constexpr float SPEED = 0.1f;
    // The step is per call and isn't multiplied by frame time.
    GetObject().place.position += glm::vec3(JoystickManager::I()->GetPosition() * SPEED, 0);
}
