#pragma once

#include <vector>

#include "core/common/singleton_component.h"
#include "panels/members/ui_status_window.h"
#include "state/character.h"
#include "ui/buttons/ui_button.h"

class UIInfoEnemy;

// Names the chosen target, with its kinds and status effects, arrows to the other targets and the enemy's details.
class BattleNameWindowManager final : public SingletonComponent<BattleNameWindowManager> {
public:
    void SetParam(const CharacterInfo& target, bool infoButtonEnabled);
    void SetCursorEnable(bool flag);  // the arrows
    void AddStatePage() { m_States.Show(stateIcon, m_States.Page() + 1); }

    void OnInfoButton();
    void LibraryOpen(const CharacterInfo& enemy);  // reveals what the encyclopedia does not know yet
    void OnEndInfoButton();
    bool IsInfoOpen() const { return enemyInfoBG->GetObject().IsActive(); }

    void OnAwake() override;

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("nameText", nameText);
        f("leftButton", leftButton);
        f("rightButton", rightButton);
        f("infoButton", infoButton);
        f("typeIcon", typeIcon);
        f("stateIcon", stateIcon);
        f("enemyInfo", enemyInfo);
        f("enemyInfoBG", enemyInfoBG);
        f("onArrow", onArrow);
    }
    static void Handlers(auto& h) { h("OnEndInfoButton", &BattleNameWindowManager::OnEndInfoButton); }

    UIAnimationController uiAnimation;

private:
    void ShowKinds(const CharacterInfo& target);
    void OpenInfo(EnemyLabel enemy, bool revealsAll);

    Ref<Label> nameText;
    Ref<UIButton> leftButton, rightButton, infoButton;
    std::array<Ref<Image>, 2> typeIcon;
    std::vector<Ref<UIStatusWindowIcon>> stateIcon;
    Ref<UIInfoEnemy> enemyInfo;
    Ref<Image> enemyInfoBG;
    Callback<int> onArrow;  // -1 for the left one, 1 for the right one

    EnemyLabel m_Enemy = EnemyLabel::NONE;
    StatusIconPages m_States;
    Callback<> m_BackKey;  // its handler before the details opened
};
