#include "player/acts/smithy.h"

#include <algorithm>

#include "blacksmith/frame/town_02_controller.h"
#include "blacksmith/rules/shelves.h"
#include "blacksmith/rules/stock.h"
#include "catalog/categories.h"
#include "player/acts/facilities.h"
#include "player/plans/spending.h"
#include "player/plans/work.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Parts.h"
#include "tables/SystemString.h"

using Rules::Row;

namespace {

const GlobalParam& Game() { return Session::Game(); }
bool IsIn(eTown02State state) { return Town_02_Controller::Find() && Town_02_Controller::I()->GetState() == state; }

// The tab and the category button that list a piece.
std::pair<int, int> PlaceInCatalog(EquipLabel piece) {
    for (int tab = 0; tab < std::ssize(Catalog::equipTabs); ++tab) {
        const auto& categories = Catalog::equipTabs[tab].categories;
        for (int category = 1; category < std::ssize(categories); ++category)
            if (categories[category].Admits(Row(piece).EquipCategory)) return {tab, category};
    }
    return {};
}

int Owned(EquipLabel piece) { return Stock::Count({piece}); }
int Owned(PartsLabel parts) { return MItem::GetInfo(parts).have; }

void Make(Session& session, Deed deed, Object& recipe, auto product, int count) {
    const int before = Owned(product);
    session.Choose(recipe, [&] { return session.CanPress("Quantity/Ok"); });
    session.SetQuantity(count);
    session.Press("Quantity/Ok");
    session.Confirm(deed, Owned(product) >= before + count);
}

void CraftByPart(Session& session, PartsLabel parts, int count) {
    session.Press("Service4");
    session.Choose(session.RowNamed("Materials", Row(Row(parts).PartsRecipe[0]).PartsName.Text()),
                   [&] { return session.CanPress("Recipes/ListRow"); });
    Make(session, "craft by part", session.RowNamed("Recipes", Row(parts).PartsName.Text()), parts, count);
    BackToServices(session);
}

// The nodes of a tree are numbered in the order of the table.
void CraftFromTree(Session& session, EquipLabel piece, int count) {
    int node = 0;
    Rules::ForEachLabel<EquipLabel>([&](EquipLabel other) {
        node += other < piece && other != EquipLabel::EQUIP_NOWEAPON &&
                Row(other).EquipCategory == Row(piece).EquipCategory;
    });
    const auto [tab, category] = PlaceInCatalog(piece);
    session.Press("Service3");
    session.Press(fmt::format("Tree/Tab{}", tab));
    session.Press(fmt::format("Tree/Categories/{}", category - 1));  // a tree has no button for all
    Object& recipe = *session.Find(fmt::format("Node{}/Window", node));
    session.ScrollTo(recipe);
    Make(session, "craft from the tree", recipe, piece, count);
    BackToServices(session);
}

void SortRecipes(Session& session) {
    const int key = 1 - Game().sortTown02CreateEquip;
    session.Press("Recipes/Sort");
    session.Press(fmt::format("Key{}", key));
    session.TapText(Row(SystemStringLabel::BUTTON_OK).text.Text());
    session.Proceed();
    session.Confirm("sort a list", Game().sortTown02CreateEquip == key);
}

void CraftFromList(Session& session, const Plans::Work& work) {
    session.Press("Service0");
    if (!Game().filterEnableTown02Create) session.Press("Recipes/Filter");
    for (const auto& [parts, count] : work.parts)
        Make(session, "craft parts", session.RowNamed("Recipes", Row(parts).PartsName.Text()), parts, count);
    std::pair shown(-1, 0);
    for (const auto& [piece, count] : work.pieces) {
        if (std::exchange(shown, PlaceInCatalog(piece)) != PlaceInCatalog(piece))
            ShowKind(session, "Recipes", piece, 1);
        if (session.IsDue("sort a list")) SortRecipes(session);
        Make(session, "craft a piece", session.RowNamed("Recipes", Row(piece).EquipName.Text()), piece, count);
    }
    session.Back();
}

// Takes the first shelf's goods back, offers one of them a little dearer, and then adds the others.
void StockByHand(Session& session) {
    const RegisterInfo& shelf = Shelves::Usable().front();
    const EquipLabel piece = shelf.equipInfo.label;
    session.Press("ShelfRow#0/Empty");
    session.Confirm("empty a shelf", !Shelves::IsStocked(shelf));

    session.Choose("ShelfRow#0", [&] { return !session.CanPress("Action3"); });
    ShowKind(session, "Pieces", piece);
    session.Choose(session.RowNamed("Pieces", Row(piece).EquipName.Text()),
                   [&] { return session.CanPress("Quantity/Ok"); });
    session.SetQuantity(1);
    session.Press("Dearer");
    session.Press("Quantity/Ok");
    session.Confirm("stock a shelf by hand", shelf.equipInfo.label == piece && shelf.registNum == 1);
    session.Confirm("change a price", shelf.pricePer > 100);
    if (session.PressIfPossible("Action1")) session.Confirm("refill the shelves", !Shelves::CanRefillAny());
}

int GoodsOnShelves() {
    int goods = 0;
    for (const RegisterInfo& shelf : Shelves::Usable()) goods += shelf.registNum;
    return goods;
}

// On the shelves that show without scrolling, which hold the best goods.
void RaisePrices(Session& session) {
    constexpr std::size_t shown = 6;
    const auto shelves = Shelves::Usable().first(shown);
    for (std::size_t i = 0; i < shelves.size(); ++i) {
        const RegisterInfo& shelf = shelves[i];
        if (!Shelves::IsStocked(shelf) || shelf.pricePer == Shelves::AllowedPrices().max) continue;
        session.Choose(fmt::format("ShelfRow#{}", i), [&] { return !session.CanPress("Action3"); });
        ShowKind(session, "Pieces", shelf.equipInfo.label);
        session.Choose(session.RowNamed("Pieces", Row(shelf.equipInfo.label).EquipName.Text()),
                       [&] { return session.CanPress("Quantity/Ok"); });
        session.Press("Highest");
        session.Press("Quantity/Ok");
    }
}

void StockShelves(Session& session) {
    if (session.PressIfPossible("Action2")) session.Confirm("empty all shelves", !Shelves::CanTakeBackAny());
    if (session.PressIfPossible("Action0")) session.Confirm("fill the shelves", Shelves::CountStocked() > 0);
    const RegisterInfo& first = Shelves::Usable().front();
    if (first.registNum > 1 && Shelves::CanTakeBack(first) && session.IsDue("stock a shelf by hand"))
        StockByHand(session);
    if (Plans::CanRaisePrices()) RaisePrices(session);
}

}  // namespace

