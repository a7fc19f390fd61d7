#include "panels/details/ui_info_skill.h"

#include <algorithm>
#include <cstdlib>

#include "panels/fill.h"
#include "rules/game.h"
#include "rules/m_battle_skill.h"
#include "rules/m_skill.h"
#include "tables/Skill.h"
#include "tables/SkillInfo.h"
#include "tables/SystemStringLabel.h"

using namespace GlobalDefine;
using namespace Panel;
using Rules::Row;
using Text = SystemStringLabel;

namespace {

void ReplaceAll(std::string& text, const std::string& placeholder, int value) {
    for (auto at = text.find(placeholder); at != text.npos; at = text.find(placeholder, at))
        text.replace(at, placeholder.size(), std::to_string(value));
}

// "[ValA]" becomes the level's value with its sign, "$ValA$" the value without it.
qLanguageText Description(const db::Skill& skill, int level) {
    qLanguageText description = Row(skill.SkillInfoText[level - 1]).SkillText;
    const std::pair<std::string, int> values[]{
        {"ValA", skill.ValA[level - 1]}, {"ValB", skill.ValB[level - 1]}, {"ValC", skill.ValC[level - 1]}};
    for (std::string* text : {&description.ja, &description.en})
        for (const auto& [name, value] : values) {
            ReplaceAll(*text, "[" + name + "]", value);
            ReplaceAll(*text, "$" + name + "$", std::abs(value));
        }
    return description;
}

Color ColorOfChange(int change) {
    if (change == 0) return FCOLOR_DEFAULT();
    return change > 0 ? FCOLOR_RED() : FCOLOR_BLUE();
}

// A value below 1 is shown as a dash.
void SetValue(Label* text, int value, const Color& color) {
    if (value < 1) return SetText(text, Text::TEXT_HYPHEN1, color);
    SetNumber(text, value, color);
}

}  // namespace

void UIInfoSkill::Initialize(SkillLabel label, const CharacterInfo& pChara, int slv) {
    const int level = ShowLevel(label, slv);
    const int power = Row(label).Power[level - 1];
    const int cost = MBattleSkill::GetUseMp(label, pChara);
    ShowPower(power, power);
    ShowMp(cost, cost);
    SetNumber(skillLvNowText, level, FCOLOR_DEFAULT());
    ShowButtonRow(false);
}

void UIInfoSkill::Initialize(SkillLabel label, const CharacterInfo& pChara, int now_lv, int target_lv,
                             UIButtonBase::CallbackSelectID callback) {
    const auto& skill = Row(label);
    const int level = ShowLevel(label, target_lv);
    ShowPower(skill.Power[level - 1], skill.Power[std::max(now_lv, 1) - 1]);
    ShowMp(MBattleSkill::GetUseMp(label, pChara, level),
           now_lv >= 1 ? MBattleSkill::GetUseMp(label, pChara) : MBattleSkill::GetUseMp(label, pChara, 1));
    SetNumber(skillLvNowText, level, ColorOfChange(level - now_lv));
    ShowButtonRow(callback != nullptr);
    SetUpButtons(label, now_lv, level, callback);
}

int UIInfoSkill::ShowLevel(SkillLabel label, int level) {
    const auto& skill = Row(label);
    level = std::max(1, std::min(level, skill.SkillLvMax));
    SetView(true);
    SetName(nameText, iconImage, skill.SkillName, skill.IconName);
    LabelSetText(infoLabel, Text::LABEL_INFO_HELP);
    LabelSetText(infoText, Description(skill, level));

    actionRows.Show(skill.ElmentType, skill.ActionType, skill.Range);
    LabelSetText(skillLvLabel, Text::BOX_INFO_SLV);
    skillLvMaxText->SetNumber(skill.SkillLvMax);

    LabelSetText(limitLabel, Text::LABEL_INFO_USE_LIMIT);
    UILimitIcon::InitializeCategories(limitIcon, skill.UseLimit);
    return level;
}

void UIInfoSkill::ShowPower(int power, int before) {
    const int change = power < 1 ? 0 : power - before;
    LabelSetText(powerLabel, Text::BOX_INFO_POW);
    SetValue(powerText, power, power < 1 ? FCOLOR_LABEL() : ColorOfChange(change));
    SetChangeMark(powerUpDwText, change, ColorOfChange(change));
}

void UIInfoSkill::ShowMp(int cost, int before) {
    const int change = cost - before;
    LabelSetText(mpLabel, Text::BOX_INFO_USE_MP);
    SetValue(mpText, cost, ColorOfChange(change));
    SetChangeMark(mpUpDwText, change, ColorOfChange(change));
}

void UIInfoSkill::ShowButtonRow(bool flag) {
    buttonCanvas->alpha = flag ? 1 : 0;
    buttonCanvas->takesTouches = flag;
}

void UIInfoSkill::SetUpButtons(SkillLabel label, int now, int target, const UIButtonBase::CallbackSelectID& callback) {
    const auto setUp = [&](ButtonId id, Text caption, bool enabled) {
        uiButton[id]->SetText(caption);
        uiButton[id]->SetInterractable(enabled, FCOLOR_DEFAULT());
        uiButton[id]->SetCallback(callback, id);
    };
    setUp(LevelDown, Text::BUTTON_SLV_M, target > now && target > 1);
    setUp(Train, Text::BUTTON_TRAINING, MSkill::CheckLvup(label, now, target));
    setUp(LevelUp, Text::BUTTON_SLV_P, target < Row(label).SkillLvMax);

    UIButton& train = *uiButton[Train];
    if (const int fee = MSkill::GetLvupMony(label, now, target); fee < 1) {
        train.SetBadgeNum(Text::TEXT_HYPHEN1);
        train.SetBadgeColor(FCOLOR_LABEL());
    } else {
        train.SetBadgeNum(fee);
        train.SetBadgeColor(Rules::Game().mony < fee ? FCOLOR_RED() : FCOLOR_WHITE());
    }
}
