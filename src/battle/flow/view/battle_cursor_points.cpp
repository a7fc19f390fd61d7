/*
 * Switches the display parts of one grid cell: the marker, gauge and stolen mark in front, and the
 * coloured panel on the floor. The marker's active state also decides whether a tap counts,
 * because OnButton passes the cell's id to the callback only while the marker is shown.
 */
#include "battle/flow/view/battle_cursor_points.h"

#include "core/game/global_define.h"

void BattleCursorPoint2D::Initialize(Callback<int> callback, int id) {
    SetActive(false);
    m_Callback = std::move(callback);
    m_CallbackID = id;
}

void BattleCursorPoint2D::SetActive(bool flag) {
    hpGuageCon->SetActive(flag);
    targetCursol->SetActive(flag);
    // Showing the cell does not bring the stolen mark back; only SetStolenImage turns it on.
    if (!flag) stolenImage->SetEnable(false);
}

void BattleCursorPoint2D::SetCursor(bool flag, bool animation) {
    targetCursol->SetActive(flag);
    stolenImage->SetEnable(false);
    if (!flag) return;
    targetCursolNonActive->SetEnabled(!animation);
    if (animation)
        targetCursolAnimation->StartAnimation(eUIAnimationPlayType::IDLE, true, true);
    else
        targetCursolAnimation->SetDisable();
}

void BattleCursorPoint2D::SetFigureScale(float scale) { markerSize->place.scale = {scale, scale, 1}; }

void BattleCursorPoint2D::SetStolenImage() {
    stolenImage->SetEnable(true);
    GlobalDefine::SetSpriteChange(stolenImage, 0, 1);
}

void BattleCursorPoint2D::OnButton() {
    if (targetCursol->IsActive()) m_Callback(m_CallbackID);
}

void BattleCursorPoint3D::SetActive(bool flag) {
    cursorWhite->SetEnabled(flag);
    // The old colour must not reappear, so SetCursorPanel assigns a sprite before it activates the
    // panel.
    if (!flag) cursorWhite->sprite = nullptr;
}

void BattleCursorPoint3D::SetCursorPanel(PanelColor color) {
    cursorWhite->sprite = cursorSprites[static_cast<std::size_t>(color)];
    SetActive(true);
}

// A share of 0 gives alpha 0.5, and 1 gives full opacity.
void BattleCursorPoint3D::SetOccupied(float share) { ground->color.a = 0.5f + 0.5f * share; }
