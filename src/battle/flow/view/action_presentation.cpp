/*
 * Plays a skill or an item as a chain of steps. Play() shows the opening effect while the later
 * ones load, starts the user's motion and then goes through two damage phases. Play() and
 * ShowEffect() set the countdowns, NextStep() runs them down, and the conditions of the steps test
 * them. The damage itself is left to the callbacks in ActionStage, and a false from strike breaks
 * off the chain.
 */
#include "battle/flow/view/action_presentation.h"

#include <algorithm>

#include "core/packages/pool_resources.h"
#include "engine/base/objects/world.h"
#include "rules/game.h"
#include "tables/Effect.h"
#include "tables/Equip.h"
#include "tables/SE.h"
#include "tables/Skill.h"

using enum eCharacterAnimationType;

namespace {

struct Motion {
    eCharacterAnimationType type;
    bool showsWeapon = true;
};

// By the Motion column. 0 is the user's normal attack.
std::optional<Motion> MotionOf(int number, const ActionStage& stage) {
    // An enemy's number 0 is the plain attack of the table, while a party member's depends on the
    // weapon's category and shows no weapon if that is NONE. Number 11 is the spear motion with an
    // empty hand.
    static constexpr Motion motions[]{{attack}, {attack}, {bow},   {damage}, {down}, {magic},
                                      {shield}, {skill},  {spear}, {wait},   {win},  {spear, false}};
    if (number < 0 || number >= std::ssize(motions)) return std::nullopt;
    if (number > 0 || stage.side != eCharacterType::Player) return motions[number];
    const EquipCategoryLabel category = Rules::Row(stage.weapon).EquipCategory;
    return Motion{MItem::GetEquipAnimationType(category), category != EquipCategoryLabel::NONE};
}

void StartMotion(int number, const ActionStage& stage, float approach, float stay) {
    const auto motion = MotionOf(number, stage);
    if (!motion) return;
    stage.user->AnimationStart(motion->type, motion->showsWeapon);
    // The run-up is kept within 0.15 to 0.3 seconds: an approach of -1 becomes 0.15, one of 0.5
    // becomes 0.3.
    const bool isCloseRange = motion->type == attack || motion->type == sword || motion->type == spear;
    if (isCloseRange && stage.opponent) stage.user->Lunge(*stage.opponent, std::clamp(approach, 0.15f, 0.3f), stay);
}

Routine LoadEffects(ActionScript script, eCharacterType side) {
    for (const EffectLabel label : {script.EffectFunc[1], script.EffectFunc[2]}) {
        const db::Effect& effect = Rules::Row(label);
        const std::string& name = effect.FilePath[side == eCharacterType::Player ? 0 : 1];
        if (name.empty()) continue;
        co_await Pool_Resources::I().LoadAsync("effect", name);
        for (const SELabel sound : effect.SE) {
            // Only the part after the last slash is the name. Without a slash, rfind gives npos,
            // and adding 1 wraps to 0, so the whole path is used.
            const std::string& path = Rules::Row(sound).FilePath;
            if (sound) co_await Pool_Resources::I().LoadAsync("sound", path.substr(path.rfind('/') + 1));
        }
    }
}

// Every step of the presentation takes a frame of its own. Two countdowns run beside the steps.
class Presentation {
public:
    Presentation(const ActionScript& script, const ActionStage& stage) : m_Script(script), m_Stage(stage) {}

    Routine Play() {
        ShowEffect(0);
        const RoutineHandle loading = m_Stage.user->StartRoutine(LoadEffects(m_Script, m_Stage.side));
        co_await NextStep([&] { return TimersEnded() && !loading.IsRunning(); });

        co_await NextStep();
        m_WaitTime = m_Script.WaitTime[1];
        StartMotion(m_Script.Motion, m_Stage, m_WaitTime, std::max(0.0f, m_Script.DamageTime[1]) + 0.35f);
        // Exactly -1 waits for the motion instead of a time. NextStep() does not touch negative
        // values, and TimersEnded() takes them as run out.
        const bool awaitsMotion = m_WaitTime == -1;
        co_await NextStep([&] { return TimersEnded() && (!awaitsMotion || m_Stage.user->HasMotionEnded()); });

        co_await PlayDamagePhase(1);
        if (m_IsAborted) co_return;
        m_WaitTime = m_Script.WaitTime[2];
        co_await NextStep([this] { return TimersEnded(); });
        co_await PlayDamagePhase(2);
    }

private:
    // Without an effect the delay is 0, but the strike still happens. A negative DamageTime skips
    // the strike and therefore cannot abort.
    Routine PlayDamagePhase(int phase) {
        co_await NextStep();
        ShowEffect(phase);
        co_await NextStep([this] { return m_WaitTime <= 0; });
        m_IsAborted = m_Script.DamageTime[phase] >= 0 && !m_Stage.strike();
        if (m_IsAborted) co_return;
        co_await NextStep([&] { return !m_Stage.isStriking() && (phase == 1 || TimersEnded()); });
    }

    void ShowEffect(int phase) {
        m_WaitTime = 0;
        EffectLabel label = m_Script.EffectFunc[phase];
        const auto place = static_cast<EffectPlace>(m_Script.EffectTarget[phase]);
        if (place == EffectPlace::Nowhere || label == EffectLabel::NONE) return;
        if (label == EffectLabel::EFFECT_BATTLE_WEAPON) label = Rules::Row(m_Stage.weapon).HitEffect;
        m_Stage.showEffect(label, place);

        m_WaitTime = phase == 0 ? m_Script.WaitTime[0] : m_Script.DamageTime[phase];
        // The last effect is played out in any case, the opening one if WaitTime[0] is negative,
        // and that of phase 1 if WaitTime[2] is.
        const bool awaitsEffect = phase == 2 || m_Script.WaitTime[phase == 0 ? 0 : 2] < 0;
        if (awaitsEffect) m_WaitEffect = Rules::Row(label).MaxTime;
    }

    bool TimersEnded() const { return m_WaitTime <= 0 && m_WaitEffect <= 0; }

    // Goes on in the first later frame in which the condition holds.
    Routine NextStep(std::function<bool()> condition = nullptr) {
        // The frame passes before the test, so a condition that already holds still costs one
        // frame. A countdown can end just below zero, as 0.01 less 0.016 does, hence the tests for
        // <= 0.
        do {
            co_await NextFrame();
            for (float* timer : {&m_WaitTime, &m_WaitEffect})
                if (*timer > 0) *timer -= World::Current().clock.Delta();
        } while (condition && !condition());
    }

    const ActionScript& m_Script;
    const ActionStage& m_Stage;
    float m_WaitTime = 0;    // of the current step
    float m_WaitEffect = 0;  // until an effect has played in full
    bool m_IsAborted = false;
};

}  // namespace

ActionScript ActionScript::OfSkill(SkillLabel label) {
    ActionScript script = Of(Rules::Row(label));
    // The rush shows its third effect itself, once for each further hit.
    if (label == SkillLabel::SKILL_026_MONK_RUSH) script.EffectFunc[2] = EffectLabel::NONE;
    return script;
}

Routine PresentAction(ActionScript script, ActionStage stage) {
    // Presentation keeps references to both parameters. They stay valid because this routine holds
    // them by value until Play() has ended.
    Presentation presentation(script, stage);
    co_await presentation.Play();
}

void SwingWeapon(const ActionStage& stage, float hitTime) { StartMotion(0, stage, hitTime, 0.4f); }
