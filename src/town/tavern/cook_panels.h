#pragma once

#include <array>

#include "panels/info_panel.h"
#include "panels/members/ui_chara_card.h"
#include "panels/ui_cook_slot.h"
#include "town/tavern/meals.h"
#include "ui/lists/selectable_row.h"

// A dish with its price and its experience; the picked one has a check mark.
class UIScrollListChild_Cook final : public SelectableRow {
public:
    void UpdateParam(CookLabel label, int id, int select_id, bool select_enable, bool selected,
                     GlobalDefine::CallbackSelectIDBool callback);

    void Fields(auto& f) {
        SelectableRow::Fields(f);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("monyText", monyText);
        f("expText", expText);
        f("checkImage", checkImage);
    }

private:
    Ref<Label> nameText, monyText, expText;
    Ref<Image> iconImage, checkImage;
};

// One member's order so far. Its button works once the order is complete and the party can pay for it.
class UIInfoCook final : public InfoPanel {
public:
    void Initialize(const CharacterInfo& pChara, const Tavern::Order& order, UIButtonBase::CallbackDefault callback);

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("charaCard", charaCard);
        f("slot", slot);
        f("personal", personal);
        f("uiButton", uiButton);
    }

private:
    Ref<UICharaCaed_horizontal> charaCard;
    std::array<Ref<UICookSlot>, 3> slot;  // by Tavern::Course
    Ref<UICookPersonal> personal;
    Ref<UIButton> uiButton;
};
