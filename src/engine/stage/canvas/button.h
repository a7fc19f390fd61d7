#pragma once

#include "engine/base/objects/callback.h"
#include "engine/base/text/fields.h"
#include "engine/stage/canvas/graphic.h"
#include "engine/stage/input/pointer_events.h"

enum class ButtonLook { Normal, Highlighted, Pressed, Selected, Disabled };

// Tapped by a release inside it without a drag. Only one button is pressed at a time, whatever the number of fingers.
class Button : public Component, public PointerTarget {
public:
    Subscribers<> onTap;               // replaced as a whole with `onTap = {}` and Add
    Subscribers<> onPress, onRelease;  // a release always follows, wherever the finger is by then
    Subscribers<ButtonLook> onLook;
    bool (*ignoresGate)() = nullptr;  // while it returns true, the button works although input is off

    // One that is not interactable still swallows touches.
    bool IsInteractable() const { return m_Interactable; }
    void SetInteractable(bool interactable);
    void SetSelected(bool selected);  // a mark set by its screen
    ButtonLook Look() const { return m_Look; }

    void Click();  // as by a tap, from code

    void OnEnable() override { UpdateLook(); }
    void OnDisable() override;
    bool IgnoresGate() const override { return ignoresGate && ignoresGate(); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerTap(const PointerEvent& event) override;
    void OnHover(bool over) override;

    void Fields(auto& f) {
        f("onTap", onTap);
        f("onPress", onPress);
        f("onRelease", onRelease);
        f("interactable", m_Interactable);
        f("graphic", m_Graphic, Optional);
        f("highlightedShade", m_HighlightedShade);
        f("pressedShade", m_PressedShade);
        f("selectedShade", m_SelectedShade);
        f("disabledShade", m_DisabledShade);
    }

protected:
    virtual void OnLookChanged(ButtonLook look) {}  // after the usual shading
    bool IsPressed() const { return m_Pressed; }
    Graphic* Target() const { return m_Graphic; }  // shaded by the look

private:
    void Release();
    void UpdateLook();

    Ref<Graphic> m_Graphic;  // shaded by the look; its own object's unless the template names another
    Color m_HighlightedShade{1, 1, 1}, m_PressedShade{0.78f, 0.78f, 0.78f}, m_SelectedShade{1, 1, 1};
    Color m_DisabledShade{0.56f, 0.56f, 0.56f};
    ButtonLook m_Look = ButtonLook::Normal;
    int m_Pointer = -1;  // of the last press it took
    bool m_Interactable = true;
    bool m_Selected = false, m_Pressed = false, m_Over = false;
};
