#include "ui/buttons/long_press.h"

#include "engine/base/objects/world.h"

void UIButtonLongPress::OnPointerDown(const PointerEvent& event) {
    if (!IsPressed()) {
        pressingSeconds = 0;
        isEnabledLongPress = true;
    }
    Button::OnPointerDown(event);
}

void UIButtonLongPress::Update() {
    if (!IsPressed() || !isEnabledLongPress) return;
    pressingSeconds += World::Current().clock.Delta();
    if (pressingSeconds < longPressIntervalSeconds) return;
    isEnabledLongPress = false;
    onLongPress();
}

void UILongPressEvent::Start() {
    auto* button = GetComponent<UIButtonLongPress>();
    if (!button) return;
    button->longPressIntervalSeconds = longPressIntervalSeconds;
    button->onLongPress = onLongPress;
}

void UILongPress::OnPointerDown() {
    _pressed = true;
    _nextTime = World::Current().clock.RealTime() + _intervalAction;
    if (_callEventFirstPress) _onLongPress();
}

void UILongPress::Update() {
    const double now = World::Current().clock.RealTime();
    if (!_pressed || _nextTime >= now) return;
    _nextTime = now + _intervalAction;
    _onLongPress();
}
