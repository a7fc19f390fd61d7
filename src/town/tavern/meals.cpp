#include "town/tavern/meals.h"

#include <algorithm>

#include "rules/game.h"
#include "rules/m_compare.h"
#include "rules/m_cook.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/party.h"
#include "tables/Cook.h"

using namespace Rules;

namespace Tavern {
namespace {

constexpr int helpings = 60;

std::vector<CookLabel> DishesInTableOrder(Course course) {
    std::vector<CookLabel> dishes;
    ForEachLabel<CookLabel>([&](CookLabel dish) {
        if (static_cast<int>(Row(dish).Category) == course + 1 && MFunc::IfFlagParam(Row(dish))) dishes.push_back(dish);
    });
    return dishes;
}

}  // namespace

int Order::Price() const { return MCook::GetMony(dishes[Drink], dishes[MainDish], dishes[SideDish]); }

int Order::Exp() const { return MCook::GetExp(dishes[Drink], dishes[MainDish], dishes[SideDish]); }

bool Order::IsComplete() const { return std::ranges::count(dishes, CookLabel::NONE) == 0; }

Order Order::With(Course course, CookLabel dish) const {
    Order changed = *this;
    changed.dishes[course] = dish;
    return changed;
}

std::vector<CharacterInfo*> HungryMembers() {
    std::vector<CharacterInfo*> members;
    for (CharacterInfo& member : Game().playerInfo)
        if (MCook::CanEat(member)) members.push_back(&member);
    return members;
}

std::vector<CookLabel> Dishes(Course course) {
    std::vector<CookLabel> dishes = DishesInTableOrder(course);
    Sort(dishes, MCompare::ShopCook);
    return dishes;
}

Order FullCourse() {
    Order order;
    const auto eaters = std::ssize(HungryMembers());
    if (eaters == 0) return order;
    for (const Course course : {Drink, MainDish, SideDish})
        for (const CookLabel dish : DishesInTableOrder(course))
            if (Row(dish).Price <= Game().mony / eaters) order.dishes[course] = dish;
    return order;
}

int FullCoursePrice() { return FullCourse().Price() * static_cast<int>(HungryMembers().size()); }

// A meal that gives no experience is not charged.
Meal::Meal(const Order& order, std::span<CharacterInfo* const> eaters)
    : m_Eaters(eaters.begin(), eaters.end()),
      m_Price(order.Exp() > 0 ? order.Price() : 0),
      m_ExpLeft(order.Exp()),
      m_Helping(std::max(order.Exp() / helpings, 1)) {
    for (CharacterInfo* eater : m_Eaters) eater->backLv = eater->saveParam.lv;
}

std::vector<CharacterInfo*> Meal::Serve(bool allAtOnce) {
    const int exp = allAtOnce ? m_ExpLeft : std::min(m_Helping, m_ExpLeft);
    m_ExpLeft -= exp;
    std::vector<CharacterInfo*> grown;
    for (CharacterInfo* eater : m_Eaters)
        if (MCharaParam::AddExp(*eater, exp)) grown.push_back(eater);
    return grown;
}

void Meal::Pay() {
    MItem::AddMoney(-m_Price * std::ssize(m_Eaters));
    for (CharacterInfo* eater : m_Eaters) eater->saveParam.eatPar = 1;
    RecordPartyLevel();
}

}  // namespace Tavern
