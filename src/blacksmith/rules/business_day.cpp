#include "blacksmith/rules/business_day.h"

#include <algorithm>

#include "blacksmith/rules/calendar.h"
#include "blacksmith/rules/shelves.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "rules/numbers.h"
#include "tables/Combo.h"
#include "tables/ComboLabel.h"
#include "tables/Equip.h"
#include "tables/Item.h"

using namespace Rules;

namespace {

constexpr int notInDraw = -1, leastWeight = 25;
constexpr int marginPerRank = 50;  // draws in which a guest leaves without buying

int ComboGuests() {
    int guests = 0;
    ForEachLabel<ComboLabel>([&](ComboLabel label) {
        const auto& combo = Row(label);
        if (MFunc::CheckTypeAndID(combo.EnumType[0], combo.ComboID[0]) &&
            MFunc::CheckTypeAndID(combo.EnumType[1], combo.ComboID[1]))
            guests += combo.ComboNum;
    });
    return guests;
}

// Sets every shelf's weight and returns the range of a guest's draw, 0 when nothing is left to buy.
int WeighShelves() {
    int range = 0;
    for (RegisterInfo& shelf : Game().registerList) {
        shelf.buyRandParam = notInDraw;
        if (!shelf.equipInfo.label || shelf.orderNum >= shelf.registNum) continue;
        shelf.buyRandParam = std::max(leastWeight, MItem::GetEquipDemand(shelf.equipInfo, shelf.pricePer));
        range += shelf.buyRandParam;
    }
    return range == 0 ? 0 : range + Game().shopRank * marginPerRank;
}

RegisterInfo* ShelfOfDraw(int draw) {
    for (RegisterInfo& shelf : Game().registerList) {
        if (shelf.buyRandParam == notInDraw) continue;
        if (draw < shelf.buyRandParam) return &shelf;
        draw -= shelf.buyRandParam;
    }
    return nullptr;
}

// The trophies follow the order of the categories; kitchenware and tools share the last one.
void CountSaleTrophy(EquipLabel label) {
    using enum EquipCategoryLabel;
    const EquipCategoryLabel category = Row(label).EquipCategory;
    if (category < EQUIP_CATEGORY_KNIFE || category > EQUIP_CATEGORY_TOOL) return;
    const int offset = std::min(category, EQUIP_CATEGORY_COOK) - EQUIP_CATEGORY_KNIFE;
    MTrophy::AddParam(static_cast<TrophyTableLabel>(TrophyTableLabel::TROPHY_TABLE_M7SHOP_06 + offset), 1);
}

void RaiseRecord(TrophyTableLabel trophy, int value) {
    if (value > At(Game().trophyParam, trophy)) MTrophy::SetParam(trophy, value);
}

int AddUpTo(int value, int gain, int cap) { return std::min(Saturate(0LL + value + gain), cap); }

}  // namespace

int BusinessDay::GuestLimit() {
    const int rank = Game().shopRank;
    const auto comboShelves = static_cast<int>(std::ranges::count_if(Shelves::Usable(), MFunc::CheckCombo));
    const int signboard = Row(MItem::GetBestUpgrade(ItemLabel::TOP_MENU_03_01)).ValA;
    return ComboGuests() + comboShelves * ((rank + 2) / 3) + rank * (signboard + 5) + 30;
}

BusinessDay::BusinessDay() {
    auto& shelves = Game().registerList;
    for (RegisterInfo& shelf : shelves) shelf.orderNum = shelf.orderCountUpNum = 0;

    const int limit = GuestLimit();
    const int guests = Game().random.GetRange(limit * 75 / 100, limit);
    int range = WeighShelves();
    for (int guest = 0; guest < guests && range > 0; ++guest) {
        // The last value of the range is never drawn.
        RegisterInfo* shelf = ShelfOfDraw(Game().random.GetRange(0, range - 1));
        if (!shelf) continue;
        ++shelf->orderNum;
        CountSaleTrophy(shelf->equipInfo.label);
        range = WeighShelves();
    }
    for (std::size_t i = 0; i < shelves.size(); ++i) m_BuyNum[i] = std::exchange(shelves[i].orderNum, 0);
}

bool BusinessDay::CountOne() {
    const auto left = std::ranges::find_if(m_BuyNum, [](int units) { return units > 0; });
    if (left == m_BuyNum.end()) return false;
    --*left;

    RegisterInfo& shelf = Game().registerList[left - m_BuyNum.begin()];
    ++shelf.orderNum;
    ++shelf.orderCountUpNum;
    const int price = MItem::GetEquipPrice(shelf.equipInfo, shelf.pricePer);
    m_BuyMony = Saturate(0LL + m_BuyMony + price);
    m_BuyHappy += MItem::GetEquipDemand(shelf.equipInfo, shelf.pricePer) / 10 + Row(shelf.equipInfo.label).Rarity;
    MItem::AddMoney(price);
    return true;
}

void BusinessDay::CreditRank() const {
    if (MFunc::GetFlagParam(FlagLabel::Flag_013) < 1) return;  // the story has not introduced ranks yet
    Game().rankMony = AddUpTo(Game().rankMony, m_BuyMony, GlobalDefine::RANK_MONY_MAX);
    Game().happyPoint = Saturate(0LL + Game().happyPoint + m_BuyHappy);
}

bool BusinessDay::CountTowardsJewel(int& daysWithTakings) const {
    if (m_BuyMony < 1 || ++daysWithTakings < GlobalDefine::JEWEL_BAR_OPEN_MAX) return false;
    daysWithTakings = 0;
    return true;
}

void BusinessDay::RecordBestDay() const {
    RaiseRecord(TrophyTableLabel::TROPHY_TABLE_M7SHOP_02, m_BuyMony);
    RaiseRecord(TrophyTableLabel::TROPHY_TABLE_M7SHOP_03, m_BuyHappy);
}

// Every business day ends its week. The flag keeps the rank from before a rank-up.
void BusinessDay::MarkEndOfWeek() {
    MFunc::SetFlagParam(FlagLabel::ShopRank, Game().shopRank);
    Game().CalendarDay = Calendar::lastDayOfWeek;
}

bool BusinessDay::MayRankUp() {
    return MFunc::LankUpCheck_RankMony() && MFunc::LankUpCheck_ServicesPoint() && MFunc::LankUpCheck_HappyPoint() &&
           MFunc::LankUpCheck_Event();
}

void BusinessDay::RankUp() {
    GameState& game = Game();
    game.shopRank = static_cast<ShopRankLabel>(game.shopRank + 1);
    game.rankMony = game.happyPoint = 0;
    MFunc::SetFlagParam(FlagLabel::OfferingPoint, 0);
    MTrophy::SetParam(TrophyTableLabel::TROPHY_TABLE_M7SHOP_01, game.shopRank);
}

void BusinessDay::Close() {
    for (RegisterInfo& shelf : Game().registerList) {
        shelf.registNum = std::max(0, shelf.registNum - shelf.orderNum);
        if (shelf.registNum == 0) shelf.equipInfo = {};
    }
    for (CharacterInfo& member : Game().playerInfo) member.saveParam.eatPar = 0;
}
