#include "town/frame/prices.h"

#include "panels/fill.h"
#include "rules/game.h"
#include "tables/SystemStringLabel.h"

bool IsPayable(int price) { return price >= 1 && price <= Rules::Game().mony; }

void ShowPrice(Label* text, int price) {
    if (price < 1) return Panel::SetText(text, SystemStringLabel::TEXT_HYPHEN1, GlobalDefine::FCOLOR_LABEL());
    Panel::SetAmount(text, price, !IsPayable(price));
}
