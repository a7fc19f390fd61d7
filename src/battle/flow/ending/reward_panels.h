#pragma once

#include <array>

#include "core/common/singleton_component.h"
#include "rules/party.h"
#include "state/character.h"
#include "ui/lists/ui_scroll_list_dialog.h"

class UICharaCaed_vertical;

// A panel of the results. Its root is switched off while it is hidden.
class BattleRewardPanel : public Component {
public:
    bool isActive() const { return hideObject->IsActive(); }

    void OnAwake() override { hideObject->SetActive(false); }

    void Fields(auto& f) { f("hideObject", hideObject); }

protected:
    Ref<Object> hideObject;
};

// The list of what the enemies dropped.
class BattleDropItemInfoManager final : public SingletonComponent<BattleDropItemInfoManager, BattleRewardPanel> {
public:
    void StartAnimation();
    Routine EndAnimation();
    bool isMove() const { return filterAnimation->isAnimation(); }

    void Fields(auto& f) {
        BattleRewardPanel::Fields(f);
        f("scrollParam", scrollParam);
        f("filterAnimation", filterAnimation);
        f("uiTapWait", uiTapWait);
    }

private:
    UIScrollParamDialog scrollParam;
    Ref<UIAnimation> filterAnimation;
    Ref<UITapWaitManager> uiTapWait;
};

// The members' cards, on which the experience is counted up.
class BattleDropExpinfoManager final : public SingletonComponent<BattleDropExpinfoManager, BattleRewardPanel> {
public:
    void SetParam(int id, const CharacterInfo& member, int gain);  // -1 keeps the gain that is shown
    void StartLvUpEffect(int id);
    Routine StartAnimation();
    Routine EndAnimation();

    void Fields(auto& f) {
        BattleRewardPanel::Fields(f);
        f("charaCaed", charaCaed);
    }

private:
    std::array<Ref<UICharaCaed_vertical>, Rules::partySize> charaCaed;
};
