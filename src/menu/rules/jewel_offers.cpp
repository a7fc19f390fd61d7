#include "menu/rules/jewel_offers.h"

#include "catalog/deals.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "state/current_options.h"
#include "tables/BillingShop.h"
#include "tables/RuneFlag.h"

using namespace Rules;

namespace MenuRules {

namespace {

int& RuneFlagOf(const db::BillingShop& offer) {
    return At(GlobalStaticParam::OptionData().runeShopFlag, static_cast<RuneFlagLabel>(offer.BillingID));
}

bool IsSoldOnce(const db::BillingShop& offer) { return offer.OnceTimeOnly || offer.EnumType == runeOffer; }

int Owned(const db::BillingShop& offer) {
    if (offer.EnumType == runeOffer) return RuneFlagOf(offer);
    return MItem::GetInfo(static_cast<ItemLabel>(offer.BillingID)).have;
}

}  // namespace

std::vector<BillingShopLabel> ListOffers(OfferKind kind) {
    std::vector<BillingShopLabel> offers;
    ForEachLabel<BillingShopLabel>([&](BillingShopLabel label) {
        const db::BillingShop& offer = Row(label);
        if (offer.EnumType != kind || offer.BillingID < 1 || (IsSoldOnce(offer) && Owned(offer) > 0)) return;
        if (MFunc::IfFlagParam(offer.FlagLabel, offer.Operation, offer.OperationParam)) offers.push_back(label);
    });
    return offers;
}

bool IsRuneOffer(BillingShopLabel offer) { return Row(offer).EnumType == runeOffer; }

RuneLabel RuneOf(BillingShopLabel offer) { return Row(static_cast<RuneFlagLabel>(Row(offer).BillingID)).RuneLabel; }

int MostUnits(BillingShopLabel label) {
    const db::BillingShop& offer = Row(label);
    const int cap = IsSoldOnce(offer) ? 1 : MItem::GetItemHaveMax(ITEM_TYPE::ITEM);
    return Catalog::MostAffordable(Game().jewel, offer.Jewel, Owned(offer), cap);
}

void HandOver(BillingShopLabel offer, int number) {
    if (IsRuneOffer(offer))
        RuneFlagOf(Row(offer)) = 1;
    else
        MItem::AddItem(ITEM_TYPE::ITEM, Row(offer).BillingID, number);
}

}  // namespace MenuRules
