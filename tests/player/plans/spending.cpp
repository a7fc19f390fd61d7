#include "player/plans/spending.h"

#include <algorithm>

#include "engine/base/at.h"
#include "player/plans/party.h"
#include "player/plans/story.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/all_rows.h"

using namespace Rules;

namespace Plans {
namespace {

bool IsWorn(EquipLabel piece) {
    for (const CharacterInfo& member : Game().playerInfo)
        for (int slot = 0; slot < static_cast<int>(EquipParts::Max); ++slot)
            if (Row(StartingPiece(member, static_cast<EquipParts>(slot))).EquipCategory == Row(piece).EquipCategory)
                return true;
    return false;
}

// How many times its price the player wants to own before buying it; 0 for a book that teaches nothing new.
int Hesitation(const db::Book& book) {
    const auto isNew = [](auto label) { return label && MBook::GetRecipe(label) == 0; };
    if (std::ranges::any_of(book.Parts, isNew)) return 1;
    if (std::ranges::none_of(book.Equip, isNew)) return 0;
    return IsWorn(book.Equip[0]) || Row(book.Equip[0]).EquipCategory >= EquipCategoryLabel::EQUIP_CATEGORY_COOK ? 2
                                                                                                                : 12;
}

}  // namespace

std::map<int, std::map<SkillLabel, int>> Lessons() {
    std::map<int, std::map<SkillLabel, int>> lessons;
    for (int budget = Game().mony / 3;;) {
        std::tuple cheapest(budget + 1, 0, SkillLabel::NONE, 0);
        for (int no = 0; const CharacterInfo& member : Game().playerInfo) {
            for (const SkillLabel skill : Row(member.saveParam.mainJob).Skill) {
                const SkillLvInfo* learned = MCharaParam::GetSkillInfo(member, skill);
                const bool isPlanned = lessons.contains(no) && lessons[no].contains(skill);
                const int level = isPlanned ? lessons[no][skill] : learned ? learned->lv : 0;
                if (level < Row(skill).SkillLvMax)
                    cheapest = std::min(cheapest, {At(Row(skill).UpgradeCost, level), no, skill, level + 1});
            }
            ++no;
        }
        const auto [price, no, skill, level] = cheapest;
        if (!skill) return lessons;
        lessons[no][skill] = level;
        budget -= price;
    }
}

int PriceOfWishes() {
    int price = 0;
    for (const CharacterInfo& member : Game().playerInfo)
        for (const SkillLabel skill : Row(member.saveParam.mainJob).Skill) {
            const SkillLvInfo* learned = MCharaParam::GetSkillInfo(member, skill);
            if (const int level = learned ? learned->lv : 0; level < Row(skill).SkillLvMax)
                price += At(Row(skill).UpgradeCost, level);
        }
    ForEachLabel<BookLabel>([&](BookLabel book) {
        if (MFunc::IfFlagParam(Row(book)) && Hesitation(Row(book)) > 0) price += Row(book).Price;
    });
    return price;
}

BookLabel NextBook() {
    std::pair best(Game().mony + 1, BookLabel::NONE);
    ForEachLabel<BookLabel>([&](BookLabel label) {
        const db::Book& book = Row(label);
        if (book.Price > 0 && MFunc::IfFlagParam(book) && Hesitation(book) > 0)
            best = std::min(best, {book.Price * Hesitation(book), label});
    });
    return best.second;
}

std::map<ItemLabel, int> Supplies() {
    using enum ItemLabel;
    const auto isSold = [](ItemLabel item) { return Row(item).BuyPrice > 0 && MFunc::IfFlagParam(Row(item)); };
    std::map<ItemLabel, int> wanted{{isSold(ITEM_HEAL_BOTTLE_M) ? ITEM_HEAL_BOTTLE_M : ITEM_HEAL_BOTTLE_S, 6},
                                    {isSold(ITEM_MANA_BOTTLE_M) ? ITEM_MANA_BOTTLE_M : ITEM_MANA_BOTTLE_S, 14},
                                    {ITEM_REVIVAL_POTION, 4}};
    for (const Want& want : Wants())
        if (want.item && isSold(want.item)) wanted[want.item] += want.count;

    std::map<ItemLabel, int> supplies;
    int budget = Game().mony / 5;
    for (int round = 1; round <= 20; ++round)
        for (const auto& [item, count] : wanted)
            if (MItem::GetInfo(item).have < round && round <= count && Row(item).BuyPrice <= budget) {
                ++supplies[item];
                budget -= Row(item).BuyPrice;
            }
    return supplies;
}

ArenaLeagueLabel NextMatch() {
    const auto& won = Game().arenaClear;
    const auto match = static_cast<ArenaLeagueLabel>(std::find(won.begin() + 1, won.end(), 0) - won.begin());
    if (match == ArenaLeagueLabel::Num || !MFunc::IfFlagParam(Row(Row(match).ArenaLabel)))
        return ArenaLeagueLabel::NONE;
    return Row(match).EnemyLv + 2 <= PartyLevel() ? match : ArenaLeagueLabel::NONE;
}

bool CanRaisePrices() {
    if (Game().shopRank == ShopRankLabel::RANK_10) return true;
    const db::ShopRank& next = Row(static_cast<ShopRankLabel>(Game().shopRank + 1));
    return 1.0 * Game().happyPoint / next.HappyPoint > 1.0 * Game().rankMony / next.Sales;
}

}  // namespace Plans
