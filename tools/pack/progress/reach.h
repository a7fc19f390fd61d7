#pragma once

#include <climits>
#include <map>
#include <ranges>
#include <set>
#include <span>
#include <string_view>
#include <utility>

#include "scripts/script.h"
#include "state/inventory.h"
#include "tables/ComparisonOperationLabel.h"
#include "tables/FlagLabel.h"
#include "tables/sheet.h"

// Everything that a player can get to from a new game, given any amount of time and money. It errs on the hopeful side:
// a flag may have any value that it ever had, and every branch of a script is taken. So what it cannot reach, nobody
// can.
class Reach {
public:
    Reach(const Tables& tables, std::span<const Script> scripts);

    bool CanHold(FlagLabel flag, ComparisonOperationLabel operation, int value) const;
    // Those that are set to a number somewhere, not those that are calculated.
    auto ValuesOf(FlagLabel flag) const {
        return std::ranges::subrange(m_FlagValues.lower_bound({flag, INT_MIN}),
                                     m_FlagValues.upper_bound({flag, INT_MAX})) |
               std::views::values;
    }
    template <class Row>
    bool CanOpen(const Row& row) const {
        return CanHold(row.FlagLabel, row.Operation, row.OperationParam);
    }
    bool CanOwn(ITEM_TYPE type, int label) const { return label == 0 || m_Things.contains({type, label}); }
    bool CanStart(const db::EventList& event) const;     // its conditions can hold
    bool CanComplete(const db::EventList& quest) const;  // what it asks for can be had
    bool IsTested(int event) const;
    bool IsPlayed(ScpLabel script) const { return m_Played.contains(script); }
    bool CanReachRank(int rank) const { return CanHold(FlagLabel::ShopRank, ComparisonOperationLabel::COMPL_01, rank); }
    bool CanEnd() const { return m_CanEnd; }

private:
    template <class Set>
    void Add(Set& set, typename Set::value_type value) {
        m_HasGrown = set.insert(value).second || m_HasGrown;
    }
    void Gain(ITEM_TYPE type, int label);
    bool CanOwnAll(const auto& parts) const;
    bool CanStart(const db::EventList& event, FlagLabel known, int knownValue) const;
    bool CanCount(ITEM_TYPE type, int label, ComparisonOperationLabel operation, int value) const;

    void PlayEvents();
    void Play(ScpLabel script);
    void Play(const ScriptStep& step);
    void Explore();
    void Defeat(EnemyEncountLabel encounter);
    void Defeat(EnemyUnitLabel unit);
    void Shop();
    void Craft();

    const Tables& m_Tables;
    std::map<std::string_view, const Script*> m_Scripts;

    std::set<std::pair<int, int>> m_FlagValues;  // flag, value
    std::set<int> m_Counters;                    // flags that can have any value from 0 up
    std::set<std::pair<ITEM_TYPE, int>> m_Things;
    // Events that a place or a battle names, scripts, scenes and monsters, by label.
    std::set<int> m_Tested, m_Played, m_Scenes, m_Defeated;
    bool m_CanEnd = false, m_HasGrown = false;
};
