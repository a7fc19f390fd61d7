#include "catalog/categories.h"
#include "debug/rules/debug_rows.h"
#include "engine/base/text/fields.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"

using namespace Rules;

namespace {

const std::array<std::string, 4> countCaptions{"99", "+1", "-1", "0"};

DebugRow FlagRow(FlagLabel label) {
    const auto text = [label] { return std::to_string(MFunc::GetFlagParam(label)); };
    const auto press = [label](int button) {
        const int value = MFunc::GetFlagParam(label);
        MFunc::SetFlagParam(label, std::array{99, value + 1, value - 1, 0}[button]);
    };
    return {std::string(NameOf(label)), DebugRow::Value{countCaptions, text, press}};
}

// A reserved row has no name and shows its label.
template <class Label>
DebugRow OwnedRow(ITEM_TYPE type, Label label, const qLanguageText& name) {
    const auto text = [label] { return std::to_string(MItem::GetInfo(label).have); };
    const auto press = [type, label](int button) { MItem::AddItem(type, label, std::array{99, 1, -1, -99}[button]); };
    return {name.ja.empty() ? std::string(NameOf(label)) : name.ja, DebugRow::Value{countCaptions, text, press}};
}

template <class Label, class TableRow>
std::vector<DebugRow> OwnedRows(ITEM_TYPE type, qLanguageText TableRow::* name) {
    std::vector<DebugRow> rows;
    ForEachLabel<Label>([&](Label label) { rows.push_back(OwnedRow(type, label, Row(label).*name)); });
    return rows;
}

std::vector<DebugRow> EquipRows(const Catalog::Category& category) {
    std::vector<DebugRow> rows;
    ForEachLabel<EquipLabel>([&](EquipLabel label) {
        const db::Equip& row = Row(label);
        if (row.BookID > 0 && category.Admits(row.EquipCategory))
            rows.push_back(OwnedRow(ITEM_TYPE::EQUIP, label, row.EquipName));
    });
    return rows;
}

}  // namespace

std::vector<DebugRow> DebugRows::Flags(int tab) {
    std::vector<DebugRow> rows;
    ForEachLabel<FlagLabel>([&](FlagLabel label) {
        if ((label - 1) / flagsPerTab == tab) rows.push_back(FlagRow(label));
    });
    return rows;
}

std::vector<DebugRow> DebugRows::Items(eTabType tab) {
    switch (tab) {
        case eTabType::ITEM:
            return OwnedRows<ItemLabel>(ITEM_TYPE::ITEM, &db::Item::ItemName);
        case eTabType::PARTS:
            return OwnedRows<PartsLabel>(ITEM_TYPE::PARTS, &db::Parts::PartsName);
        case eTabType::WEAPON:
            return EquipRows(Catalog::weapons[0]);
        case eTabType::ARMOR:
            return EquipRows(Catalog::armour[0]);
        case eTabType::NOTEQUIP:
            return EquipRows(Catalog::goods[0]);
        case eTabType::RUNE:
            return OwnedRows<RuneLabel>(ITEM_TYPE::RUNE, &db::Rune::RuneName);
    }
    return {};
}

std::vector<DebugRow> DebugRows::Treasures() {
    std::vector<DebugRow> rows;
    ForEachLabel<TreasureLabel>([&](TreasureLabel label) {
        const auto chosen = [label] { return Game().treasureOpenFlag[label] ? 1 : 0; };
        const auto press = [label](int choice) { Game().treasureOpenFlag[label] = choice == 1; };
        rows.push_back({std::string(NameOf(label)), DebugRow::Choice{{"未取得", "取得済"}, chosen, press}});
    });
    return rows;
}
