#pragma once

#include "battle/rules/common/terms.h"
#include "tables/SystemString.h"

namespace BattleRules {

inline void Notify(SystemStringLabel text) { View().ShowNotice(Row(text).text, {}); }

// An amount of money followed by what happened to it.
inline void NotifyMoney(int amount, SystemStringLabel text) {
    const qLanguageText& words = Row(text).text;
    View().ShowNotice({std::to_string(amount) + words.ja, std::to_string(amount) + words.en}, {});
}

}  // namespace BattleRules
