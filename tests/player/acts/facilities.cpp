/*
 * Runs the errands at the temple, tavern, arena and general store. Purchases and sales share one
 * path: OpenCounter picks the service and tab, Deal picks the row and quantity, and the caller
 * compares money and stock with the values it read beforehand. The public errands finish through
 * BackToServices, because the next one expects the facility's first screen. What to buy, and how
 * much, comes from the plans; this code sets the share of the money that may be spent.
 */
#include "player/acts/facilities.h"

#include <algorithm>

#include "blacksmith/rules/stock.h"
#include "catalog/categories.h"
#include "catalog/recipes.h"
#include "player/acts/smithy.h"
#include "player/plans/party.h"
#include "player/plans/spending.h"
#include "player/plans/story.h"
#include "player/plans/work.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_cook.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/party.h"
#include "tables/all_rows.h"
#include "town/arena/arena_rules.h"
#include "town/tavern/meals.h"

using Rules::Member, Rules::partySize, Rules::Row;

namespace {

// The values are the tab numbers on screen. The third tab holds books when buying and weapons when
// selling, so two names share the 2.
enum StoreTab { Items, Parts, Books, Runes, WeaponsToSell = 2 };

const GlobalParam& Game() { return Session::Game(); }
int Owned(auto label) { return MItem::GetInfo(label).have; }

// Taps a row of the store or of the arena's shop and closes the deal.
void Deal(Session& session, const qLanguageText& name, int count) {
    session.Choose(session.RowNamed("Goods", name.Text()), [&] { return session.CanPress("Quantity/Ok"); });
    // A single unit leaves the quantity as the dialog shows it.
    if (count > 1) session.SetQuantity(count);
    session.Press("Quantity/Ok");
}

void OpenCounter(Session& session, const char* service, StoreTab tab) {
    // Several deals may follow each other at an open counter, where the service button is no
    // longer offered.
    session.PressIfPossible(service);
    session.Press(fmt::format("Goods/Tab{}", static_cast<int>(tab)));
}

void Buy(Session& session, Deed deed, StoreTab tab, auto label, const qLanguageText& name, int count) {
    const int money = Game().mony, owned = Owned(label);
    OpenCounter(session, "Service0", tab);
    Deal(session, name, count);
    // The payment is checked against the units that really arrived, not against count: if 7 pieces
    // at 20 each come in, exactly 140 must be gone.
    session.Confirm(deed, Owned(label) > owned && money - Game().mony == (Owned(label) - owned) * Row(label).BuyPrice);
}

void Sell(Session& session, Deed deed, StoreTab tab, auto label, const qLanguageText& name, int count) {
    const int money = Game().mony, owned = Owned(label);
    OpenCounter(session, "Service1", tab);
    Deal(session, name, count);
    // The count must match exactly, but of the proceeds only a gain is required.
    session.Confirm(deed, Owned(label) == owned - count && Game().mony > money);
}

// Some of the most plentiful material, after a look at what it is good for.
void SellParts(Session& session) {
    const PartsInfo most = std::ranges::max(Game().partsList, {}, &PartsInfo::have);
    // Below 30 pieces even the most plentiful material is kept for the smithy.
    if (most.have < 30) return;
    Sell(session, "sell parts", Parts, most.label, Row(most.label).PartsName, 2);
    const auto recipes = Catalog::RecipesUsing(most.label, Catalog::everything, false);
    if (recipes.empty()) return;
    const RecipeInfo& first = recipes.front();
    session.Press("Goods/Clip/Recipe");
    session.Confirm("look up what a material makes",
                    session.Shows((first.equip ? Row(first.equip).EquipName : Row(first.parts).PartsName).Text()));
    session.Back();
}

// The cheapest spare one that nobody has asked for.
void SellPiece(Session& session) {
    auto spares = Stock::SpareStacks();
    const auto wants = Plans::Wants();
    // A spare that somebody wants stays in stock, even if it is the cheapest.
    std::erase_if(spares, [&](const EquipInfo& piece) {
        return std::ranges::count(wants, piece.label, &Plans::Want::equip) > 0;
    });
    if (spares.empty()) return;
    const EquipLabel piece = std::ranges::min(spares, {}, [](auto& each) { return Row(each.label).Price[0]; }).label;
    // The same piece can lie in several stacks, so they are added up; one stack alone would not
    // prove the sale.
    const auto total = [&] {
        int count = 0;
        for (const EquipInfo& stack : Game().equipList) count += stack.label == piece ? stack.have : 0;
        return count;
    };
    const int money = Game().mony, owned = total();
    session.PressIfPossible("Service1");
    ShowKind(session, "Goods", piece, WeaponsToSell);
    Deal(session, Row(piece).EquipName, 1);
    session.Confirm("sell a piece", total() == owned - 1 && Game().mony > money);
}

void ChangeFaith(Session& session) {
    const GodLabel before = Member(4).saveParam.god;
    // Switches between the first two gods, so the wanted one always differs from the present one.
    const GodLabel wanted = before == GodLabel::GOD_01_SUN ? static_cast<GodLabel>(2) : GodLabel::GOD_01_SUN;
    session.Press("Service1");
    session.Press("Faith/Card4");
    // Labels start at 1 and rows at 0, so god 2 is on row 1.
    session.Choose(session.RowAt("Gods", wanted - 1), [&] { return Member(4).saveParam.god != before; });
    session.Confirm("change faith", Member(4).saveParam.god == wanted);
    BackToServices(session);
}

void AwaitMeal(Session& session, const std::function<bool()>& hasEaten) {
    session.Proceed();
    session.Look("Meal");
    session.WaitUntil(hasEaten, "the meal");
    session.Proceed();
}

// The hero picks the dishes of the full course one by one.
void OrderDishes(Session& session) {
    const Tavern::Order order = Tavern::FullCourse();
    const int money = Game().mony;
    // Checked before anything is pressed, so an incomplete course or a hero who cannot eat leaves
    // the screen as it was.
    if (!order.IsComplete() || !MCook::CanEat(Member(0))) return;
    session.Press("Cards/Card0");
    for (int course = 0; const CookLabel dish : order.dishes) {
        const std::string& name = Row(dish).RecipeName.Text();
        const std::string slot = fmt::format("Course{}/Name", course++);
        // The dish counts as picked once its name stands in the slot of its own course.
        session.Choose(session.RowNamed("Dishes", name), [&] { return session.TextOf(slot) == name; });
    }
    session.Tap("Eat");
    // The hero no longer being able to eat is the sign that the meal has taken effect.
    AwaitMeal(session, [] { return !MCook::CanEat(Member(0)); });
    session.Confirm("order dishes", Game().mony == money - order.Price());
}

void SpendArenaPoints(Session& session) {
    const auto offers = ArenaRules::Offers();
    // Takes the last offer, at most 10 units. No offers give 0, which the next line always turns
    // away, so offers.back() is not reached on an empty list.
    const int count = offers.empty() ? 0 : std::min(ArenaRules::MostUnits(offers.back()), 10);
    // The first time one unit will do; later the points are saved up until 10 can be had. With
    // enough for 7, only the first visit buys.
    if (count < (session.IsNew("spend arena points") ? 1 : 10)) return;
    const PartsLabel parts = ArenaRules::PartsOf(offers.back());
    const int owned = Owned(parts), points = Game().arenaPoint;
    session.Press("Service1");
    Deal(session, Row(parts).PartsName, count);
    session.Confirm("spend arena points", Owned(parts) == owned + count && Game().arenaPoint < points);
    BackToServices(session);
}

}  // namespace

