#include "engine/stage/canvas/button.h"

namespace {

Ref<Button> g_Pressed;

}  // namespace

void Button::SetInteractable(bool interactable) {
    m_Interactable = interactable;
    UpdateLook();
}

void Button::SetSelected(bool selected) {
    m_Selected = selected;
    UpdateLook();
}

void Button::Click() {
    if (m_Interactable && IsRunning()) onTap();
}

void Button::OnDisable() {
    m_Over = false;
    if (m_Pressed) Release();
    m_Pointer = -1;
}

void Button::OnPointerDown(const PointerEvent& event) {
    if (m_Pressed) return;
    const bool takes = m_Interactable && event.id >= 0 && !g_Pressed;
    m_Pointer = takes ? event.id : -1;
    if (!takes) return;
    g_Pressed = this;
    m_Pressed = m_Over = true;
    UpdateLook();
    onPress();
}

void Button::OnPointerUp(const PointerEvent& event) {
    if (m_Pressed && event.id == m_Pointer) Release();
}

void Button::OnPointerTap(const PointerEvent& event) {
    if (event.id == m_Pointer) Click();
}

void Button::Release() {
    g_Pressed = nullptr;
    m_Pressed = false;
    UpdateLook();
    onRelease();
}

void Button::OnHover(bool over) {
    m_Over = over;
    UpdateLook();
}

void Button::UpdateLook() {
    const auto look = !m_Interactable       ? ButtonLook::Disabled
                      : m_Pressed && m_Over ? ButtonLook::Pressed
                      : m_Selected          ? ButtonLook::Selected
                      : m_Over              ? ButtonLook::Highlighted
                                            : ButtonLook::Normal;
    if (look == m_Look) return;
    m_Look = look;
    const Color shades[] = {{}, m_HighlightedShade, m_PressedShade, m_SelectedShade, m_DisabledShade};
    if (!m_Graphic) m_Graphic = GetComponent<Graphic>();
    if (m_Graphic) m_Graphic->shade = shades[static_cast<int>(look)];
    OnLookChanged(look);
    onLook(look);
}
