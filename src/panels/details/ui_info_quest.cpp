#include "panels/details/ui_info_quest.h"

#include <algorithm>

#include "engine/base/at.h"
#include "panels/fill.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "tables/Enemy.h"
#include "tables/Equip.h"
#include "tables/EventList.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/SystemStringLabel.h"

using namespace Panel;
using Rules::Row;
using Text = SystemStringLabel;

namespace {

// Hides the rows, then fills them from the first on. A row shows itself when it is filled.
template <class RowType>
class RowFiller {
public:
    explicit RowFiller(const std::vector<Ref<RowType>>& rows) : m_Rows(rows) {
        for (const auto& row : rows) row->GetObject().SetActive(false);
    }
    void Add(const auto&... arguments) {
        if (RowType* row = At(m_Rows, m_Used++)) row->Initialize(arguments...);
    }

private:
    const std::vector<Ref<RowType>>& m_Rows;
    int m_Used = 0;
};

bool AnySet(const auto& labels) {
    return std::ranges::any_of(labels, [](auto label) { return label != decltype(label)::NONE; });
}

}  // namespace

void UIInfoQuest_Reward::Initialize(int _mony) {
    ShowLayout(true);
    priceText->SetNumber(_mony);
}

void UIInfoQuest_Reward::Initialize(ItemLabel _label, int _num) {
    ShowThing(Row(_label).ItemName, Row(_label).IconName, _num);
}

void UIInfoQuest_Reward::Initialize(PartsLabel _label, int _num) {
    ShowThing(Row(_label).PartsName, Row(_label).IconName, _num);
}

void UIInfoQuest_Reward::Initialize(RuneLabel _label, int _num) {
    ShowThing(Row(_label).RuneName, Row(_label).IconName, _num);
}

void UIInfoQuest_Reward::ShowLayout(bool isMoney) {
    GetObject().SetActive(true);
    LabelSetText(rewardLabel, Text::BOX_INFO_REWARD);
    price_group->SetActive(isMoney);
    item_group->SetActive(!isMoney);
}

void UIInfoQuest_Reward::ShowThing(const qLanguageText& name, std::string_view icon, int count) {
    ShowLayout(false);
    SetName(itemText, itemIcon, name, icon);
    itemNumText->SetNumber(count);
}

void UIInfoQuest_Conditions::Initialize(const qLanguageText& languageText) {
    ShowLayout(true);
    LabelSetText(stringText, languageText);
}

void UIInfoQuest_Conditions::Initialize(ItemLabel _label, int _num2) {
    ShowCount(Row(_label).ItemName, Row(_label).IconName, MItem::GetInfo(_label).have, _num2);
}

void UIInfoQuest_Conditions::Initialize(PartsLabel _label, int _num2) {
    ShowCount(Row(_label).PartsName, Row(_label).IconName, MItem::GetInfo(_label).have, _num2);
}

void UIInfoQuest_Conditions::Initialize(EquipLabel _label, int _num2) {
    ShowCount(Row(_label).EquipName, Row(_label).IconName, MItem::SubEquipHave(MItem::GetInfo(_label)), _num2);
}

void UIInfoQuest_Conditions::Initialize(EventListLabel _eventLabel, EnemyLabel _enemyLabel, int _num2) {
    ShowCount(Row(_enemyLabel).CharacterName, Row(_enemyLabel).BattleIconName, MQuest::Kills(_eventLabel, _enemyLabel),
              _num2);
}

void UIInfoQuest_Conditions::ShowLayout(bool isText) {
    GetObject().SetActive(true);
    string_group->SetActive(isText);
    number_group->SetActive(!isText);
}

void UIInfoQuest_Conditions::ShowCount(const qLanguageText& name, std::string_view icon, int progress, int target) {
    ShowLayout(false);
    SetName(numberNameText, numberIcon, name, icon);
    SetAmount(numberNum1Text, progress, progress < target);
    numberNum2Text->SetNumber(target);
}

void UIInfoQuest::Initialize(EventListLabel label) {
    const auto& quest = Row(label);
    SetView(true);
    SetName(nameText, iconImage, quest.QuestName, quest.IconName);
    noText->SetNumber(quest.QuestNo);
    LabelSetText(infoLabel, Text::LABEL_INFO_CONTENTS);
    LabelSetText(infoText, quest.QuestInfo);
    ShowRewards(label);
    ShowConditionCaptions(label);
    ShowConditions(label);
}

void UIInfoQuest::ShowRewards(EventListLabel label) {
    const auto& quest = Row(label);
    LabelSetText(rewardLabel, Text::LABEL_INFO_REWARD);
    RowFiller rows(reward);
    if (quest.RewardMoney >= 1) rows.Add(quest.RewardMoney);
    if (quest.RewardItem != ItemLabel::NONE) rows.Add(quest.RewardItem, quest.RewardItemNum);
    if (quest.RewardParts != PartsLabel::NONE) rows.Add(quest.RewardParts, quest.RewardMaterialNum);
    if (quest.RewardRune != RuneLabel::NONE) rows.Add(quest.RewardRune, quest.RewardRuneNum);
}

void UIInfoQuest::ShowConditionCaptions(EventListLabel label) {
    const auto& quest = Row(label);
    const bool isHunt = AnySet(quest.EndEnemyLabel);
    const bool isDelivery = AnySet(quest.EndItemLabel) || AnySet(quest.EndPartsLabel) || AnySet(quest.EndEquipLabel);
    LabelSetText(conditionsLabel[0], Text::LABEL_INFO_QUEST_CONDITION);
    if (isHunt || isDelivery) {
        LabelSetText(conditionsLabel[1], isHunt ? Text::LABEL_INFO_KILL : Text::LABEL_INFO_OWNED_QUEST);
        LabelSetText(conditionsLabel[2], Text::LABEL_INFO_NEED);
    } else {
        conditionsLabel[1]->SetText({});
        conditionsLabel[2]->SetText({});
    }
}

void UIInfoQuest::ShowConditions(EventListLabel label) {
    const auto& quest = Row(label);
    RowFiller rows(conditions);
    bool hasText = false;  // one sentence covers all flag conditions
    for (std::size_t i = 0; i < quest.EndFlagVal.size(); ++i) {
        const int target = quest.EndFlagVal[i];
        if (quest.EndFlagLabel[i] != FlagLabel::NONE && !std::exchange(hasText, true))
            rows.Add(quest.EndText);
        else if (quest.EndItemLabel[i] != ItemLabel::NONE)
            rows.Add(quest.EndItemLabel[i], target);
        else if (quest.EndPartsLabel[i] != PartsLabel::NONE)
            rows.Add(quest.EndPartsLabel[i], target);
        else if (quest.EndEquipLabel[i] != EquipLabel::NONE)
            rows.Add(quest.EndEquipLabel[i], target);
        else if (quest.EndEnemyLabel[i] != EnemyLabel::NONE)
            rows.Add(label, quest.EndEnemyLabel[i], target);
    }
}
