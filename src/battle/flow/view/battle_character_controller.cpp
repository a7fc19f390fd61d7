/*
 * Moves and draws a combatant's figure on its cell. Setup() comes before any fade, because Fade()
 * finds the grid point through the combatant linked there. Motions go to the animator, while
 * position, opacity and tint are driven by Tween() routines. Lunge(), Dodge() and RunAway() share
 * m_Lunge, as they all write the position, and the fades share m_Fade. Positions are relative to
 * the parent cell, so zero is the figure's home.
 */
#include "battle/flow/view/battle_character_controller.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <span>

#include "battle/flow/battle_manager.h"
#include "core/game/global_param.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "tables/Enemy.h"
#include "tables/Equip.h"

using enum eCharacterAnimationType;

namespace {

constexpr int SPEED = AnimationId("Speed");
constexpr float fadeTime = 0.5f;
constexpr float reach = 62;  // canvas units from a figure's feet to where it meets its opponent

// The slots that a motion shows, in the order of their pictures' numbers.
std::span<const int> SlotsOf(eCharacterAnimationType motion) {
    static constexpr int bowSlots[]{8, 9, 10, 1, 2}, spearSlots[]{3, 4}, swordSlots[]{5, 6, 7}, shieldSlots[]{0};
    if (motion == bow) return bowSlots;
    if (motion == spear) return spearSlots;
    if (motion == sword) return swordSlots;
    if (motion == shield) return shieldSlots;
    return {};
}

// Calls `pose` once a frame with the share of `seconds` that has passed, ending with 1.
Routine Tween(float seconds, std::function<void(float)> pose) {
    // The closing call gives exactly 1 whatever the frame times were. With zero seconds the loop
    // is skipped, so nothing is divided by zero and the end pose is set at once.
    for (float time = 0; time < seconds; time += World::Current().clock.Delta()) {
        pose(time / seconds);
        co_await NextFrame();
    }
    pose(1);
}

}  // namespace

// Call it once for a figure, since the scale is multiplied and a second call would turn a party
// member back. The waiting motion starts at a share of battleNo * 4 % 9 ninths: numbers 0, 1, 2
// and 3 give 0, 4/9, 8/9 and 3/9.
void BattleCharacterController::Setup(BattleCursorPoint2D* point2D, BattleCursorPoint3D* point3D,
                                      CharacterInfo& chara) {
    m_CharaInfo = &chara;
    FigureOf(chara) = {{point2D, point3D}, this};
    GetObject().SetParent(point3D->parentObject);
    point3D->SetOccupied(1);
    // Neighbours do not breathe in step.
    if (m_Animator) m_Animator->Play("wait", static_cast<float>(chara.battleNo * 4 % 9) / 9);

    if (chara.characterType != eCharacterType::Player) {
        constexpr float bossMarkerScale = 1.65f;
        const bool isBoss = Rules::Row(chara.enemyLabel).BossFlag;
        if (isBoss) GetObject().place.scale *= bossScale;
        point2D->SetFigureScale(isBoss ? bossMarkerScale : 1);
        return;
    }
    GetObject().place.scale.x *= -1;
    const db::Equip& weapon = Rules::Row(chara.saveParam.equip[0].label);
    SetWeaponImage(MItem::GetEquipAnimationType(weapon.EquipCategory), weapon.WeaponName);
    SetWeaponImage(shield, MBattle::GetSieldEquip(chara).WeaponName);
}

void BattleCharacterController::SetWeaponImage(eCharacterAnimationType motion, std::string_view name) {
    // The number counts slots, including those without an image, so a gap does not shift the later
    // pictures. For the sword motion and the name "axe", slots 5, 6 and 7 get axe_01, axe_02 and
    // axe_03.
    int number = 0;
    for (const int slot : SlotsOf(motion)) {
        const std::string picture = fmt::format("{}_{:02}", name, ++number);
        if (Image* image = m_OptionRenderers[slot])
            image->sprite = name.empty() ? nullptr : GlobalParam::I()->GetWeaponAtlas(picture);
    }
}

void BattleCharacterController::ShowWeapon(eCharacterAnimationType motion) {
    for (const auto& image : m_OptionRenderers)
        if (image) image->SetEnabled(false);
    for (const int slot : SlotsOf(motion))
        if (Image* image = m_OptionRenderers[slot]) image->SetEnabled(true);
}

void BattleCharacterController::AnimationStart(eCharacterAnimationType motion, bool showWeapon) {
    if (m_Animator && motion != Max)
        m_Animator->Play(GlobalParam::characterAnimatorHashCodes[static_cast<int>(motion)]);
    ShowWeapon(showWeapon ? motion : wait);
    if (motion != damage || !body) return;
    // Two flashes at once would both write the body's cover.
    m_Flash.Stop();
    m_Flash = StartRoutine(Flash());
}

