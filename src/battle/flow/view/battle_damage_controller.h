#pragma once

#include <array>
#include <string>

#include "battle/flow/view/battle_cursor_points.h"
#include "core/packages/sprite_changer.h"
#include "engine/stage/animation/animator.h"
#include "engine/stage/text/label.h"
#include "state/battle_records.h"
#include "tables/all_tables.h"

// One number or short text that rises over a combatant. It works without the pool too.
class BattleDamageController final : public Component {
public:
    void StartDmg(const std::string& message, DamageColorType color, std::string_view animationName, bool critical,
                  SystemStringLabel addLabel);
    bool GetActive() const { return m_Playing.IsRunning(); }

    // How far it must be above another one so that their texts do not overlap.
    float DistanceAbove(const BattleDamageController& other) const { return m_Below + gap + other.m_Above; }
    void Lift(float distance) { m_Lift += distance; }

    void OnAwake() override { Hide(); }

    void Fields(auto& f) {
        f("damageText", damageText);
        f("colorGradient", colorGradient);
        f("animator", animator);
        f("criticalSpriteChanger", criticalSpriteChanger);
        f("addText", addText);
        f("numberSize", numberSize);
        f("wordSize", wordSize);
    }

    BattleGridSet parentBattleGridSet;  // the cell over which the pool shows it

private:
    static constexpr float gap = 10;  // covers how far the clips move

    void Hide();
    Routine Play(std::string animationName);

    Ref<Label> damageText, addText;
    std::array<Gradient, 12> colorGradient;  // by DamageColorType
    Ref<Animator> animator;
    Ref<SpriteChanger> criticalSpriteChanger;
    float numberSize = 46, wordSize = 26;

    RoutineHandle m_Playing;
    float m_Above = 0, m_Below = 0;  // how far its texts reach from its centre
    float m_Lift = 0;                // how far it still has to move up
};
