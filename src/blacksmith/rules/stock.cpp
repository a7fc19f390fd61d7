/*
 * Reads the equipment list and the members' slots anew on each call and changes stacks through
 * MItem, so there is no count here that could fall out of step.
 */
#include "blacksmith/rules/stock.h"

#include <algorithm>

#include "rules/game.h"
#include "rules/m_item.h"

namespace Stock {

std::vector<EquipUpgradeInfo> WornPieces() {
    std::vector<EquipUpgradeInfo> worn;
    for (CharacterInfo& member : Rules::Game().playerInfo) {
        const auto& slots = member.saveParam.equip;
        // The member and the slot are kept with the piece so that its wearer can be found again.
        for (int slot = 0; slot < std::ssize(slots); ++slot)
            if (slots[slot].label > EquipLabel::EQUIP_NOWEAPON) worn.push_back({slots[slot], &member, slot});
    }
    return worn;
}

std::vector<EquipInfo> SpareStacks() {
    const auto worn = WornPieces();
    std::vector<EquipInfo> stacks;
    for (const EquipInfo& stack : Rules::Game().equipList) {
        const auto isOfStack = [&](const EquipUpgradeInfo& piece) { return piece.equip.Equals(stack); };
        // The stack's count includes worn pieces, so it must exceed the number of wearers. With 3
        // in the stack and 2 worn, one is spare; with 2 and 2 the stack is left out.
        if (stack.label && stack.have > std::ranges::count_if(worn, isOfStack)) stacks.push_back(stack);
    }
    return stacks;
}

int Count(const EquipInfo& piece) { return MItem::GetInfo(piece).have; }

int Room(const EquipInfo& piece) { return MItem::GetItemHaveMax(ITEM_TYPE::EQUIP) - Count(piece); }

void Add(const EquipInfo& piece, int count) {
    if (count != 0) MItem::AddItem(ITEM_TYPE::EQUIP, piece.label, count, &piece);
}

}  // namespace Stock
