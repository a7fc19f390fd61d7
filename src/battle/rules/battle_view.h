#pragma once

#include <functional>

#include "rules/m_item.h"
#include "state/character.h"
#include "tables/EffectLabel.h"
#include "tables/language_text.h"

// Everything the battle rules show, in the order in which it happens. The battle screen overrides these functions. The
// base class shows nothing and never makes the rules wait, so a battle can run without a window.
class BattleView {
public:
    virtual ~BattleView() = default;

    // Queues a number or text over a combatant.
    virtual void ShowPopUp(CharacterInfo&, DamageViewParam) {}
    // Returns the number of pop-ups showing over a combatant or, for null, in the whole battle.
    virtual int CountPopUps(const CharacterInfo*) const { return 0; }

    virtual void PlayMotion(CharacterInfo&, eCharacterAnimationType, bool /*showWeapon*/) {}
    // A blow that misses or is blocked is seen, but not heard.
    virtual void ShowEffect(EffectLabel, eCharacterType /*userSide*/, const CharacterInfo& /*target*/,
                            bool /*isHeard*/) {}
    // A critical hit: vibrates the device and shakes the screen.
    virtual void Shake() {}

    // Creates the model and HP gauge of a combatant who joins the battle, and binds a member's status window.
    virtual void ShowCombatant(CharacterInfo&) {}
    // Removes the model and HP gauge of an enemy who has fallen or fled.
    virtual void HideEnemy(CharacterInfo&, bool /*hasFled*/) {}
    // Animates the HP gauge to the current value and redraws a member's status window.
    virtual void UpdateGauges(CharacterInfo&) {}
    virtual void SetBalloon(const CharacterInfo& /*member*/, bool /*shown*/) {}
    virtual void DeactivateStatusWindow(const CharacterInfo& /*member*/) {}

    // Queues a one-line notice. The icon may be empty.
    virtual void ShowNotice(const qLanguageText&, std::string_view /*icon*/) {}

    // Opens a dialog with the goods that can be stolen from this enemy, and calls `take` when the player taps it.
    virtual void ShowStolenGoods(EnemyLabel, std::function<void()> take) { take(); }
    virtual bool IsDialogOpen() const { return false; }

    // Opens the enemy's detail panel with everything revealed.
    virtual void OpenLibrary(CharacterInfo& /*enemy*/) {}
    virtual bool IsLibraryOpen() const { return false; }
};
