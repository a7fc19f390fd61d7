#include "rules/m_compare.h"

#include <initializer_list>
#include <utility>

#include "engine/base/text/language.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "rules/prices.h"
#include "tables/ArenaShop.h"
#include "tables/Cook.h"
#include "tables/Equip.h"
#include "tables/Parts.h"

using Rules::Row;

namespace {

template <class T>
int Ascending(const T& r, const T& l) {
    return r > l ? 1 : r < l ? -1 : 0;
}
template <class T>
int Descending(const T& r, const T& l) {
    return Ascending(l, r);
}

// The first result that is not a tie.
int First(std::initializer_list<int> orders) {
    for (const int order : orders)
        if (order != 0) return order;
    return 0;
}

int ListID(PartsLabel r, PartsLabel l) { return Ascending(Row(r).ListID, Row(l).ListID); }

// The order of names in the current language; without one all are equal.
template <class Label>
int Name(Label r, Label l) {
    switch (CurrentLanguage()) {
        case Language::JP:
            return Ascending(Row(r).SortID_jp, Row(l).SortID_jp);
        case Language::EN:
            return Ascending(Row(r).SortID_en, Row(l).SortID_en);
        default:
            return 0;
    }
}

int Wearer(const EquipUpgradeInfo& r, const EquipUpgradeInfo& l) {
    return Ascending(r.chara ? r.chara->dID : -1, l.chara ? l.chara->dID : -1);
}

// A piece's runes, fixed and set, without gaps; the first two count.
std::pair<RuneLabel, RuneLabel> Runes(const EquipInfo& piece) {
    const auto& fixed = Row(piece.label).EnchantMagicAbility;
    std::array<RuneLabel, 4> found{};
    std::size_t count = 0;
    for (const RuneLabel rune : {fixed[0], fixed[1], piece.magic1, piece.magic2})
        if (rune) found[count++] = rune;
    return {found[0], found[1]};
}

}  // namespace

