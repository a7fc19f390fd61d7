#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

// Where the player's gold came from and where it went. It watches the purse, so the acts need not report anything.
class Ledger {
public:
    void Watch(std::string_view scene);  // after every frame

    int Income() const;
    std::string Summary() const;  // "earned 900 (shop 800, quests 100), spent 50 (meals 50)"

private:
    struct Holdings {
        int gold = 0, books = 0, runes = 0, parts = 0;
    };

    static Holdings Count();
    std::string_view Account(std::string_view scene, const Holdings& now) const;

    std::optional<Holdings> m_Before;
    std::map<std::string_view, int> m_Earned, m_Spent;
};