void BackToServices(Session& session) {
    while (!session.CanPress("Service0")) session.Back();
}

void Heal(Session& session) {
    const auto price = [](const CharacterInfo& member) { return MFunc::GetHealMoney(member); };
    session.Press("Service0");
    for (int no = 0; no < partySize; ++no) {
        // Read again for each member: after a payment for everybody the remaining fees are 0 and
        // those members are skipped.
        const int money = Game().mony, fee = price(Member(no));
        if (fee == 0 || fee > money) continue;
        // If paying for everybody is not possible, the member is healed alone, as also happens
        // when that deed is due.
        if (!session.IsDue("heal one member") && session.PressIfPossible("Everybody/Pay")) {
            session.Confirm("heal everybody", std::ranges::none_of(Game().playerInfo, price) && Game().mony < money);
        } else {
            session.Press(fmt::format("Heal/Card{}", no));
            session.Confirm("heal one member", price(Member(no)) == 0 && Game().mony == money - fee);
        }
    }
    BackToServices(session);
    if (session.CanPress("Service1") && session.IsNew("change faith")) ChangeFaith(session);
}

void Eat(Session& session) {
    // The course may cost at most a quarter of the money: with 1000 in hand, 250 is accepted and
    // 251 is not. A price of 0 means there is nothing to order.
    if (Tavern::FullCoursePrice() == 0 || Tavern::FullCoursePrice() > Game().mony / 4) return;
    session.Press("Service0");
    if (session.IsDue("order dishes")) OrderDishes(session);
    // The price is read again, because the hero may have eaten just now and no longer counts.
    if (const int money = Game().mony, price = Tavern::FullCoursePrice(); price > 0) {
        session.Tap("Everybody/Pay");
        AwaitMeal(session, [] { return Tavern::HungryMembers().empty(); });
        session.Confirm("eat the full course", Game().mony == money - price);
    }
    BackToServices(session);
}

