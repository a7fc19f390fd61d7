#include "town/tavern/cook_panels.h"

#include "panels/fill.h"
#include "rules/game.h"
#include "tables/Cook.h"
#include "tables/SystemStringLabel.h"

void UIScrollListChild_Cook::UpdateParam(CookLabel label, int id, int select_id, bool select_enable, bool selected,
                                         GlobalDefine::CallbackSelectIDBool callback) {
    const db::Cook& dish = Rules::Row(label);
    Panel::SetName(nameText, iconImage, dish.RecipeName, dish.IconName);
    monyText->SetNumber(dish.Price);
    expText->SetNumber(dish.Exp);
    checkImage->SetEnabled(selected);
    Bind(id, select_id, select_enable, std::move(callback));
}

void UIInfoCook::Initialize(const CharacterInfo& pChara, const Tavern::Order& order,
                            UIButtonBase::CallbackDefault callback) {
    constexpr std::array courseIcons{"icon_0189", "icon_0190", "icon_0191"};
    SetView(true);
    charaCard->Initialize(pChara, {});
    for (std::size_t course = 0; course < slot.size(); ++course)
        slot[course]->Initialize(courseIcons[course], order.dishes[course]);
    personal->Initialize(order.Price(), order.Exp());
    uiButton->SetText(SystemStringLabel::BUTTON_EAT);
    uiButton->SetCallback(std::move(callback));
    uiButton->SetInterractable(order.IsComplete() && order.Price() <= Rules::Game().mony,
                               GlobalDefine::FCOLOR_DEFAULT());
}
