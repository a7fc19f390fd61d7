#include "rules/m_quest.h"

#include <algorithm>
#include <optional>

#include "engine/base/at.h"
#include "ports/ui.h"
#include "rules/conditions.h"
#include "rules/game.h"
#include "rules/m_compare.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/sort.h"
#include "tables/EnemyUnit.h"
#include "tables/EventList.h"
#include "tables/SystemStringLabel.h"

using namespace Rules;

namespace {

eQuestState& State(EventListLabel label) { return At(Game().questStateList, label); }

bool IsAccepted(EventListLabel label) { return State(label) == eQuestState::GET || State(label) == eQuestState::CLER; }

// Visits the accepted quests alone: most rows of the table are read for none of them.
template <class Visit>
void ForEachAccepted(Visit visit) {
    ForEachLabel<EventListLabel>([&](EventListLabel label) {
        if (IsAccepted(label)) visit(label, Row(label));
    });
}

bool AsksFor(const db::EventList& quest, EnemyLabel enemy) {
    return quest.EndEnemyLabel[0] == enemy || quest.EndEnemyLabel[1] == enemy;
}

// What an end condition looks at; nothing for an empty one.
std::optional<int> EndValue(EventListLabel label, const db::EventList& quest, std::size_t i) {
    if (quest.EndFlagLabel[i]) return MFunc::GetFlagParam(quest.EndFlagLabel[i]);
    if (quest.EndItemLabel[i]) return MItem::GetInfo(quest.EndItemLabel[i]).have;
    if (quest.EndPartsLabel[i]) return MItem::GetInfo(quest.EndPartsLabel[i]).have;
    if (quest.EndEquipLabel[i]) return MItem::SubEquipHave({quest.EndEquipLabel[i]});
    if (quest.EndEnemyLabel[i]) return MQuest::Kills(label, quest.EndEnemyLabel[i]);
    return std::nullopt;
}

void CountKillsAnew(const db::EventList& quest) {
    for (const EnemyLabel enemy : quest.EndEnemyLabel)
        if (enemy) At(Game().questEnemy, enemy) = 0;
}

// The monsters of a quest that is over are no longer counted, unless another accepted quest asks for them.
void StopCountingKills(const db::EventList& quest) {
    for (const EnemyLabel enemy : quest.EndEnemyLabel) {
        if (!enemy) continue;
        bool wanted = false;
        ForEachAccepted([&](EventListLabel, const db::EventList& other) { wanted |= AsksFor(other, enemy); });
        if (!wanted) At(Game().questEnemy, enemy) = -1;
    }
}

void Pay(const db::EventList& quest) {
    MItem::AddMoney(quest.RewardMoney);
    const auto give = [](ITEM_TYPE type, int id, int num) {
        if (id != 0) MItem::AddItem(type, id, num);
    };
    give(ITEM_TYPE::ITEM, quest.RewardItem, quest.RewardItemNum);
    give(ITEM_TYPE::PARTS, quest.RewardParts, quest.RewardMaterialNum);
    give(ITEM_TYPE::RUNE, quest.RewardRune, quest.RewardRuneNum);
}

}  // namespace

namespace MQuest {

QuestInfo MakeQuestInfo(EventListLabel label) {
    const auto& row = Row(label);
    const eQuestState state = State(label) == eQuestState::NEW ? eQuestState::NOW : State(label);
    return {label, state, row.EventType, Quest_CheckClear(label), row.QuestNo};
}

bool Quest_CountCheck(EventListLabel label) { return MFunc::CheckEventOneFlag(label); }

int Quest_Count(std::vector<QuestInfo>& inList, bool Menu) {
    inList.clear();
    int accepted = 0;
    ForEachLabel<EventListLabel>([&](EventListLabel label) {
        const auto& row = Row(label);
        if (!row.EventListLabel || row.EventType < 1 || State(label) == eQuestState::END) return;
        if (IsAccepted(label))
            ++accepted;
        else if (Menu || !Quest_CountCheck(label))
            return;
        if (State(label) == eQuestState::NONE) State(label) = eQuestState::NEW;
        inList.push_back(MakeQuestInfo(label));
    });
    Sort(inList, MCompare::Quest);
    return accepted;
}

void Quest_Set(EventListLabel label) {
    if (State(label) != eQuestState::NOW) return;
    State(label) = eQuestState::GET;
    CountKillsAnew(Row(label));
}

void Quest_Del(EventListLabel label) {
    if (State(label) != eQuestState::GET) return;
    State(label) = eQuestState::NOW;
    StopCountingKills(Row(label));
}

void Quest_End(EventListLabel label) {
    if (State(label) != eQuestState::CLER) return;
    State(label) = eQuestState::END;
    Pay(Row(label));
    StopCountingKills(Row(label));
}

int Kills(EventListLabel label, EnemyLabel enemy) {
    const bool isOffered = State(label) == eQuestState::NEW || State(label) == eQuestState::NOW;
    return isOffered ? 0 : std::max(0, At(Game().questEnemy, enemy));
}

bool Quest_CheckClear(EventListLabel label) {
    const auto& quest = Row(label);
    if (!quest.EventListLabel) return false;
    for (std::size_t i = 0; i < quest.EndFlagVal.size(); ++i) {
        const auto value = EndValue(label, quest, i);
        if (value && !Holds(*value, quest.EndComparisonOperationLabel[i], quest.EndFlagVal[i])) return false;
    }
    return true;
}

void Quest_CheckEnd() {
    bool success = false;
    ForEachAccepted([&](EventListLabel label, const db::EventList&) {
        const bool before = State(label) == eQuestState::CLER, now = Quest_CheckClear(label);
        State(label) = now ? eQuestState::CLER : eQuestState::GET;
        success |= now && !before;
    });
    if (success) Ports::Banner::Show(SystemStringLabel::TEXT_QUEST_INFO);
}

int Quest_CheckNeed(ItemLabel item, PartsLabel parts, EquipLabel equip) {
    int need = 0;
    ForEachAccepted([&](EventListLabel, const db::EventList& quest) {
        for (std::size_t i = 0; i < quest.EndFlagVal.size(); ++i)
            if ((item && quest.EndItemLabel[i] == item) || (parts && quest.EndPartsLabel[i] == parts) ||
                (equip && quest.EndEquipLabel[i] == equip))
                need = std::max(need, quest.EndFlagVal[i]);
    });
    return need;
}

bool Quest_CheckGet(EnemyUnitLabel unit) {
    const auto& group = Row(unit).Enemy;
    const auto isThere = [&](EnemyLabel enemy) {
        return enemy && std::find(group.begin(), group.end(), enemy) != group.end();
    };
    bool wanted = false;
    ForEachAccepted([&](EventListLabel label, const db::EventList& quest) {
        if (State(label) != eQuestState::GET) return;
        for (std::size_t i = 0; i < quest.EndEnemyLabel.size(); ++i)
            wanted |=
                isThere(quest.EndEnemyLabel[i]) && !Holds(At(Game().questEnemy, quest.EndEnemyLabel[i]),
                                                          quest.EndComparisonOperationLabel[i], quest.EndFlagVal[i]);
    });
    return wanted;
}

}  // namespace MQuest
