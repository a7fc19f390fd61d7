/*
 * Fills the current battle's target list and picks the entry on which the cursor starts. The
 * indices returned here are positions in that shared list, so it must be filled before one is
 * asked for, and an index loses its meaning once the list changes. A hostile action prefers the
 * character already under the cursor, while healing and curing look for whoever needs them most.
 */
#include "battle/rules/common/ailments.h"
#include "battle/rules/common/aiming.h"
#include "battle/rules/effects/skill_traits.h"
#include "battle/rules/skill_rules.h"
#include "rules/item_kinds.h"
#include "tables/Item.h"
#include "tables/Skill.h"

using namespace BattleRules;

namespace {

std::vector<CharacterInfo*>& Targets() { return CurrentBattle().targetList.charaList; }

const std::vector<CharacterInfo*>& Grid(TARGET_TYPE side) {
    // Any side other than ENEMY means the players' grid.
    return side == TARGET_TYPE::ENEMY ? CurrentBattle().enemyList : CurrentBattle().playerList;
}

std::optional<int> IndexAt(int x, int y) {
    for (int i = 0; const CharacterInfo* target : Targets()) {
        if (IsAt(*target, x, y)) return i;
        ++i;
    }
    return std::nullopt;
}

// Both return the first of equals, and 0 for an empty list.
template <class Measure>
int IndexOfLowest(Measure measure) {
    const auto found = std::ranges::min_element(Targets(), {}, [&](const auto* target) { return measure(*target); });
    return static_cast<int>(found - Targets().begin());
}
template <class Measure>
int IndexOfHighest(Measure measure) {
    // Negation turns the highest into the lowest: scores 0, 2, 1 become 0, -2, -1, so index 1 is
    // chosen.
    return IndexOfLowest([&](const CharacterInfo& target) { return -measure(target); });
}

int IndexForCure(int level) {
    return IndexOfHighest([&](const CharacterInfo& target) { return CureScore(target, level); });
}

// Where the cursor starts for an action against opponents.
template <class Action>
std::optional<int> HostileStart(const Action& action, int x, int y) {
    // An attack settles the start here, as GetHpParMinTarget always gives an index. Other hostile
    // actions do so only if a target stands at the cursor; otherwise the caller goes on with its
    // own rules.
    if (IsAttack(action)) return MBattle::GetHpParMinTarget(x, y);
    return AimOf(action) == TARGET_TYPE::ENEMY ? IndexAt(x, y) : std::nullopt;
}

}  // namespace

namespace MBattle {

void SetTargetList(const CharacterInfo& user) {
    ListTargets(
        [&](const CharacterInfo& other) { return other.characterType != user.characterType && IsStanding(other); });
}

void SetSkillTargetCharaList(const db::Skill& skill, const CharacterInfo& user, int x, int y, TARGET_TYPE side) {
    // Appends without clearing, so calls for several cells add up in one list. The true also
    // refuses targets who already have all that the skill gives.
    for (CharacterInfo* chara : Grid(side))
        if (IsAt(*chara, x, y) && MBattleSkill::TargetCheck(skill, user, *chara, true)) Targets().push_back(chara);
}

CharacterInfo* GetTargetCharaToPosition(int x, int y) {
    // A negative coordinate stands for no cell and yields null.
    const auto index = x >= 0 && y >= 0 ? IndexAt(x, y) : std::nullopt;
    return index ? Targets()[static_cast<std::size_t>(*index)] : nullptr;
}

CharacterInfo* GetCharaToPosition(int x, int y, TARGET_TYPE side, bool revival) {
    // With `revival` only the fallen match, without it only the standing. This searches the whole
    // grid, not the target list.
    for (CharacterInfo* chara : Grid(side))
        if (IsAt(*chara, x, y) && IsStanding(*chara) != revival) return chara;
    return nullptr;
}

int GetHpParMinTarget(int now_x, int now_y) { return IndexAt(now_x, now_y).value_or(IndexOfLowest(HpPercent)); }

int GetSkillInitTarget(const CharacterInfo& user, SkillLabel skill, int now_x, int now_y) {
    if (const auto index = HostileStart(Row(skill), now_x, now_y)) return *index;
    // Healing is asked first, so a skill that also cures starts at the lowest HP share.
    if (TraitsOf(skill).healsHp) return IndexOfLowest(HpPercent);
    return IsPureCure(skill) ? IndexForCure(CureLevel(user, skill)) : 0;
}

int GetItemInitTarget(ItemLabel item, int now_x, int now_y) {
    if (const auto index = HostileStart(Row(item), now_x, now_y)) return *index;
    if (RestoresHp(item) || RestoresMp(item)) {
        // An item that restores both compares the sums: 40% HP with 90% MP makes 130, so a
        // character at 60% and 50%, or 110, comes first.
        return IndexOfLowest([&](const CharacterInfo& target) {
            return (RestoresHp(item) ? HpPercent(target) : 0) + (RestoresMp(item) ? MpPercent(target) : 0);
        });
    }
    // A remedy goes to the first target who has its ailment. If nobody has it, all measure 0 and
    // the index is 0.
    for (const Ailment& ailment : ailments)
        if (item == ailment.remedy)
            return IndexOfHighest(
                [&](const CharacterInfo& target) { return target.StateCheck(ailment.state) ? 1 : 0; });
    return item == ITEM_CUREALL ? IndexForCure(ailmentCureLevel) : 0;
}

}  // namespace MBattle
