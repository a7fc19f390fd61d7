#include "ui/entry/ui_number_window.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/audio/play_sound.h"
#include "rules/m_item.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

using Text = SystemStringLabel;

void UINumberWindow_Slider::Initialize(int min, int max, int now, GlobalDefine::CallbackSelectIDBool callback) {
    uiSlider->Initialize(min, max, now, std::move(callback));
    uiSliderMinText->SetNumber(min);
    uiSliderMaxText->SetNumber(max);
    GetObject().SetActive(min < max);
}

void UINumberWindow_NumButton::OnAwake() {
    constexpr std::array steps{1, 10, -1, -10};
    for (std::size_t i = 0; i < steps.size(); ++i)
        m_Buttons[i]->SetCallback({this, &UINumberWindow_NumButton::OnStep}, steps[i]);
}

void UINumberWindow_NumButton::OnStep(int step) {
    if (!m_Callback) return;
    PlaySound(SELabel::SE_SYSTEM_007);
    m_Callback(step);
}

void UINumberWindow_NumButton::SetParam(int param) {
    GetObject().SetActive(true);
    volumeText->SetNumber(param);
}

void UINumberWindow_NumButton::SetInterractable(bool flag) {
    GetObject().SetActive(true);
    for (const auto& button : m_Buttons) button->SetInterractable(flag, GlobalDefine::FCOLOR_DEFAULT());
}

void UINumberWindow::SetActive(bool flag) {
    if (flag) hideObject->SetActive(true);
}

void UINumberWindow::Open(SystemStringLabel ok, int num, int min, int max, bool isEnabled,
                          CallbackNumber slider_callback) {
    SetActive(true);
    GlobalDefine::LabelSetText(titleText, Text::LABEL_NUMBER_TITLE);
    okButton->SetText(ok);
    slider->Initialize(min, max, num, std::move(slider_callback));
    numButton->SetParam(num);
    numButton->SetInterractable(isEnabled);
}

void UINumberWindow::Initialize_Shop(const ShopInfo& pInfo, int num, int min, int max, int shop_type,
                                     CallbackNumber slider_callback) {
    Open(shop_type == 0 ? Text::BUTTON_BUY : Text::BUTTON_SELL, num, min, max, min != max, std::move(slider_callback));
    FillPanel(pInfo, num, shop_type);
}

void UINumberWindow::Initialize_JewelShop(BillingShopLabel label, int num, int min, int max,
                                          CallbackNumber slider_callback) {
    Open(Text::BUTTON_EXCHANGE, num, min, max, min != max, std::move(slider_callback));
    FillPanel(label, num);
}

void UINumberWindow::Initialize_ArenaShop(ArenaShopLabel label, int num, int min, int max,
                                          CallbackNumber slider_callback) {
    Open(Text::BUTTON_EXCHANGE_ARENA, num, min, max, min != max, std::move(slider_callback));
    FillPanel(label, num);
}

void UINumberWindow::Initialize_Create(const RecipeInfo& pInfo, int num, int min, int max,
                                       CallbackNumber slider_callback) {
    const bool canMake = min > 0 || min != max;
    Open(Text::BUTTON_CREATE, num, min, max, canMake, std::move(slider_callback));
    okButton->SetInterractable(canMake, GlobalDefine::FCOLOR_DEFAULT());
    FillPanel(pInfo, num);
}

void UINumberWindow::FillPanel(const RecipeInfo& pInfo, int num) {
    if (create) create->SetParam(pInfo, num);
}

void UINumberWindow::FillPanel(const ShopInfo& pInfo, int num, int shop_type) {
    if (shop) shop->SetParam(pInfo, num, shop_type);
}

void UINumberWindow::FillPanel(BillingShopLabel label, int num) {
    if (jewelShop) jewelShop->SetParam(label, num);
}

void UINumberWindow::FillPanel(ArenaShopLabel label, int num) {
    if (arenaShop) arenaShop->SetParam(label, num);
}

void UINumberWindow_TopItem::SetParam(EquipLabel label, int creft_num, float proficiencyPar) {
    GetObject().SetActive(true);
    const EquipInfo& stack = MItem::GetInfo(label);
    MItem::SetName(nameText, iconImage, label, GlobalDefine::FCOLOR_DEFAULT(), false);
    ShowPrice(-1);
    ShowCounts(stack.have, creft_num, MItem::GetItemHaveMax(ITEM_TYPE::EQUIP), MItem::GetEquipNum(stack));
    ShowProficiency(proficiencyPar);
}

