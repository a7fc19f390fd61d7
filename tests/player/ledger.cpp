#include "player/ledger.h"

#include <algorithm>
#include <fmt/format.h>
#include <vector>

#include "rules/game.h"

namespace {

using Accounts = std::map<std::string_view, int>;

int Total(const Accounts& accounts) {
    int total = 0;
    for (const auto& [name, gold] : accounts) total += gold;
    return total;
}

std::string Listed(const Accounts& accounts) {
    std::vector<std::pair<std::string_view, int>> sorted(accounts.begin(), accounts.end());
    std::ranges::stable_sort(sorted, std::greater(), [](const auto& account) { return account.second; });
    std::vector<std::string> entries;
    for (const auto& [name, gold] : sorted) entries.push_back(fmt::format("{} {}", name, gold));
    return fmt::format("{} ({})", Total(accounts), fmt::join(entries, ", "));
}

}  // namespace

// Gold changes hands only in town; elsewhere a change means that a save was loaded or a pocket was picked.
void Ledger::Watch(std::string_view scene) {
    if (!scene.starts_with("Town_")) return m_Before.reset();
    const Holdings now = Count();
    if (const int change = m_Before ? now.gold - m_Before->gold : 0; change != 0)
        (change > 0 ? m_Earned : m_Spent)[Account(scene, now)] += std::abs(change);
    m_Before = now;
}

int Ledger::Income() const { return Total(m_Earned); }

std::string Ledger::Summary() const { return fmt::format("earned {}, spent {}", Listed(m_Earned), Listed(m_Spent)); }

Ledger::Holdings Ledger::Count() {
    const GameState& game = Rules::Game();
    Holdings holdings{.gold = game.mony};
    for (const int state : game.wikiBookList) holdings.books += state;
    for (const RuneInfo& stack : game.runeList) holdings.runes += stack.have;
    for (const PartsInfo& stack : game.partsList) holdings.parts += stack.have;
    return holdings;
}

std::string_view Ledger::Account(std::string_view scene, const Holdings& now) const {
    const bool isIncome = now.gold > m_Before->gold;
    if (scene == "Town_01") return isIncome ? "quests" : "training";
    if (scene == "Town_02") return "shop";
    if (scene == "Town_03") return "meals";
    if (scene == "Town_05") return "healing";
    if (scene != "Town_04") return "other";
    if (isIncome) return "store";
    if (now.parts > m_Before->parts) return "parts";
    if (now.runes > m_Before->runes) return "runes";
    return now.books > m_Before->books ? "books" : "potions";
}
