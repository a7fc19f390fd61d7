#include "rules/m_koko_item.h"

#include <algorithm>

#include "rules/game.h"

using Rules::Game;

namespace {

template <class Info, class Label>
auto Find(std::vector<Info>& list, Label label) {
    return std::find_if(list.begin(), list.end(), [&](const Info& info) { return info.label == label; });
}

template <class Info, class Label>
const Info* Held(std::vector<Info>& list, Label label) {
    const auto found = Find(list, label);
    return found == list.end() ? nullptr : &*found;
}

template <class Info>
int Add(std::vector<Info>& list, int id, int num) {
    const auto label = static_cast<decltype(Info::label)>(id);
    auto found = Find(list, label);
    if (found == list.end()) {
        if (num < 1) return 0;
        found = list.insert(list.end(), Info{label});
    }
    const int have = static_cast<int>(std::clamp<long long>(0LL + found->have + num, 0, 999));
    found->have = have;
    if (have == 0) list.erase(found);
    return have;
}

}  // namespace

const ItemInfo* MKoKoItem::GetInfo(ItemLabel label) { return Held(Game().kokoItemList, label); }
const EquipInfo* MKoKoItem::GetInfo(EquipLabel label) { return Held(Game().kokoEquipList, label); }
const PartsInfo* MKoKoItem::GetInfo(PartsLabel label) { return Held(Game().kokoPartsList, label); }
const RuneInfo* MKoKoItem::GetInfo(RuneLabel label) { return Held(Game().kokoRuneList, label); }

int MKoKoItem::AddItem(ITEM_TYPE type, int id, int num) {
    if (id == 0) return 0;
    switch (type) {
        case ITEM_TYPE::ITEM:
            return Add(Game().kokoItemList, id, num);
        case ITEM_TYPE::EQUIP:
            return Add(Game().kokoEquipList, id, num);
        case ITEM_TYPE::PARTS:
            return Add(Game().kokoPartsList, id, num);
        case ITEM_TYPE::RUNE:
            return Add(Game().kokoRuneList, id, num);
        default:
            return 0;
    }
}
