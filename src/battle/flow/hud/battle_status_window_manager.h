#pragma once

#include <array>

#include "core/common/singleton_component.h"
#include "rules/party.h"
#include "state/character.h"
#include "tables/language_text.h"
#include "ui/animation/ui_animation.h"

class UIStatusWindow;

// The party's status windows at the bottom of the battle screen. `no` is a member's fID.
class BattleStatusWindowManager final : public SingletonComponent<BattleStatusWindowManager> {
public:
    void SetChara(int no, CharacterInfo* chara);
    void SetWindowActive(int no, bool flag);
    void SetStatePage(int no, int page);

    // These ignore a number without a window.
    void SetBalloon(int no, bool flag);
    void SetBalloon(int no, bool flag, const qLanguageText& text);
    void SetBalloon(int no, bool flag, SystemStringLabel text);

    void OnAwake() override { uiAnimation.StartAnimation(eUIAnimationPlayType::START, false); }

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("statusController", statusController);
    }

    UIAnimationController uiAnimation;

private:
    bool HasWindow(int no) const { return no >= 0 && no < std::ssize(statusController); }

    std::array<Ref<UIStatusWindow>, Rules::partySize> statusController;
};
