#pragma once

#include <vector>

#include "battle/flow/battle_state_base.h"
#include "battle/flow/view/action_presentation.h"
#include "battle/rules/battle_field.h"
#include "battle/rules/range.h"
#include "tables/SystemStringLabel.h"
#include "tables/language_text.h"

// What the skill and item actions share: finding the targets in range, the presentation, and settling the falls.
class Battle_State_ActRanged : public BattleStateBase {
protected:
    struct Action {
        ActionScript script;
        const qLanguageText* name;
        std::string icon;
        RangeLabel range;
        TARGET_TYPE target;
        bool needsTarget = true;
        SystemStringLabel withoutTarget = SystemStringLabel::TEXT_FUNC_NOTARGET;  // the notice that says why
    };

    virtual Action Prepare() = 0;  // also fills the battle's target list
    virtual void Begin() {}        // before the first effect
    // One damage step. Returns false if the user has left the battle.
    virtual bool Strike() = 0;
    virtual void Finish(bool wasUsed) = 0;  // pays for the action

    CharacterInfo* m_User = nullptr;
    std::vector<CharacterInfo*> m_TargetChara;
    std::vector<RoutineHandle> m_Strikes;  // of the running damage step, one for each target

private:
    Routine Open() final;
    Routine Run() final;
    Routine Perform();
    Routine Settle();
    void Aim(GridCell cell);
    void ShowEffect(EffectLabel effect, EffectPlace place) const;

    Action m_Action{};
    GridCell m_Aim;
    bool m_IsUsed = false;  // false: there was nobody to aim at
    bool m_HasLeft = false;
};

class Battle_State_ActSkill final : public Battle_State_ActRanged {
    Action Prepare() override;
    void Begin() override;
    bool Strike() override;
    void Finish(bool wasUsed) override;
    bool TryEscape();

    SkillLabel m_Skill = SkillLabel::NONE;
};

class Battle_State_ActItem final : public Battle_State_ActRanged {
    Action Prepare() override;
    bool Strike() override;
    void Finish(bool wasUsed) override;

    ItemLabel m_Item = ItemLabel::NONE;
};
