#pragma once

#include <array>
#include <span>
#include <vector>

#include "state/character.h"
#include "tables/CookLabel.h"

// The tavern's meals, which turn money into experience once a day.
namespace Tavern {

enum Course { Drink, MainDish, SideDish };

// What one eater is served.
struct Order {
    std::array<CookLabel, 3> dishes{};  // by Course; NONE where nothing is picked

    int Price() const;
    int Exp() const;
    bool IsComplete() const;
    Order With(Course course, CookLabel dish) const;
};

std::vector<CharacterInfo*> HungryMembers();   // those who can eat
std::vector<CookLabel> Dishes(Course course);  // on offer, the dearest first

// The same order for everybody who can eat: of each course the last dish of the table that costs no more than one
// eater's share of the money. A course without such a dish is left out. The three together may cost more than the party
// has.
Order FullCourse();
int FullCoursePrice();

// A meal in progress. Its experience is given in about 60 helpings, one a frame.
class Meal {
public:
    Meal(const Order& order, std::span<CharacterInfo* const> eaters);

    bool IsFinished() const { return m_ExpLeft <= 0; }
    // Gives everybody one helping, or all that is left. Returns those who gained a level by it.
    std::vector<CharacterInfo*> Serve(bool allAtOnce);
    void Pay();  // once, at the end; the eaters are then full for the day

    std::span<CharacterInfo* const> Eaters() const { return m_Eaters; }

private:
    std::vector<CharacterInfo*> m_Eaters;
    int m_Price, m_ExpLeft, m_Helping;  // for each eater
};

}  // namespace Tavern
