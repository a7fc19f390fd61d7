#pragma once

#include "engine/stage/canvas/button.h"

// A button that, besides its tap, fires once when it has been held for a while.
class UIButtonLongPress final : public Button {
public:
    void OnPointerDown(const PointerEvent& event) override;
    void Update() override;

    void Fields(auto& f) {
        Button::Fields(f);
        f("onLongPress", onLongPress);
        f("longPressIntervalSeconds", longPressIntervalSeconds);
    }

    Subscribers<> onLongPress;
    float longPressIntervalSeconds = 1;

private:
    float pressingSeconds = 0;
    bool isEnabledLongPress = true;  // may still fire during this hold
};

// Gives the long-press button of its object another time and event.
class UILongPressEvent final : public Component {
public:
    void Start() override;

    void Fields(auto& f) {
        f("longPressIntervalSeconds", longPressIntervalSeconds);
        f("onLongPress", onLongPress);
    }

private:
    float longPressIntervalSeconds = 1;
    Subscribers<> onLongPress;
};

// Fires again and again while it is held, in real time. A template binds the two pointer operations to a button.
class UILongPress final : public Component {
public:
    void OnPointerDown();
    void OnPointerUp() { _pressed = false; }
    void Update() override;
    void OnDisable() override { _pressed = false; }

    void Fields(auto& f) {
        f("_onLongPress", _onLongPress);
        f("_intervalAction", _intervalAction);
        f("_callEventFirstPress", _callEventFirstPress);
    }
    static void Handlers(auto& h) {
        h("OnPointerDown", &UILongPress::OnPointerDown);
        h("OnPointerUp", &UILongPress::OnPointerUp);
    }

private:
    Subscribers<> _onLongPress;
    float _intervalAction = 0.2f;
    bool _callEventFirstPress = false;
    double _nextTime = 0;
    bool _pressed = false;
};
