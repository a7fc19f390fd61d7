#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "panels/info_panel.h"
#include "state/inventory.h"
#include "tables/EnemyLabel.h"
#include "tables/language_text.h"

// One reward of a quest: money, or so many of a thing.
class UIInfoQuest_Reward final : public Component {
public:
    void Initialize(int _mony);
    void Initialize(ItemLabel _label, int _num);
    void Initialize(PartsLabel _label, int _num);
    void Initialize(RuneLabel _label, int _num);

    void Fields(auto& f) {
        f("rewardLabel", rewardLabel);
        f("price_group", price_group);
        f("item_group", item_group);
        f("priceText", priceText);
        f("itemText", itemText);
        f("itemNumText", itemNumText);
        f("itemIcon", itemIcon);
    }

private:
    void ShowLayout(bool isMoney);
    void ShowThing(const qLanguageText& name, std::string_view icon, int count);

    Ref<Label> rewardLabel;
    Ref<Object> price_group, item_group;
    Ref<Label> priceText, itemText, itemNumText;
    Ref<Image> itemIcon;
};

// One goal of a quest: a sentence, or the party's progress toward `_num2` of a thing.
class UIInfoQuest_Conditions final : public Component {
public:
    void Initialize(const qLanguageText& languageText);
    void Initialize(ItemLabel _label, int _num2);
    void Initialize(PartsLabel _label, int _num2);
    void Initialize(EquipLabel _label, int _num2);  // worn pieces and pieces with runes do not count
    void Initialize(EventListLabel _eventLabel, EnemyLabel _enemyLabel, int _num2);

    void Fields(auto& f) {
        f("string_group", string_group);
        f("number_group", number_group);
        f("stringText", stringText);
        f("numberNameText", numberNameText);
        f("numberNum1Text", numberNum1Text);
        f("numberNum2Text", numberNum2Text);
        f("numberIcon", numberIcon);
    }

private:
    void ShowLayout(bool isText);
    void ShowCount(const qLanguageText& name, std::string_view icon, int progress, int target);

    Ref<Object> string_group, number_group;
    Ref<Label> stringText, numberNameText, numberNum1Text, numberNum2Text;
    Ref<Image> numberIcon;
};

// The details of a quest: the request, its rewards and how far the party has come.
class UIInfoQuest final : public InfoPanel {
public:
    void Initialize(EventListLabel label);

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("noText", noText);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
        f("rewardLabel", rewardLabel);
        f("reward", reward);
        f("conditionsLabel", conditionsLabel);
        f("conditions", conditions);
    }

private:
    void ShowRewards(EventListLabel label);
    void ShowConditionCaptions(EventListLabel label);
    void ShowConditions(EventListLabel label);

    Ref<Label> noText, nameText;
    Ref<Image> iconImage;
    Ref<Label> infoLabel, infoText, rewardLabel;
    std::vector<Ref<UIInfoQuest_Reward>> reward;
    std::array<Ref<Label>, 3> conditionsLabel;  // the heading and two column captions
    std::vector<Ref<UIInfoQuest_Conditions>> conditions;
};
