#pragma once

#include <functional>
#include <string>

#include "tables/all_tables.h"
#include "ui/lists/ui_scroll_list_base.h"

// The menu's plain list window: a name, column labels and rows, without tabs, buttons or detail panels. It keeps the
// selection: a first tap selects a row, a second one confirms it.
class UIScrollEquipList final : public UIScrollListBase {
public:
    using RowTap = GlobalDefine::CallbackSelectIDBool;

    struct Handlers {
        std::function<void(int index, Object& row, const RowTap& tap)> bind;
        std::function<void(int index)> select{};
        std::function<void(int index)> confirm{};  // plays its own sound
    };

    UIScrollEquipList() : UIScrollListBase("UIScrollList") {}

    // Starts at the top, with no row selected and the column labels hidden.
    void Initialize(int list_max, SystemStringLabel window_name, Handlers handlers);
    void Select(int index);                    // silently, scrolling to it; ignored outside the list
    int Selected() const { return selectNo; }  // -1: none

    void StartAnimation(eUIAnimationPlayType play_type, bool play = true, bool restart = false) {
        uiListAnimation->StartAnimation(play_type, play, restart);
    }
    bool isAnimation() const { return uiListAnimation->isAnimation(); }

    void Fields(auto& f) {
        UIScrollListBase::Fields(f);
        f("uiListAnimation", uiListAnimation);
        f("listChildTemplate", listChildTemplate);
    }

private:
    void OnTap(int index, bool initSelect);
    void Mark(int index);

    std::string listChildTemplate;
    Handlers m_Handlers;
    int selectNo = -1;
};
