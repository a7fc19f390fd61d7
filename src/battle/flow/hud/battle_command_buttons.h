#pragma once

#include <array>
#include <vector>

#include "core/common/singleton_component.h"
#include "state/character.h"
#include "state/save_slot.h"
#include "ui/buttons/ui_button.h"

class UIAttackButtonIcon;

enum class eBattleMainCommandButton { ATTACK, SKILL, ITEM, DEFEND, ESCAPE, BACK };
enum class eBattleSubCommandButton { ATTACK, AUTO, AI };

// One button of a command bar. It takes taps only while its bar is shown.
class BattleMainCommandButtonController final : public Component {
public:
    void Initialize(SystemStringLabel caption, Color color);  // the button rests hidden
    void SetActive(bool flag);
    void SetView(bool flag) { canvasGroup->alpha = flag ? 1 : 0; }
    bool IsMove() const { return uiButtonObject->isAnimation(); }
    void SetButtonInterractable(bool flag) { uiButtonObject->SetInterractable(flag, m_InitFontColor); }

    void OnAwake() override { canvasGroup->takesTouches = false; }

    void Fields(auto& f) {
        f("uiButtonObject", uiButtonObject);
        f("canvasGroup", canvasGroup);
    }

    Ref<UIButton> uiButtonObject;

private:
    Ref<AlphaGroup> canvasGroup;
    Color m_InitFontColor;  // of the caption while the button is enabled
};

// Buttons that are shown and hidden together, addressed by the enum Id.
template <class Id, std::size_t count>
class BattleCommandBar : public Component {
public:
    void StartAnimation(eUIAnimationPlayType type) {
        for (const auto& button : buttonSet) button->SetActive(type == eUIAnimationPlayType::START);
    }
    bool isAnimation() const {
        return std::ranges::any_of(buttonSet, [](const auto& button) { return button->IsMove(); });
    }

    void SetText(Id id, SystemStringLabel caption) { Get(id).uiButtonObject->SetText(caption); }
    void SetSpriteNo(Id id, int no) { Get(id).uiButtonObject->SetSpriteNo(no); }
    void SetCallback(Id id, Callback<> callback) { Get(id).uiButtonObject->SetCallback(std::move(callback)); }
    void SetButtonInterractable(Id id, bool flag) { Get(id).SetButtonInterractable(flag); }

    void Fields(auto& f) { f("buttonSet", buttonSet); }

protected:
    BattleMainCommandButtonController& Get(Id id) const { return *buttonSet[static_cast<std::size_t>(id)]; }

private:
    std::array<Ref<BattleMainCommandButtonController>, count> buttonSet;
};

// The commands of the member whose turn it is to choose.
class BattleMainCommandButtonManager final
    : public SingletonComponent<BattleMainCommandButtonManager, BattleCommandBar<eBattleMainCommandButton, 6>> {
public:
    void Initialize();
    void OfferBack(bool flag);  // the button is invisible while there is nothing to take back
    // Shows on the Attack button the member's weapon element and the kinds of monster that it slays.
    void ShowAttackIcons(const CharacterInfo& member);

    void Fields(auto& f) {
        BattleCommandBar::Fields(f);
        f("uiAttackButtonIcon", uiAttackButtonIcon);
    }

private:
    Ref<UIAttackButtonIcon> uiAttackButtonIcon;
};

// The two automatic modes and the party's tactics. They stay on screen during the actions.
class BattleSubCommandButtonManager final
    : public SingletonComponent<BattleSubCommandButtonManager, BattleCommandBar<eBattleSubCommandButton, 3>> {
public:
    // Input is off for a few frames around every action, which would swallow every third tap on a toggle. They work
    // regardless while `isRoundRunning` returns true.
    void Initialize(Callback<> onAllAtk, Callback<> onAutoAtk, bool (*isRoundRunning)());
    void ShowMode(eBattleSubCommandButton toggle, bool isOn);  // one that is on disables the other
    void ShowTactics(eAIType type);
    void OfferTactics(Callback<> onTap);  // none disables the button
};

// The invincibility switches of debug builds: 0 for the party, 1 for the enemies.
class BattleDebugCommandButtonManager final
    : public SingletonComponent<BattleDebugCommandButtonManager, BattleCommandBar<int, 2>> {
public:
    void Initialize();

private:
    void SetUpSwitch(int id, bool& flag, std::string caption);
};
