#include "rules/m_battle_skill.h"

#include <algorithm>

#include "engine/base/text/log.h"
#include "engine/base/text/text_values.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/runes_in_effect.h"
#include "tables/Skill.h"

int MBattleSkill::GetUseMp(SkillLabel skill, const CharacterInfo& chara, int set_lv) {
    const int level = set_lv < 0 ? MCharaParam::GetSkill_Lv(chara, skill) : set_lv;
    if (level <= 0) return 0;
    const auto& costs = Rules::Row(skill).UseMp;
    if (level > static_cast<int>(costs.size())) {
        Log::Error("スキルレベルが不正です {} / Lv = {} max = {}", NameOf(skill), level, costs.size());
        return 0;
    }
    const int cost = costs[level - 1];
    if (cost <= 0) return 0;
    return std::max(cost - MItem::GetMagicParamValueA(chara, EnchantMagicCategoryLabel::ENCHANT_USEMP_DOWN), 1);
}

const MBattleSkill::FieldHeal* MBattleSkill::FindFieldHeal(SkillLabel skill) {
    const auto* heal = std::ranges::find(fieldHeals, skill, &FieldHeal::skill);
    return heal == fieldHeals.end() ? nullptr : heal;
}

int MBattleSkill::HpAfterHealing(SkillLabel skill, const CharacterInfo& user, const CharacterInfo& target) {
    const FieldHeal* heal = FindFieldHeal(skill);
    if (!heal) return target.saveParam.hpNow;
    const int max = MCharaParam::GetParam(target, CharaParamType::HpMax),
              value = MCharaParam::GetSkill_ValA(user, skill);
    return std::clamp(target.saveParam.hpNow + (heal->isShare ? max * value / 100 : value), 0, max);
}
