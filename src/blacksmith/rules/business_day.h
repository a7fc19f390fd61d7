#pragma once

#include <array>

// One day of the shop. The constructor decides everything that the guests buy; the report then counts it up unit by
// unit, and only that pays. The units leave the shelves when the day is closed.
class BusinessDay {
public:
    BusinessDay();

    // The day has from three quarters of this many guests up to one less.
    static int GuestLimit();

    bool CountOne();  // false when every sale has been counted
    int Takings() const { return m_BuyMony; }
    int Happiness() const { return m_BuyHappy; }

    // After the count, in this order.
    void CreditRank() const;
    bool CountTowardsJewel(int& daysWithTakings) const;  // true on the day that earns one
    void RecordBestDay() const;

    static void MarkEndOfWeek();
    static bool MayRankUp();
    static void RankUp();
    static void Close();  // takes the sold units off the shelves; the party may eat again

private:
    std::array<int, 10> m_BuyNum{};  // by shelf: bought and not yet counted
    int m_BuyMony = 0, m_BuyHappy = 0;
};