void FightInArena(Session& session) {
    constexpr int matchesPerDay = 3;
    for (int fought = 0; fought < matchesPerDay && Plans::NextMatch() && ArenaRules::HasEntryLeft(); ++fought) {
        // Health is checked before every match, and one member below half ends the day's matches.
        if (std::ranges::any_of(Game().playerInfo, [](const auto& member) { return Plans::HpShare(member) < 0.5; }))
            break;
        const ArenaLeagueLabel match = Plans::NextMatch();
        session.Press("Service0");
        session.Press(fmt::format("Arena{}", Row(match).ArenaLabel - 1));
        const int entries = Game().arenaNum, points = Game().arenaPoint;
        session.Choose(session.RowNamed("Leagues", Row(match).ListNameText.Text()),
                       [&] { return Game().arenaNum > entries; });
        // A lost match is no failure; the points are checked only when the league has been
        // cleared.
        if (Game().arenaClear[match]) session.Confirm("win in the arena", Game().arenaPoint > points);
        BackToServices(session);
    }
    SpendArenaPoints(session);
}

void SellSurplus(Session& session) {
    for (const ItemLabel coin : {ItemLabel::ITEM_COIN_SILVER, ItemLabel::ITEM_COIN_GOLD, ItemLabel::ITEM_COIN_PLATINUM})
        if (Owned(coin) > 0) Sell(session, "sell items", Items, coin, Row(coin).ItemName, Owned(coin));
    if (session.IsDue("sell parts") || session.IsNew("look up what a material makes")) SellParts(session);
    if (session.IsDue("sell a piece")) SellPiece(session);
    BackToServices(session);
}

void GoShopping(Session& session) {
    // Ends because a bought book is no longer the next one, which the check below makes sure of.
    while (const BookLabel book = Plans::NextBook()) {
        OpenCounter(session, "Service0", Books);
        Deal(session, Row(book).RecipeName, 1);
        session.Confirm("buy a book", Plans::NextBook() != book);
    }
    for (const auto& [item, count] : Plans::Supplies())
        Buy(session, "buy items", Items, item, Row(item).ItemName, count);
    // The plan is made once, after books and supplies are paid for, with nine tenths of what is
    // left. The factor is a long long because money times 9 can exceed an int: 300,000,000 would
    // give 2,700,000,000.
    for (const auto& [parts, count] : Plans::PlanWork(Game().mony * 9LL / 10).purchases)
        Buy(session, "buy parts", Parts, parts, Row(parts).PartsName, count);
    BackToServices(session);
}

void BuyRunes(Session& session) {
    // Slots are the outer loop, so everybody is served for one slot before anybody gets a rune for
    // the next. The limit shrinks with each purchase: 12000 allows 1000, and after spending that,
    // 11000 allows 916.
    for (const EquipParts slot : Plans::runedSlots)
        for (const CharacterInfo& member : Game().playerInfo)
            if (const RuneLabel rune = Plans::RuneToBuy(member, slot, Game().mony / 12))
                Buy(session, "buy a rune", Runes, rune, Row(rune).RuneName, 1);
    BackToServices(session);
}
