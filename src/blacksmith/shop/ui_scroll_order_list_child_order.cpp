#include "blacksmith/shop/ui_scroll_order_list_child_order.h"

#include "blacksmith/rules/shelves.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

using Text = SystemStringLabel;

void UIScrollOrderListChild_Order::UpdateParam(const RegisterInfo& shelf, int id, int select_id,
                                               GlobalDefine::CallbackSelectIDBool callback,
                                               UIButtonBase::CallbackSelectID refill_callback,
                                               UIButtonBase::CallbackSelectID empty_callback) {
    m_Callback = std::move(callback);
    m_SelectID = id;
    listWindow.SetParam(id == select_id, shelf.recipeNum > 0);
    if (id == select_id) GetObject().MoveToFront();

    const bool holdsPiece = shelf.equipInfo.label != EquipLabel::NONE;
    buttonGroup->SetActive(holdsPiece);
    priceGroup->SetActive(holdsPiece);
    ShowCombo(MFunc::CheckCombo(shelf));
    MItem::SetName(itemNameText, iconImage, shelf.equipInfo, false);
    if (!holdsPiece) {
        itemNameText->color = GlobalDefine::FCOLOR_DEFAULT();
        return;
    }

    ShowFigures(shelf);
    uiButton[0]->SetText(Text::BUTTON_REPLENISH);
    uiButton[0]->SetCallback(std::move(refill_callback), id);
    uiButton[1]->SetActive(Shelves::CanTakeBack(shelf));
    uiButton[1]->SetText(Text::BUTTON_RELEASE_CS);
    uiButton[1]->SetCallback(std::move(empty_callback), id);
}

void UIScrollOrderListChild_Order::ShowFigures(const RegisterInfo& shelf) {
    arrowImage->ChangeSprite(MItem::GetEquipDemandSpriteNo(shelf.equipInfo, shelf.pricePer));
    priceText->SetNumber(MItem::GetEquipPrice(shelf.equipInfo, shelf.pricePer));
    MItem::ShowPricePercent(*priceParText, shelf.pricePer);
    priceStockText->SetNumber(shelf.registNum);

    const int need = MQuest::Quest_CheckNeed(ItemLabel::NONE, PartsLabel::NONE, shelf.equipInfo.label);
    questIcon->SetEnabled(need > 0);
    questNum->SetEnabled(need > 0);
    questNum->SetNumber(need);
}

void UIScrollOrderListChild_Order::ShowCombo(bool flag) {
    comboAnimation.SetActive(flag);
    if (!flag) return;
    GlobalDefine::LabelSetText(comboText, Text::TEXT_MORE_CUSTOMER);
    comboAnimation.StartAnimation(eUIAnimationPlayType::IDLE);
}
