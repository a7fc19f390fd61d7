#include "menu/jewel_shop/jewel_shop_widgets.h"

#include "catalog/deal_sheet.h"
#include "menu/rules/jewel_offers.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/BillingShop.h"
#include "tables/SystemStringLabel.h"
#include "ui/lists/list_row_content.h"

using Text = SystemStringLabel;

void UIJewelShopWindow::Initialize(Text title_text, Text info_text, int icon_no,
                                   GlobalDefine::CallbackSelectID callback) {
    GlobalDefine::LabelSetText(m_TitleText, title_text);
    GlobalDefine::LabelSetText(m_InfoText, info_text);
    for (int no = 0; const auto& icon : m_IconImage) icon->SetEnabled(no++ == icon_no);
    GetComponent<UIButton>()->SetCallback(std::move(callback), icon_no);
}

// A rune only becomes available in the town's store, so its count does not rise.
void UINumberWindow_JewelShop::SetParam(BillingShopLabel offer, int number) {
    const db::BillingShop& row = Rules::Row(offer);
    const int ownedAfter = MenuRules::IsRuneOffer(offer)
                               ? MItem::GetInfo(MenuRules::RuneOf(offer)).have
                               : MItem::GetInfo(static_cast<ItemLabel>(row.BillingID)).have + number;
    GetComponent<DealSheet>()->Show(
        {Text::LABEL_NUMBER_EXCHANGE, Text::LABEL_NUMBER_USEJEWEL, Text::LABEL_NUMBER_JEWEL},
        {.name = ListRow::Of(offer).name,
         .unitPrice = row.Jewel,
         .number = number,
         .ownedAfter = ownedAfter,
         .balanceAfter = Rules::Game().jewel - row.Jewel * number});
}
