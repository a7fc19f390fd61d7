#include "menu/rules/use.h"

#include <algorithm>

#include "battle/rules/item_rules.h"
#include "battle/rules/skill_rules.h"
#include "engine/base/at.h"
#include "menu/rules/party.h"
#include "rules/action_kinds.h"
#include "rules/game.h"
#include "rules/item_kinds.h"
#include "rules/m_battle_skill.h"
#include "rules/m_item.h"
#include "tables/Item.h"
#include "tables/Skill.h"

using Rules::Row;

namespace MenuRules {
namespace {

template <class Accepts>
Affected AllWho(Accepts accepts) {
    Affected positions;
    for (int position = 0; position < partySize; ++position)
        if (accepts(position)) positions.push_back(position);
    return positions;
}

void RestoreShare(int& now, int max, int percent) { now = std::clamp(now + max * percent / 100, 0, max); }

int HpMax(const CharacterInfo& member) { return MCharaParam::GetParam(member, CharaParamType::HpMax); }
int MpMax(const CharacterInfo& member) { return MCharaParam::GetParam(member, CharaParamType::MpMax); }

// Also to somebody who has none left.
bool GivesHp(ItemLabel item) { return Rules::RestoresHp(item) || item == ItemLabel::ITEM_REVIVAL_POTION; }

bool IsForEverybody(ItemLabel item) {
    return item == ItemLabel::ITEM_HEAL_BOTTLE_L || item == ItemLabel::ITEM_MANA_BOTTLE_L ||
           item == ItemLabel::ITEM_ELIXIR_BOTTLE_L;
}

// The target check has already refused a member at the limit of a tome.
void Apply(ItemLabel item, CharacterInfo& member) {
    CharacterSaveParam& saved = member.saveParam;
    if (GivesHp(item)) RestoreShare(saved.hpNow, HpMax(member), Row(item).ValA);
    if (Rules::RestoresMp(item)) RestoreShare(saved.mpNow, MpMax(member), Row(item).ValA);
    if (Rules::IsTome(item)) ++At(saved.boostItemNum, Rules::TomeIndex(item));
}

}  // namespace

bool CanUseItem(ItemLabel item, int position) {
    const bool hasEffect = GivesHp(item) || Rules::RestoresMp(item) || Rules::IsTome(item);
    return hasEffect && Row(item).ItemCategory == Rules::usableItem && MItem::GetInfo(item).have > 0 &&
           MBattleItem::TargetCheck(item, nullptr, &Member(position), false);
}

bool CheckItemUse(ItemLabel item) {
    return !AllWho([&](int position) { return CanUseItem(item, position); }).empty();
}

Affected UseItem(ItemLabel item, int position) {
    if (!CanUseItem(item, position)) return {};
    Affected targets =
        IsForEverybody(item) ? AllWho([&](int other) { return CanUseItem(item, other); }) : Affected{position};
    for (const int target : targets) Apply(item, Member(target));
    MItem::AddItem(ITEM_TYPE::ITEM, item, -1);
    return targets;
}

bool IsUsableHere(SkillLabel skill, const CharacterInfo& user) {
    return Rules::IsUsableHere(Row(skill), false) && user.saveParam.mpNow >= MBattleSkill::GetUseMp(skill, user);
}

bool CanUseSkill(SkillLabel skill, const CharacterInfo& user, int position) {
    return IsUsableHere(skill, user) && MBattleSkill::TargetCheck(skill, user, &Member(position), false);
}

bool HasSkillTarget(SkillLabel skill, const CharacterInfo& user) {
    return !AllWho([&](int position) { return CanUseSkill(skill, user, position); }).empty();
}

Affected UseSkill(SkillLabel skill, CharacterInfo& user, int position) {
    if (!CanUseSkill(skill, user, position)) return {};
    const auto* heal = MBattleSkill::FindFieldHeal(skill);
    Affected targets = heal && heal->isForAll ? AllWho([&](int other) { return CanUseSkill(skill, user, other); })
                                              : Affected{position};
    for (const int target : targets)
        Member(target).saveParam.hpNow = MBattleSkill::HpAfterHealing(skill, user, Member(target));
    user.saveParam.mpNow -= MBattleSkill::GetUseMp(skill, user);
    return targets;
}

}  // namespace MenuRules
