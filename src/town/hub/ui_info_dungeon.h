/*
 * Declares the two views of the dungeon gate: the panel with the details of one dungeon and the
 * row that stands for one in the list. Neither decides what a tap leads to; both pass an id to the
 * callback given at their last fill, and the gate's state does the rest.
 */
#pragma once

#include <array>

#include "panels/info_panel.h"
#include "tables/DungeonLabel.h"
#include "ui/buttons/ui_button.h"
#include "ui/lists/infinite_scroll.h"
#include "ui/lists/ui_list_window.h"

// The gate's detail panel: a view of the dungeon, its description and three buttons.
class UIInfoDungeon final : public InfoPanel {
public:
    // Serves as index into uiButton and as the id sent to the callback, so a new entry also needs
    // a larger array.
    enum ButtonID { Materials, Monsters, SearchSkip };

    void Initialize(DungeonLabel label, const UIButton::CallbackSelectID& callback);

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("infoText", infoText);
        f("infoLabel", infoLabel);
        f("thumbnailImage", thumbnailImage);
        f("topText", topText);
        f("topIcon", topIcon);
        f("uiButton", uiButton);
    }

private:
    Ref<Label> infoText, infoLabel, topText;
    Ref<Image> thumbnailImage, topIcon;
    std::array<Ref<UIButton>, 3> uiButton;  // by ButtonID
};

// A row of the gate's list.
class UIScrollListChild_Dungeon final : public InfiniteScrollItemBase {
public:
    void UpdateParam(DungeonLabel label, int id, int select_id, GlobalDefine::CallbackSelectIDBool callback);
    // Needs an earlier UpdateParam, which supplies the callback and the row index.
    void OnSelect() { m_Callback(m_SelectID, false); }

    void Fields(auto& f) {
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("lvText", lvText);
        f("listWindow", listWindow);
    }
    static void Handlers(auto& h) { h("OnSelect", &UIScrollListChild_Dungeon::OnSelect); }

private:
    Ref<Label> nameText, lvText;
    Ref<Image> iconImage;
    UIListWindow listWindow;

    GlobalDefine::CallbackSelectIDBool m_Callback;
    int m_SelectID = 0;
};
