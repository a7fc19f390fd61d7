#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/stage/text/label.h"
#include "tables/StateLabel.h"
#include "ui/animation/ui_animation.h"
#include "ui/lists/ui_list_window.h"
#include "ui/parts/ui_gauge.h"

struct CharacterInfo;

// A status effect as it is shown.
struct UIStatusIconParam {
    StateLabel label = StateLabel::NONE;
    int num = 0;  // turns left
};

// The icon of a status effect with its remaining turns.
class UIStatusWindowIcon final : public Component {
public:
    void SetParam(const UIStatusIconParam& param);  // hides an effect that has no icon or no turns left
    void SetView(bool flag);

    void Fields(auto& f) {
        f("iconImage", iconImage);
        f("numText", numText);
    }

private:
    Ref<Image> iconImage;
    Ref<Label> numText;
};

// A combatant's status effects, shown a page at a time in a row of icon slots.
class StatusIconPages {
public:
    void Collect(const CharacterInfo& chara);  // the effects that have an icon, in the order of their labels
    void Show(std::span<const Ref<UIStatusWindowIcon>> slots, int page);  // wraps around behind the last page
    int Page() const { return m_Page; }

private:
    std::vector<UIStatusIconParam> m_StatusList;
    int m_Page = 0;
};

// The compact panel of one party member in battle and on the field: face, name, HP, MP and status effects.
class UIStatusWindow final : public Component {
public:
    // Null hides the panel. The member must outlive the panel or the next call, as those of the party do.
    void SetChara(const CharacterInfo* pCharaInfo);
    void SetStatePage(int page) { m_States.Show(stateIcon, page); }

    void SetActive(bool flag);  // it is this member's turn: the panel rises and pulses
    void SetSelect(bool flag);  // the pulse alone
    void SetDead(bool flag) { deadWindowImage->SetEnabled(flag); }
    void SetUIActive();  // shown at once, without pulse, overlay or balloon

    void SetBalloon(bool flag);
    void SetBalloon(bool flag, std::string jp, std::string en);  // two empty texts keep the previous one

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("faceImage", faceImage);
        f("deadWindowImage", deadWindowImage);
        f("nameText", nameText);
        f("hpNowText", hpNowText);
        f("mpNowText", mpNowText);
        f("balloonText", balloonText);
        f("selectAnimation", selectAnimation);
        f("hpGuage", hpGuage);
        f("mpGuage", mpGuage);
        f("balloonUIAnimation", balloonUIAnimation);
        f("stateIcon", stateIcon);
    }

    UIAnimationController uiAnimation;

private:
    void ShowFace();

    Ref<Image> faceImage, deadWindowImage;
    Ref<Label> nameText, hpNowText, mpNowText, balloonText;
    Ref<UISelectAnimation> selectAnimation;
    Ref<UIGauge> hpGuage, mpGuage;
    UIAnimationController balloonUIAnimation;
    std::vector<Ref<UIStatusWindowIcon>> stateIcon;

    bool m_Active = false;
    const CharacterInfo* m_pCharaInfo = nullptr;
    StatusIconPages m_States;
};
