#pragma once

#include "engine/base/objects/life.h"
#include "state/inventory.h"

class UIInfoEquip;
class UIScrollList;

// Shows a thing in the detail panel of its kind beside a list. The panels are pooled, and each call moves the one it
// needs to that list, so the lists of a screen share one of these. Show returns the list's slot that holds the panel.
class DetailPanels final : public Living {
public:
    int Show(UIScrollList& list, ItemLabel item);
    int Show(UIScrollList& list, PartsLabel parts);
    int Show(UIScrollList& list, RuneLabel rune);
    int Show(UIScrollList& list, const EquipInfo& piece);
    int Show(UIScrollList& list, const RecipeInfo& recipe);
    int Show(UIScrollList& list, const ItemListInfo& row);

    void Fill(UIInfoEquip& panel, const EquipInfo& piece);  // a panel of the screen's own, on the same page

    int m_Page = 0;  // of the equipment panel: 0 recipe and description, 1 statistics and runes
};
