#pragma once

#include <array>

#include "menu/frame/panel_group.h"
#include "menu/rules/use.h"
#include "panels/members/ui_chara_card.h"
#include "rules/party.h"
#include "ui/lists/ui_scroll_list_child_base.h"

// The party's cards under one list row, which names the item or skill that a tap on a card uses.
class TargetCards final : public Component {
public:
    void AddTo(PanelGroup& view) {
        view.Add(uiInfoAnimation);
        view.AddRow(charaCard);
    }

    // An effect may outlast the cards' hide clip; it must not go on when they come back.
    void SetEffectHide() {
        for (const auto& card : charaCard) card->SetEffectHide();
    }

    void PlayHealEffect(const MenuRules::Affected& positions) {
        for (const int position : positions) charaCard[position]->PlayHealEffect();
    }

    void Fields(auto& f) {
        f("charaCard", charaCard);
        f("uiInfo", uiInfo);
        f("uiInfoAnimation", uiInfoAnimation);
    }

    std::array<Ref<UICharaCaed_vertical>, Rules::partySize> charaCard;  // by party position
    Ref<UIScrollListChild_Base> uiInfo;

private:
    Ref<UIAnimation> uiInfoAnimation;
};
