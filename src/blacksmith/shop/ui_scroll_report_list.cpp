#include "blacksmith/shop/ui_scroll_report_list.h"

#include "rules/m_item.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

void UIScrollReportListChild_Report::Initialize(const RegisterInfo& shelf) {
    const EquipInfo& piece = shelf.equipInfo;
    const int sold = shelf.orderNum, left = shelf.registNum - sold;
    MItem::SetName(itemNameText, iconImage, piece, false);
    numGroup->SetActive(piece.label != EquipLabel::NONE);
    if (sold != m_Sold) saleEffect->SetActive(false);
    if (sold > std::exchange(m_Sold, sold)) saleEffect->SetActive(true);
    if (!piece.label) return;

    arrorImage->ChangeSprite(MItem::GetEquipDemandSpriteNo(piece, shelf.pricePer));
    priceText->SetNumber(MItem::GetEquipPrice(piece, shelf.pricePer) * sold);
    MItem::ShowPricePercent(*pricePerText, shelf.pricePer);
    stockText->SetNumber(left);
    stockText->color = left < 1 ? GlobalDefine::FCOLOR_RED() : GlobalDefine::FCOLOR_DEFAULT();
    sellText->SetNumber(sold);
    GlobalDefine::SetSpriteChange(soldOutImage, 0, 1);
    soldOutImage->SetSpriteEnable(left < 1);
}

void UIScrollReportList_AddWindow::Initialuze() {
    GlobalDefine::LabelSetText(faceLabelText, SystemStringLabel::LABEL_REPORT_HAPPY);
    GlobalDefine::LabelSetText(sellLabelText, SystemStringLabel::LABEL_REPORT_TOTALSALE);
    totalEffect->SetActive(false);
}

void UIScrollReportList_AddWindow::UpdateParam(int face_num, int price) {
    faceNumText->SetNumber(face_num);
    sellNumText->SetNumber(price);
}