const Catalog::Category& ShowKind(Session& session, const std::string& list, EquipLabel piece, int weaponTab) {
    const auto [tab, category] = PlaceInCatalog(piece);
    session.Press(fmt::format("{}/Tab{}", list, weaponTab + tab));
    session.Press(fmt::format("{}/Categories/{}", list, category));
    return Catalog::equipTabs[tab].categories[category];
}

// The first and the last job of the day can be done on the other two screens without changing the order.
void Craft(Session& session) {
    Plans::Work work = Plans::PlanWork(0);
    if (!work.parts.empty() && session.IsDue("craft by part")) {
        const auto first = work.parts.extract(work.parts.begin());
        CraftByPart(session, first.key(), first.mapped());
    }
    decltype(work.pieces)::node_type last;
    if (!work.pieces.empty() && session.IsDue("craft from the tree")) last = work.pieces.extract(--work.pieces.end());
    if (!work.parts.empty() || !work.pieces.empty()) CraftFromList(session, work);
    if (last) CraftFromTree(session, last.key(), last.mapped());
}

void OpenShop(Session& session) {
    session.Press("Service2");
    StockShelves(session);
    const int money = Game().mony, goods = GoodsOnShelves();
    session.Tap("Action3");
    session.Tap("Dialog/Set2/Button1");
    session.WaitUntil([] { return IsIn(eTown02State::OPEN); }, "the shop to open");
    for (int taps = 0; IsIn(eTown02State::OPEN) || IsIn(eTown02State::REPORT); ++taps) {
        session.Pause(3);
        if (taps < 4 && session.controls.input.IsGateOpen()) session.Look(fmt::format("Day{}", taps));
        session.TapAt({0, -200});
    }
    if (GoodsOnShelves() < goods) session.Confirm("sell to customers", Game().mony > money);
    session.WaitUntil([] { return !IsIn(eTown02State::DAY_CHANGE); }, "the next day");
    session.Proceed();
}
