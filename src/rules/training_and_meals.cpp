#include <algorithm>

#include "rules/game.h"
#include "rules/growth.h"
#include "rules/m_cook.h"
#include "rules/m_skill.h"
#include "tables/Cook.h"
#include "tables/Skill.h"

using namespace Rules;

int MSkill::GetNextLv(SkillLabel skill, int level, int step) {
    return std::min(std::max(1, level + step), Row(skill).SkillLvMax);
}

int MSkill::GetLvupMony(SkillLabel skill, int level, int target) {
    int price = 0;
    for (int next = level; next < target; ++next) price += Row(skill).UpgradeCost[next];
    return price;
}

bool MSkill::CheckLvup(SkillLabel skill, int level, int target) {
    return target > level && Game().mony >= GetLvupMony(skill, level, target);
}

int MCook::GetMony(CookLabel cook_drink, CookLabel cook_main, CookLabel cook_sub) {
    return Row(cook_drink).Price + Row(cook_main).Price + Row(cook_sub).Price;
}

int MCook::GetExp(CookLabel cook_drink, CookLabel cook_main, CookLabel cook_sub) {
    return Row(cook_drink).Exp + Row(cook_main).Exp + Row(cook_sub).Exp;
}

bool MCook::CanEat(const CharacterInfo& member) {
    const CharacterSaveParam& param = member.saveParam;
    return param.hpNow >= 1 && param.eatPar == 0 && param.lv < LevelMax;
}
