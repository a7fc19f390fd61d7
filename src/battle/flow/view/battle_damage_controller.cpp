/*
 * Fills in one pop-up's texts, measures how far they reach from the centre, and runs a routine
 * that plays the clip, applies any lift and hides everything at the end. The routine's running
 * state is what GetActive reports, so the pool can take the object back once the clip is over.
 */
#include "battle/flow/view/battle_damage_controller.h"

#include <algorithm>
#include <cctype>

#include "core/game/global_define.h"
#include "engine/base/objects/object.h"
#include "tables/SystemStringLabel.h"

void BattleDamageController::StartDmg(const std::string& message, DamageColorType color, std::string_view animationName,
                                      bool critical, SystemStringLabel addLabel) {
    // A sign or a space already makes the message a word, while an empty one counts as a number.
    // The unsigned char parameter keeps isdigit defined for bytes above 127.
    const bool isNumber = std::ranges::all_of(message, [](unsigned char letter) { return std::isdigit(letter) != 0; });
    damageText->SetText(message);
    damageText->textSize = isNumber ? numberSize : wordSize;
    damageText->outline = isNumber ? 4 : 3;
    damageText->wraps = !isNumber;
    damageText->gradient = colorGradient[static_cast<std::size_t>(color)];
    damageText->SetEnabled(true);

    criticalSpriteChanger->SetSpriteEnable(critical);
    if (critical) GlobalDefine::SetSpriteChange(criticalSpriteChanger, 0, 1);
    addText->SetEnabled(addLabel != SystemStringLabel::NONE);
    if (addText->IsEnabled()) GlobalDefine::LabelSetText(addText, addLabel);

    // With the default numberSize of 46, half is 46 * 0.9 / 2 = 20.7.
    const float half = (isNumber ? numberSize * 0.9f : damageText->PreferredHeight()) / 2;
    m_Above = half + (critical ? criticalSpriteChanger->GetObject().Size().y : 0);
    m_Below = half + (addText->IsEnabled() ? addText->textSize : 0);
    m_Lift = 0;
    m_Playing.Stop();
    m_Playing = StartRoutine(Play(std::string(animationName)));
}

Routine BattleDamageController::Play(std::string animationName) {
    animator->SetEnabled(true);
    animator->Play(animationName);
    do {
        co_await NextFrame();
        // Each frame covers 70 percent of what is left: a lift of 10 moves 7, then 2.1, and so
        // eases out.
        const float step = m_Lift * 0.7f;
        GetObject().place.position.y += step;
        m_Lift -= step;
    } while (animator->NormalizedTime() < 1);
    Hide();
}

void BattleDamageController::Hide() {
    damageText->SetEnabled(false);
    addText->SetEnabled(false);
    criticalSpriteChanger->SetSpriteEnable(false);
    animator->SetEnabled(false);
}
