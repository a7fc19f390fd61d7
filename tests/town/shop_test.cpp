#include "catalog/categories.h"
#include "core/audio/play_sound.h"
#include "rules/m_book.h"
#include "script/scp_controller.h"
#include "town/shop/shop_rules.h"
#include "ui/lists/ui_scroll_list.h"
#include "visit_test.h"

namespace {

class ItemShop : public VisitTest {
protected:
    static ShopInfo FirstOnSale(ITEM_TYPE kind) { return Shop::List(kind, Shop::Buying, Catalog::everything).at(0); }
};

TEST_F(ItemShop, BuysAsManyAsMoneyAndStackAllow) {
    const ItemLabel item = Shop::List(ITEM_TYPE::ITEM, Shop::Buying, Catalog::everything).at(1).item;
    Edit(item).BuyPrice = 100;
    Game().mony = 560;
    Game().itemList[item].have = 97;
    Visit("Town_04", 0);
    ExpectGoodLayout();
    EXPECT_TRUE(Find("GoodsRow#1/New"));
    Tap("GoodsRow#1");
    EXPECT_FALSE(Find("GoodsRow#1/New")) << "not after a look";
    Choose("GoodsRow#1");
    Back();
    EXPECT_EQ(Game().mony, 560);

    Choose("GoodsRow#1");
    Tap("Plus10");
    ExpectGoodLayout();
    EXPECT_EQ(TextOf("Total/Value"), "200");
    EXPECT_EQ(TextOf("Content/Owned"), "99");
    EXPECT_EQ(TextOf("Quantity/Ok"), Rules::Row(Label::BUTTON_BUY).text.en);
    Choose("Quantity/Ok");
    EXPECT_EQ(MItem::GetInfo(item).have, 99);
    EXPECT_EQ(TextOf("TopWindowManager/Gold"), "360");
    EXPECT_EQ(TimesPlayed(Sound::payment), 1);
    EXPECT_TRUE(IsShaded("GoodsRow#1"));
    EXPECT_TRUE(Find("GoodsRow#1/Glow")->GetComponent<Image>()->IsEnabled()) << "still selected";
    Choose("GoodsRow#1");
    EXPECT_FALSE(Says(Label::ANNOUNCE_BLACKSMITH02));
}

TEST_F(ItemShop, SellingAWholeStackWithRunesLeavesThePlainOne) {
    const EquipInfo plain{EquipLabel::EQUIP_KNIFE_05}, runed{plain.label, 0, RuneLabel::ENCHANT_HP_UP_001};
    MItem::AddItem(ITEM_TYPE::EQUIP, plain.label, 1);
    MItem::AddItem(ITEM_TYPE::EQUIP, plain.label, 3, &runed);
    Game().mony = 0;
    Visit("Town_04", 1);
    Choose("Goods/Tab2");
    ExpectGoodLayout();
    Tap("GoodsRow#1");
    Choose("GoodsRow#1");
    Tap("Plus10");
    EXPECT_EQ(TextOf("Quantity/Ok"), Rules::Row(Label::BUTTON_SELL).text.en);
    Choose("Quantity/Ok");
    EXPECT_EQ(Game().mony, MItem::GetEquipPrice(runed, 100) / 2 * 3);
    EXPECT_EQ(MItem::GetInfo(plain).have, 1);
    EXPECT_EQ(Find("Goods/List")->GetComponent<UIScrollList>()->GetListMax(), 1);
}

TEST_F(ItemShop, ABookPlaysItsEventAndShowsWhatAMaterialIsFor) {
    const BookLabel book = FirstOnSale(ITEM_TYPE::BOOK).book;
    const PartsLabel material = FirstOnSale(ITEM_TYPE::PARTS).parts;
    const EquipLabel piece = EquipLabel::EQUIP_KNIFE_05;
    Game().wikiRecipePartsList = {};
    Game().wikiRecipeEquipList = {};
    Edit(piece).PartsRecipe = {material};
    Edit(book).Equip = {piece};
    Edit(book).Parts = {};
    Edit(book).EventListLabel = EventListLabel::EVENT_LIST_001;
    AddEvent(EventListLabel::EVENT_LIST_001, EventListLabel::NONE, FlagLabel::Flag_001, ScpLabel::MainEvent_201);
    Game().mony = Rules::Row(book).Price;
    Visit("Town_04", 0);
    Choose("Goods/Tab1");
    EXPECT_FALSE(IsEnabled("Goods/Clip/Recipe"));

    Choose("Goods/Tab2");
    EXPECT_FALSE(Shows(Text(Label::BUTTON_RECIPE)));
    ExpectGoodLayout();
    Choose("GoodsRow#0");
    Tap("Quantity/Ok");
    EXPECT_TRUE(ScpController::I()->isEnable());
    ReadScript();
    Settle();
    EXPECT_EQ(MBook::Get(book), 3);
    EXPECT_EQ(Game().mony, 0);
    EXPECT_NE(TextOf("GoodsRow#0/Name"), Rules::Row(book).RecipeName.en);
    EXPECT_TRUE(Says(Label::ANNOUNCE_ITEMSHOP03));

    Choose("Goods/Tab1");
    Choose("Goods/Clip/Recipe");
    ExpectGoodLayout();
    EXPECT_EQ(TextOf("Recipes/ListRow/Name"), Rules::Row(piece).EquipName.en);
    Choose("Recipes/Clip/Filter");
    EXPECT_TRUE(Game().filterEnableTown04Recipe);
    EXPECT_TRUE(Says(Label::LIST_EMPTY_MESSAGE));
    Back();
    EXPECT_TRUE(Find("Goods/UIInfoParts"));
    Choose("Goods/Categories/1");
    Back();
    EXPECT_TRUE(Says(Label::SCENE_TITLE_ITEMSHOP));
}

TEST_F(ItemShop, ALookAtTheLastMaterialOrRuneCompletesItsTrophy) {
    std::ranges::fill(Game().wikiPartsList, 2);
    std::ranges::fill(Game().wikiRuneList, 2);
    const PartsLabel material = FirstOnSale(ITEM_TYPE::PARTS).parts;
    Game().wikiPartsList[material] = Game().wikiRecipePartsList[material] = 0;
    Game().wikiRuneList[FirstOnSale(ITEM_TYPE::RUNE).rune] = 0;
    Visit("Town_04", 0);
    for (const auto& [tab, trophy] : {std::pair{"Goods/Tab1", TrophyTableLabel::TROPHY_TABLE_M7SHOP_05},
                                      {"Goods/Tab3", TrophyTableLabel::TROPHY_TABLE_M7ADV_12}}) {
        Choose(tab);
        EXPECT_EQ(Game().trophyParam[trophy], 100) << tab;
    }
}

TEST_F(ItemShop, EveryBookFitsItsPanel) {
    Rules::ForEachLabel<BookLabel>([](BookLabel label) {
        const db::Book& book = Rules::Row(label);
        EXPECT_LE(book.Equip.size() + book.Parts.size(), 14u) << book.LabelName();
    });
}

}  // namespace
