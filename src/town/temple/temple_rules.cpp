#include "town/temple/temple_rules.h"

#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "town/frame/prices.h"

int Temple::PartyHealPrice() {
    int price = 0;
    for (const CharacterInfo& member : Rules::Game().playerInfo) price += MFunc::GetHealMoney(member);
    return price;
}

bool Temple::Heal(CharacterInfo& member) {
    const int price = MFunc::GetHealMoney(member);
    if (!IsPayable(price)) return false;
    MItem::AddMoney(-price);
    MCharaParam::FillPoints(member);
    return true;
}

void Temple::ChangeFaith(CharacterInfo& member, GodLabel god) {
    member.saveParam.god = god;
    MCharaParam::CutPointsToMaxima(member);
}
