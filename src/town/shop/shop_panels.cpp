#include "town/shop/shop_panels.h"

#include "catalog/deal_sheet.h"
#include "engine/base/at.h"
#include "panels/fill.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "tables/Book.h"
#include "tables/Equip.h"
#include "tables/Parts.h"
#include "tables/SystemStringLabel.h"
#include "town/shop/shop_rules.h"
#include "ui/parts/item_names.h"

using namespace Panel;
using Rules::Row;
using Text = SystemStringLabel;

void UIInfoBook::Initialize(BookLabel label) {
    const db::Book& book = Row(label);
    SetView(true);
    SetName(nameText, iconImage, book.RecipeName, book.IconName);
    LabelSetText(recipeLabel, Text::LABEL_INFO_BOOKRECIPE);
    LabelSetText(infoLabel, Text::LABEL_INFO_HELP);
    LabelSetText(infoText, book.RecipeInfo);

    std::size_t used = 0;
    const auto add = [&](const ListName& name, bool known) {
        MItem::ShowName(At(recipeText, used), At(recipeIcon, used), name,
                        known ? GlobalDefine::FCOLOR_GRAY() : GlobalDefine::FCOLOR_DEFAULT());
        if (Object* tick = At(recipeKnown, used)) tick->SetActive(known);
        ++used;
    };
    for (const EquipLabel equip : book.Equip)
        if (equip)
            add({.text = &Row(equip).EquipName,
                 .icon = Row(equip).IconName,
                 .mastered = MItem::GetProficiencyNo(equip) == 1},
                MBook::GetRecipe(equip) != 0);
    for (const PartsLabel parts : book.Parts)
        if (parts) add({&Row(parts).PartsName, Row(parts).IconName}, MBook::GetRecipe(parts) != 0);
    for (std::size_t i = 0; i < recipeGroup.size(); ++i) recipeGroup[i]->SetActive(i < used);
    // One column takes the whole width while it is enough.
    const std::size_t column = recipeGroup.size() / 2;
    for (std::size_t i = 0; i < column; ++i) recipeGroup[i]->place.anchorMax.x = used > column ? 0.5f : 1;
}

void UINumberWindow_Buy::SetParam(const ShopInfo& row, int number, int shop_type) {
    constexpr DealSheet::Captions buying{Text::LABEL_NUMBER_BUY, Text::BOX_NUMBER_BUYPRICE, Text::BOX_NUMBER_MONEY};
    constexpr DealSheet::Captions selling{Text::LABEL_NUMBER_SELL, Text::BOX_NUMBER_SELLPRICE, Text::BOX_NUMBER_MONEY};
    const auto mode = static_cast<Shop::Mode>(shop_type);
    const Shop::Goods goods = Shop::GoodsOf(row, mode);
    const int money = Shop::MoneyAfter(row, mode, number);

    DealSheet::Deal deal{goods.name, goods.price, number, {}, money, money == GlobalDefine::MONY_MAX};
    if (!row.book) deal.ownedAfter = mode == Shop::Selling ? goods.owned - number : goods.owned + number;
    GetComponent<DealSheet>()->Show(mode == Shop::Selling ? selling : buying, deal);
}