eCharacterAnimationType BattleCharacterController::GetAnimationState() const {
    if (!m_Animator) return Max;
    const auto& states = GlobalParam::characterAnimatorHashCodes;
    return static_cast<eCharacterAnimationType>(std::ranges::find(states, m_Animator->CurrentState()) - states.begin());
}

// A figure without an animator counts as finished, so that nobody waits for it forever.
bool BattleCharacterController::HasMotionEnded() const {
    return !m_Animator || GetAnimationState() == wait || m_Animator->NormalizedTime() >= 1;
}

void BattleCharacterController::SetAnimatorSpeed(float speed) {
    if (m_Animator) m_Animator->SetFloat(SPEED, speed);
}

Routine BattleCharacterController::Flash() {
    return Tween(0.3f,
                 [this](float share) { body->cover = {1, 1 - share * 0.7f, 1 - share * 0.8f, 0.9f * (1 - share)}; });
}

void BattleCharacterController::Lunge(const BattleCharacterController& target, float approach, float stay) {
    // The goal is converted to the parent's space, in which place.position is given. The gap uses
    // scale.y because scale.x is negative on mirrored figures. With both scales at 1 it is 124, so
    // a goal of 300 becomes 176 and one of -300 becomes -176.
    glm::vec2 goal = GetObject().Parent()->ToWorld().Inverse()(glm::vec2(target.GetObject().WorldPosition()));
    const float gap = reach * (GetObject().place.scale.y + target.GetObject().place.scale.y);
    goal.x -= goal.x > 0 ? gap : -gap;
    m_Lunge.Stop();
    m_Lunge = StartRoutine(Run(goal, approach, stay));
}

Routine BattleCharacterController::Run(glm::vec2 goal, float approach, float stay) {
    const auto leap = [this](glm::vec2 to) {
        // The start is read when the leap is created, so the way back begins wherever the figure
        // stands after its stay. The arc adds 20 at the halfway point and nothing at either end.
        return [this, from = glm::vec2(GetObject().place.position), to](float share) {
            const glm::vec2 arc(0, 80 * share * (1 - share));
            GetObject().place.position = {glm::mix(from, to, glm::smoothstep(0.0f, 1.0f, share)) + arc, 0};
        };
    };
    co_await Tween(approach, leap(goal));
    co_await WaitSeconds{stay};
    co_await Tween(0.25f, leap({0, 0}));
}

// Leaves a running lunge, dodge or flight alone. The offset is 0 at both ends and reaches 40
// halfway, against the sign of scale.x.
void BattleCharacterController::Dodge() {
    if (m_Lunge.IsRunning()) return;
    const float distance = -std::copysign(40.0f, GetObject().place.scale.x);
    m_Lunge = StartRoutine(
        Tween(0.35f, [=, this](float share) { GetObject().place.position.x = 4 * distance * share * (1 - share); }));
}

void BattleCharacterController::FadeIn() { m_Fade = StartRoutine(Fade(0, 1, {1, 1, 1})); }

void BattleCharacterController::FadeOut() {
    m_Fade.Stop();
    m_Fade = StartRoutine(Fade(1, 0, {0.75f, 0.1f, 0.3f}));
}

void BattleCharacterController::RunAway() {
    // The turn comes first, because the direction of flight is read from the new sign. Squaring
    // the share makes the figure speed up: 65 of the 260 units are covered at half time.
    GetObject().place.scale.x *= -1;
    const float distance = std::copysign(260.0f, GetObject().place.scale.x);
    m_Lunge.Stop();
    m_Lunge = StartRoutine(
        Tween(fadeTime, [=, this](float share) { GetObject().place.position.x = distance * share * share; }));
    m_Fade.Stop();
    m_Fade = StartRoutine(Fade(1, 0, {1, 1, 1}));
}

// The glow covers the body fully while alpha is 0.6 or less, then thins out: 0.5 at an alpha of
// 0.8 and none at 1. The object is switched off only after the last pose, so a fade that is
// stopped midway leaves it active.
Routine BattleCharacterController::Fade(float from, float to, Color glow) {
    co_await Tween(fadeTime, [=, this](float share) {
        const float alpha = glm::mix(from, to, share);
        if (group) group->alpha = alpha;
        FigureOf(*m_CharaInfo).battleGridObject.point3D->SetOccupied(alpha);
        if (body) body->cover = glow.WithAlpha(std::min(1.0f, 2.5f * (1 - alpha)));
    });
    GetObject().SetActive(to > 0);
}
