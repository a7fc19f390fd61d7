#include "rules/m_trophy.h"

#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/numbers.h"
#include "rules/party.h"
#include "tables/TrophyPresent.h"
#include "tables/TrophyTable.h"

using namespace Rules;

namespace {

void Set(TrophyTableLabel label, long long value) {
    At(Game().trophyParam, label) = static_cast<int>(std::min<long long>(value, Row(label).TrophyValMax));
}

// Sums something up over the party.
template <class Value>
int Party(Value value) {
    int sum = 0;
    for (int no = 0; no < partySize; ++no)
        if (const CharacterInfo* member = MCharaParam::GetForceCharaInfo(no)) sum += value(member->saveParam);
    return sum;
}

}  // namespace

namespace MTrophy {

void AddParam(TrophyTableLabel label, int param) { Set(label, 0LL + At(Game().trophyParam, label) + param); }
void SetParam(TrophyTableLabel label, int param) { Set(label, param); }

bool Check(TrophyTableLabel label, int level) {
    if (level <= At(Game().trophyGet, label)) return true;  // an update may ask for more than when it was claimed
    const TrophyPresentLabel present = Row(label).TrophyPresent[level - 1];
    return present && At(Game().trophyParam, label) >= Row(present).TrophyVal;
}

int GetNowLevel(TrophyTableLabel label) {
    const auto& row = Row(label);
    for (int level = 1; level <= row.TrophyMaxRank; ++level)
        if (row.TrophyPresent[level - 1] && !Check(label, level)) return level - 1;
    return row.TrophyMaxRank;
}

int GetNextPresentNo(TrophyTableLabel label) {
    const int claimed = At(Game().trophyGet, label);
    return claimed < Row(label).TrophyMaxRank ? claimed : -1;
}

int GetPresentNum() {
    int waiting = 0;
    ForEachLabel<TrophyTableLabel>([&](TrophyTableLabel label) {
        for (int level = 1; level <= Row(label).TrophyMaxRank; ++level)
            waiting += level > Game().trophyGet[label] && Check(label, level);
    });
    return waiting;
}

void PlayerLvTrophyUpdate() {
    SetParam(TrophyTableLabel::TROPHY_TABLE_M7ADV_09, Party([](const auto& member) { return member.lv; }));
}
void PlayerSkillTrophyUpdate() {
    SetParam(TrophyTableLabel::TROPHY_TABLE_M7ADV_10,
             Party([](const auto& member) { return static_cast<int>(member.skillList.size()); }));
}
void FoodTrophyUpdate() { SetParam(TrophyTableLabel::TROPHY_TABLE_M7SHOP_05, ToInt(MBook::GetPartsPar())); }
void EquipTrophyUpdate() { SetParam(TrophyTableLabel::TROPHY_TABLE_M7SHOP_04, ToInt(MBook::GetEquipPar())); }
void RuneTrophyUpdate() { SetParam(TrophyTableLabel::TROPHY_TABLE_M7ADV_12, ToInt(MBook::GetRunePar())); }
void EnemyTrophyUpdate() { SetParam(TrophyTableLabel::TROPHY_TABLE_M7ADV_11, ToInt(MBook::GetEnemyPar())); }

}  // namespace MTrophy
