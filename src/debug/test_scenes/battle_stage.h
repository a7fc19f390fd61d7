#pragma once

#include <string>
#include <vector>

#include "battle/flow/view/action_presentation.h"
#include "battle/flow/view/battle_damage_controller.h"
#include "battle/flow/view/screen_shake.h"
#include "ui/buttons/ui_button.h"

// What both battle test scenes have: two cells, a row of a table to step through, and buttons in pairs of which one is
// disabled.
class BattleTestStage : public Component {
public:
    virtual void OnLabelChange(int direct) = 0;  // -1 or +1; 0 shows the present row
    virtual void OnPlay() = 0;
    virtual void OnStop();
    void OnUsePlayer() { Choose(m_UseType, eCharacterType::Player, UserButtons); }
    void OnUseEnemy() { Choose(m_UseType, eCharacterType::Enemy, UserButtons); }

    void Start() override;

    void Fields(auto& f) {
        f("playerGridObject", playerGridObject);
        f("enemyGridObject", enemyGridObject);
        f("vibrationObject", vibrationObject);
        f("nameText", nameText);
        f("previousButton", previousButton);
        f("nextButton", nextButton);
        f("buttonSet", buttonSet);
    }

protected:
    enum ButtonPair { PlayButtons = 0, UserButtons = 2, TargetButtons = 4 };  // the index of the first of each

    void BindPair(ButtonPair pair, Callback<> first, Callback<> second);
    void DisableOne(ButtonPair pair, bool first);
    void Choose(eCharacterType& choice, eCharacterType side, ButtonPair pair);
    void CreateEffect(EffectLabel label, eCharacterType targetType);  // OnStop destroys it

    Ref<Object> playerGridObject, enemyGridObject, vibrationObject;
    Ref<Label> nameText;
    eCharacterType m_UseType = eCharacterType::Player;
    RoutineHandle m_Playing;

private:
    Ref<UIButton> previousButton, nextButton;
    std::vector<Ref<UIButton>> buttonSet;
    std::vector<Ref<Object>> m_CreateList;
};

// Plays a skill as the battle presents it, with made-up damage.
class BattleSkillTest final : public BattleTestStage {
public:
    void OnLabelChange(int direct) override;
    void OnPlay() override;
    void OnTargetPlayer() { Choose(m_TargetType, eCharacterType::Player, TargetButtons); }
    void OnTargetEnemy() { Choose(m_TargetType, eCharacterType::Enemy, TargetButtons); }

    void Start() override;

    void Fields(auto& f) {
        BattleTestStage::Fields(f);
        f("skillLabel", skillLabel);
        f("playerFigure", playerFigure);
        f("enemyFigure", enemyFigure);
        f("playerDamageController", playerDamageController);
        f("enemyDamageController", enemyDamageController);
        f("damageParam", damageParam);
        f("damageType", damageType);
        f("damageAnimation", damageAnimation);
        f("damageCritical", damageCritical);
        f("haveWeapon", haveWeapon);
    }

    SkillLabel skillLabel = SkillLabel::SKILL_001_FIGHTER_HARDBLOW;

private:
    Routine Play();
    ActionStage Stage();

    Ref<BattleCharacterController> playerFigure, enemyFigure;
    Ref<BattleDamageController> playerDamageController, enemyDamageController;
    std::string damageParam;
    int damageType = 0;                   // a DamageColorType
    std::string damageAnimation = "red";  // a state of the pop-up's graph
    bool damageCritical = false;
    EquipLabel haveWeapon = EquipLabel::EQUIP_NOWEAPON;

    eCharacterType m_TargetType = eCharacterType::Enemy;
};

// Plays a row of the effect table on the side opposite its user, with its sounds and its screen shake.
class BattleEffectTest final : public BattleTestStage {
public:
    void OnLabelChange(int direct) override;
    void OnPlay() override;

    void Fields(auto& f) {
        BattleTestStage::Fields(f);
        f("effectLabel", effectLabel);
    }

    EffectLabel effectLabel = EffectLabel::EFFECT_BTTLE_001;

private:
    Routine Play();
};
