#pragma once

#include <array>
#include <string_view>

#include "engine/stage/animation/animator.h"
#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/image.h"
#include "rules/m_item.h"

class BattleCursorPoint2D;
class BattleCursorPoint3D;

// The figure of one combatant: its motions and the weapon in its hand. It needs no battle, so panels and test scenes
// can show one by instantiating its template.
class BattleCharacterController final : public Component {
public:
    // Links figure and combatant, and places the figure on the cell, facing the other side.
    void Setup(BattleCursorPoint2D* point2D, BattleCursorPoint3D* point3D, CharacterInfo& chara);
    void SetWeaponImage(eCharacterAnimationType motion, std::string_view name);

    void AnimationStart(eCharacterAnimationType motion, bool showWeapon);
    eCharacterAnimationType GetAnimationState() const;  // Max without a graph
    // True once the figure is back in `wait`, or has played a motion through that never returns there.
    bool HasMotionEnded() const;
    void SetAnimatorSpeed(float speed);

    // Runs up to the other figure within `approach` seconds, stays for `stay` seconds and returns.
    void Lunge(const BattleCharacterController& target, float approach, float stay);
    void Dodge();  // steps back for a moment
    void FadeIn();
    // Both end by switching the object off.
    void FadeOut();
    void RunAway();

    Animator* GetAnimator() const { return m_Animator; }
    CharacterInfo* GetBattleCharaInfo() const { return m_CharaInfo; }

    void OnAwake() override { ShowWeapon(eCharacterAnimationType::wait); }

    void Fields(auto& f) {
        f("m_Animator", m_Animator, Optional);
        f("m_OptionRenderers", m_OptionRenderers, Optional);
        f("body", body, Optional);
        f("group", group, Optional);
        f("bossScale", bossScale);
    }

private:
    void ShowWeapon(eCharacterAnimationType motion);
    Routine Flash();
    Routine Fade(float from, float to, Color glow);
    Routine Run(glm::vec2 goal, float approach, float stay);

    Ref<Animator> m_Animator;
    std::array<Ref<Image>, 11> m_OptionRenderers;  // pictures of the shield and the weapon
    Ref<Image> body;
    Ref<AlphaGroup> group;
    float bossScale = 1.7f;  // on the grid only; panels show the figure as it is

    CharacterInfo* m_CharaInfo = nullptr;
    RoutineHandle m_Flash, m_Fade, m_Lunge;  // the last one for every way of leaving the cell
};
