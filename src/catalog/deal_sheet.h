#pragma once

#include <optional>

#include "engine/base/objects/component.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "rules/list_names.h"
#include "tables/all_tables.h"

// What the quantity window shows of a purchase, a sale or an exchange. Its template is DealWindow.
class DealSheet final : public Component {
public:
    struct Captions {
        SystemStringLabel title, total, balance;
    };

    struct Deal {
        ListName name;
        int unitPrice = 0, number = 0;
        std::optional<int> ownedAfter;  // absent for things that are not counted
        int balanceAfter = 0;
        bool isBalanceFull = false;  // drawn in red
    };

    void Show(const Captions& captions, const Deal& deal);

    void Fields(auto& f) {
        f("buyTitle", buyTitle);
        f("buyLabel", buyLabel);
        f("buyLabelAfter", buyLabelAfter);
        f("buyItemIcon", buyItemIcon);
        f("buyItemName", buyItemName);
        f("buyItemPrice", buyItemPrice);
        f("buyItemHave", buyItemHave);
        f("priceLabel", priceLabel);
        f("pricePrice", pricePrice);
        f("haveLabel", haveLabel);
        f("havePrice", havePrice);
    }

private:
    Ref<Image> buyItemIcon;
    Ref<Label> buyLabelAfter;  // says that the count beside it is the one after the deal
    Ref<Label> buyTitle, buyLabel, buyItemName, buyItemPrice, buyItemHave, priceLabel, pricePrice, haveLabel, havePrice;
};