namespace MCompare {

int BookParts(const PartsLabel& r, const PartsLabel& l) { return ListID(r, l); }
int PartsName(const PartsLabel& r, const PartsLabel& l) { return Name(r, l); }
int ItemInfo(const ::ItemInfo& r, const ::ItemInfo& l) { return Ascending(r.label, l.label); }
int PartsInfo(const ::PartsInfo& r, const ::PartsInfo& l) { return ListID(r.label, l.label); }
int RuneInfo(const ::RuneInfo& r, const ::RuneInfo& l) { return Ascending(r.label, l.label); }
int RuneInfoRea(const db::Rune& r, const db::Rune& l) { return Ascending(r.Rare, l.Rare); }
int ShopCook(const CookLabel& r, const CookLabel& l) { return Descending(Row(r).Price, Row(l).Price); }
int EnemyLabel(const ::EnemyLabel& r, const ::EnemyLabel& l) { return Ascending(r, l); }

int EnemyDropInfo(const ::EnemyDropInfo& r, const ::EnemyDropInfo& l) {
    const auto kind = [](const ::EnemyDropInfo& drop) { return drop.item ? 0 : drop.parts ? 1 : 2; };
    return First({Ascending(kind(r), kind(l)), Ascending(r.item, l.item), Ascending(r.parts, l.parts),
                  Ascending(r.rune, l.rune)});
}

int ItemListInfoID(const ItemListInfo& r, const ItemListInfo& l) {
    if (r.equip.label && l.equip.label) return EquipInfoID(r.equip, l.equip);
    return r.parts && l.parts ? ListID(r.parts, l.parts) : 0;
}

int EquipInfo(const ::EquipInfo& r, const ::EquipInfo& l) {
    return First({EquipInfoID(r, l), r.label == l.label ? Ascending(Runes(r), Runes(l)) : 0});
}
int EquipInfoID(const ::EquipInfo& r, const ::EquipInfo& l) { return Ascending(r.label, l.label); }
int EquipInfoName(const ::EquipInfo& r, const ::EquipInfo& l) { return Name(r.label, l.label); }
int EquipInfoOwned(const ::EquipInfo& r, const ::EquipInfo& l) {
    return First({Ascending(r.have, l.have), EquipInfoID(r, l)});
}
int EquipInfoNeed(const ::EquipInfo& r, const ::EquipInfo& l) {
    return First({Ascending(MItem::GetEquipDemand(r, 100), MItem::GetEquipDemand(l, 100)), EquipInfoID(r, l)});
}
int EquipInfoPrice(const ::EquipInfo& r, const ::EquipInfo& l) {
    return First({Ascending(MItem::GetEquipPrice(r, 100), MItem::GetEquipPrice(l, 100)), EquipInfoID(r, l)});
}

int RecipeAutoSet(const ::EquipInfo& r, const ::EquipInfo& l) {
    return Descending(GetRecipeAutoSetPoint(r), GetRecipeAutoSetPoint(l));
}
int GetRecipeAutoSetPoint(const ::EquipInfo& piece) {
    return Rules::ShelfPoints(MItem::GetEquipDemand(piece, 100), MItem::SubEquipHave(piece),
                              MItem::GetEquipPrice(piece, 100));
}

int EquipUpgradeInfoID(const EquipUpgradeInfo& r, const EquipUpgradeInfo& l) {
    return First({EquipInfoID(r.equip, l.equip), Wearer(r, l)});
}
int EquipUpgradeInfoName(const EquipUpgradeInfo& r, const EquipUpgradeInfo& l) {
    return First({EquipInfoName(r.equip, l.equip), Wearer(r, l)});
}
int EquipUpgradeInfoOwned(const EquipUpgradeInfo& r, const EquipUpgradeInfo& l) {
    const auto have = [](const EquipUpgradeInfo& row) { return MItem::GetInfo(row.equip).have; };
    return First({Ascending(have(r), have(l)), EquipInfoID(r.equip, l.equip), Wearer(r, l)});
}

int DungeonParts(const DungeonDialogInfo& r, const DungeonDialogInfo& l) { return ListID(r.parts, l.parts); }
int DungeonEnemy(const DungeonDialogInfo& r, const DungeonDialogInfo& l) { return Ascending(r.enemy, l.enemy); }
int DungeonSkip(const DungeonSkipInfo& r, const DungeonSkipInfo& l) { return ListID(r.parts, l.parts); }

int Quest(const QuestInfo& r, const QuestInfo& l) {
    return First({Descending(r.state, l.state), Descending(r.clear_check, l.clear_check),
                  Descending(r.event_type, l.event_type), Ascending(r.quest_no, l.quest_no)});
}

int ShopRune(const ShopInfo& r, const ShopInfo& l) { return Ascending(r.rune, l.rune); }
int ShopParts(const ShopInfo& r, const ShopInfo& l) { return ListID(r.parts, l.parts); }
int ShopEquipID(const ShopInfo& r, const ShopInfo& l) {
    return r.equip.label && l.equip.label ? EquipInfoID(r.equip, l.equip) : 0;
}
int ArenaShopParts(const ArenaShopLabel& r, const ArenaShopLabel& l) {
    const auto parts = [](ArenaShopLabel row) { return static_cast<PartsLabel>(Row(row).ExchangeID); };
    return ListID(parts(r), parts(l));
}

int SkillInfoID(const SkillLvInfo& r, const SkillLvInfo& l) { return Ascending(r.label, l.label); }

int AITargetInfo(const ::AITargetInfo& r, const ::AITargetInfo& l) { return Descending(r.Par, l.Par); }
int AITargetInfoScore(const ::AITargetInfo& r, const ::AITargetInfo& l) {
    return First({Descending(r.Score1, l.Score1), Descending(r.Score2, l.Score2), Ascending(r.Cost, l.Cost)});
}
int AITargetInfoCost(const ::AITargetInfo& r, const ::AITargetInfo& l) {
    return First({Descending(r.Score1, l.Score1), Descending(r.Score3, l.Score3), Ascending(r.Cost, l.Cost)});
}
int AITargetInfoKill(const ::AITargetInfo& r, const ::AITargetInfo& l) { return AITargetInfoCost(r, l); }

int CharaSortPointMin(const CharacterHealInfo& r, const CharacterHealInfo& l) {
    return Ascending(r.usePoint, l.usePoint);
}
int CharaSortPointMax(const CharacterHealInfo& r, const CharacterHealInfo& l) { return CharaSortPointMin(l, r); }

}  // namespace MCompare
