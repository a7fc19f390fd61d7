#include "panels/ui_attack_button_icon.h"

#include "engine/base/at.h"
#include "panels/fill.h"

void UIAttackButtonIcon::Initialize() {
    m_Pos = 0;
    SetView(false);
    for (const auto& image : iconImage) image->GetObject().SetActive(false);
}

void UIAttackButtonIcon::AddIcon(std::string_view icon_name) {
    SetView(true);
    Image* image = At(iconImage, m_Pos++);
    if (!image) return;
    image->GetObject().SetActive(true);
    Panel::SetIcon(image, icon_name);
}
