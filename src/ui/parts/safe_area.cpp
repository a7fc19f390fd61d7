#include "ui/parts/safe_area.h"

#include <algorithm>

#include "core/scenes/m_safe_area.h"
#include "engine/base/objects/object.h"

void UICanvasSetSafeArea::SetSafeArea() {
    const glm::vec4 area = MSafeArea::GetSafeArea();
    if (area == m_SafeArea) return;
    m_SafeArea = area;
    MSafeArea::ApplyLayout(GetObject());
}

void UICanvasSetSafeUIBack::SetSafeArea() {
    const glm::vec4 area = MSafeArea::GetSafeArea();
    const ScreenSize& screen = CurrentScreen();
    if (area == m_SafeArea && screen.pixels == m_ScreenSize) return;
    m_SafeArea = area;
    m_ScreenSize = screen.pixels;
    uiCanvas->visible = area.x != 0;
    FitImages(area.x / screen.PixelsPerUnit());
}

void UICanvasSetSafeOuterImage::FitImages(float margin) {
    for (const auto& image : imageRect) {
        image->SetEnabled(margin != 0);
        if (margin != 0) image->GetObject().SetSize({margin, image->GetObject().Size().y});
    }
}

void CoversWindow::Update() {
    const glm::vec2 fit = CurrentScreen().UnitsWithBars() / GetObject().Size();
    GetObject().place.scale = glm::vec3(std::max(fit.x, fit.y));
}
