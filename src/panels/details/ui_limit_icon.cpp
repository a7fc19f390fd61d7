#include "panels/details/ui_limit_icon.h"

#include "engine/base/at.h"
#include "panels/fill.h"

void UILimitIcon::Initialize(std::string_view icon_name, bool equip_enable) {
    Panel::SetIcon(iconImage, icon_name);
    iconImage->color = equip_enable ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1};
    shapeIcon->SetEnabled(!equip_enable);
}

void UILimitIcon::SetEnable(bool flag) {
    iconImage->SetEnabled(flag);
    shapeIcon->SetEnabled(flag);
}

void UILimitIcon::InitializeCategories(std::span<const Ref<UILimitIcon>> icons, std::span<const bool> allowed) {
    for (std::size_t i = 0; i < icons.size(); ++i)
        icons[i]->Initialize(At(GlobalDefine::EQUIP_LIMIT_ICON, i), At(allowed, i));
}