void UINumberWindow_TopItem::SetParam(PartsLabel label, int creft_num) {
    GetObject().SetActive(true);
    MItem::SetName(nameText, iconImage, label, GlobalDefine::FCOLOR_DEFAULT(), false);
    ShowPrice(-1);
    ShowCounts(MItem::GetInfo(label).have, creft_num, MItem::GetItemHaveMax(ITEM_TYPE::PARTS), 0);
    ShowProficiency(-1);
}

void UINumberWindow_TopItem::SetParam_Create(int type_equip) {
    const bool isEquip = type_equip == 1;
    GlobalDefine::LabelSetText(createLabel[0], Text::LABEL_NUMBER_CREATE);
    GlobalDefine::LabelSetText(createLabel[1], Text::LABEL_NUMBER_OWNED);
    createLabel[2]->SetEnabled(isEquip);
    if (isEquip) GlobalDefine::LabelSetText(createLabel[2], Text::LABEL_NUMBER_PROFICIER);
    GlobalDefine::LabelSetText(createLabel[3], Text::LABEL_NUMBER_NOWCREATE);
    if (isEquip) GlobalDefine::LabelSetText(createLabel[4], Text::LABEL_NUMBER_EQUIP);
}

void UINumberWindow_TopItem::SetParam_Register(const EquipInfo& pInfo, int have, int price_per) {
    GetObject().SetActive(true);
    MItem::SetName(nameText, iconImage, pInfo, false);
    ShowPrice(MItem::GetEquipPrice(pInfo, price_per));
    ShowCounts(have, 0, 0, MItem::GetEquipNum(pInfo));
    ShowProficiency(-1);
    if (arrowImage) arrowImage->ChangeSprite(MItem::GetEquipDemandSpriteNo(pInfo, price_per));
    if (priceParText) MItem::ShowPricePercent(*priceParText, price_per);
    constexpr std::array captions{Text::LABEL_NUMBER_OWNED, Text::LABEL_LIST_CHANGEPRICE, Text::LABEL_NUMBER_REQUEST,
                                  Text::LABEL_NUMBER_REGISTER};
    for (std::size_t i = 0; i < captions.size(); ++i) GlobalDefine::LabelSetText(createLabel[i], captions[i]);
}

void UINumberWindow_TopItem::ShowPrice(int price) {
    if (priceTop) priceTop->SetActive(price > 0);
    if (priceText) priceText->SetNumber(price);
}

// max 0: no limit.
void UINumberWindow_TopItem::ShowCounts(int have, int craft, int max, int equip_num) {
    haveText->SetNumber(have + craft - equip_num);
    haveText->color = max > 0 && have + craft >= max ? GlobalDefine::FCOLOR_RED() : GlobalDefine::FCOLOR_DEFAULT();
    if (craftText) craftText->SetNumber(craft);
    if (!equipText) return;
    equipText->SetNumber(equip_num);
    for (Label* label : {equipText.Get(), equipSlash.Get(), createLabel[4].Get()})
        if (label) label->SetEnabled(equip_num > 0);
}

void UINumberWindow_TopItem::ShowProficiency(float percent) {
    for (Label* label : {proficiencyText.Get(), proficiencyLabel.Get()})
        if (label) label->SetEnabled(percent >= 0);
    if (!proficiencyText) return;
    proficiencyText->SetText(fmt::format("{:.1f}", percent));
    proficiencyText->color = percent >= 100 ? GlobalDefine::FCOLOR_RED() : GlobalDefine::FCOLOR_DEFAULT();
}

void UINumberWindow_Create_Parts::SetParam(PartsLabel label, int need, int create_num) {
    GetObject().SetActive(label != PartsLabel::NONE);
    if (label == PartsLabel::NONE) return;
    const int total = need * std::max(create_num, 1), have = MItem::GetInfo(label).have;
    MItem::SetName(nameText, iconImage, label, GlobalDefine::FCOLOR_DEFAULT(), false);
    needText->SetNumber(need);
    useText->SetNumber(total);
    haveText->SetNumber(have);
    haveText->color = have < total ? GlobalDefine::FCOLOR_RED() : GlobalDefine::FCOLOR_DEFAULT();
}
