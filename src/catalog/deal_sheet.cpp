#include "catalog/deal_sheet.h"

#include <string>

#include "panels/fill.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

using namespace Panel;

void DealSheet::Show(const Captions& captions, const Deal& deal) {
    LabelSetText(buyTitle, captions.title);
    MItem::ShowName(buyItemName, buyItemIcon, deal.name, GlobalDefine::FCOLOR_DEFAULT());
    buyItemPrice->SetNumber(deal.unitPrice);

    LabelSetText(buyLabel, SystemStringLabel::LABEL_NUMBER_OWNED);
    buyItemHave->SetNumber(deal.ownedAfter.value_or(0));
    for (const auto& label : {buyLabel, buyLabelAfter, buyItemHave}) label->SetEnabled(deal.ownedAfter.has_value());

    LabelSetText(priceLabel, captions.total);
    pricePrice->SetText(std::to_string(static_cast<long long>(deal.unitPrice) * deal.number));
    LabelSetText(haveLabel, captions.balance);
    SetAmount(havePrice, deal.balanceAfter, deal.isBalanceFull);
}
