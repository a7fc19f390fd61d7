#include "catalog/detail_panels.h"

#include "core/audio/play_sound.h"
#include "panels/details/ui_info_equip.h"
#include "panels/details/ui_info_item.h"
#include "panels/details/ui_info_parts.h"
#include "panels/details/ui_info_rune.h"
#include "rules/m_item.h"
#include "ui/lists/ui_scroll_list.h"

namespace {

enum Slot { NoSlot = -1, ItemSlot, PartsSlot, EquipSlot, RuneSlot };

template <class Panel, class Fill>
int ShowIn(UIScrollList& list, std::string_view name, Slot slot, Fill fill) {
    auto* panel = list.CreateInfoWindow<Panel>(name, slot);
    if (!panel) return NoSlot;
    fill(*panel);
    return slot;
}

}  // namespace

int DetailPanels::Show(UIScrollList& list, ItemLabel item) {
    return ShowIn<UIInfoItem>(list, "UIInfoItem", ItemSlot, [&](auto& panel) { panel.Initialize(item); });
}

int DetailPanels::Show(UIScrollList& list, PartsLabel parts) {
    return ShowIn<UIInfoParts>(list, "UIInfoParts", PartsSlot, [&](auto& panel) { panel.Initialize(parts, false); });
}

int DetailPanels::Show(UIScrollList& list, RuneLabel rune) {
    return ShowIn<UIInfoRune>(list, "UIInfoRune", RuneSlot, [&](auto& panel) { panel.Initialize(rune, false); });
}

int DetailPanels::Show(UIScrollList& list, const EquipInfo& piece) {
    return ShowIn<UIInfoEquip>(list, "UIInfoEquip", EquipSlot, [&](auto& panel) { Fill(panel, piece); });
}

int DetailPanels::Show(UIScrollList& list, const RecipeInfo& recipe) {
    if (!recipe.equip) return Show(list, recipe.parts);
    return Show(list, EquipInfo{recipe.equip, MItem::GetInfo(recipe.equip).have});
}

int DetailPanels::Show(UIScrollList& list, const ItemListInfo& row) {
    if (row.item) return Show(list, row.item);
    if (row.parts) return Show(list, row.parts);
    if (row.equip.label) return Show(list, row.equip);
    return row.rune ? Show(list, row.rune) : NoSlot;
}

void DetailPanels::Fill(UIInfoEquip& panel, const EquipInfo& piece) {
    const auto turnPage = [this, &panel] {
        PlaySound(Sound::confirm);
        m_Page = 1 - m_Page;
        panel.SetPageParam(m_Page);
    };
    panel.Initialize(piece, false, m_Page, {this, turnPage});
}
