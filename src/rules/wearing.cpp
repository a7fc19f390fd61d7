#include <algorithm>

#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "rules/party.h"
#include "rules/weapon_mastery.h"
#include "tables/Equip.h"
#include "tables/EquipCategory.h"

using namespace Rules;

namespace {

EquipInfo& Worn(CharacterInfo& chara, EquipParts slot) { return chara.saveParam.equip[static_cast<std::size_t>(slot)]; }

template <class Counts>
int CountStacks(Counts counts) {
    const auto& list = Game().equipList;
    return static_cast<int>(
        std::count_if(list.begin(), list.end(), [&](const EquipInfo& stack) { return stack.label && counts(stack); }));
}

}  // namespace

namespace MItem {

int GetEquipNum(const EquipInfo& piece) {
    if (!piece.label) return 0;
    int worn = 0;
    for (int no = 0; no < partySize; ++no)
        if (const CharacterInfo* member = MCharaParam::GetForceCharaInfo(no))
            for (const EquipInfo& slot : member->saveParam.equip) worn += slot.Equals(piece);
    return worn;
}

int SubEquipHave(const EquipInfo& piece) {
    const EquipInfo& stack = GetInfo(piece);
    return stack.have - GetEquipNum(stack);
}

int GetMagicEqipNum() {
    return CountStacks([](const EquipInfo& stack) { return IsMagicEquip(stack); });
}
int GetTransferEqipNum() {
    return CountStacks([](const EquipInfo& stack) { return !IsMagicEquip(stack); });
}

bool CheckEquipType(const CharacterInfo& chara, EquipLabel label) {
    const auto& row = Row(label);
    if (!row.EquipLabel) return false;
    const auto job = static_cast<std::size_t>(chara.saveParam.mainJob);
    if (job >= 1 && job <= row.EquipLimit.size() && row.EquipLimit[job - 1]) return true;
    const SkillLabel passive = MasteryOf(row.EquipCategory).passive;
    return passive && MCharaParam::isPassiveSkillEquip(chara, passive);
}

void CheckEquipToRelease(CharacterInfo& chara) {
    for (EquipInfo& piece : chara.saveParam.equip)
        if (piece.label && !CheckEquipType(chara, piece.label)) piece = {};
    if (EquipInfo& weapon = Worn(chara, EquipParts::RHnd); !weapon.label) weapon = {EquipLabel::EQUIP_NOWEAPON};
}

void EquipItem(CharacterInfo& chara, EquipParts slot, const EquipInfo& piece) {
    Worn(chara, slot) = piece;
    EquipInfo& right = Worn(chara, EquipParts::RHnd);
    EquipInfo& left = Worn(chara, EquipParts::LHnd);
    if (!Row(right.label).TwoHand) return;
    if (slot == EquipParts::RHnd) left = {};
    if (slot == EquipParts::LHnd && left.label) right = {EquipLabel::EQUIP_NOWEAPON};
}

SystemStringLabel GetEquipTypeString(EquipLabel label) { return Row(Row(label).EquipCategory).EquipCategoryName; }

eCharacterAnimationType GetEquipAnimationType(EquipCategoryLabel category) {
    switch (category) {
        case EquipCategoryLabel::EQUIP_CATEGORY_BOW:
            return eCharacterAnimationType::bow;
        case EquipCategoryLabel::NONE:
        case EquipCategoryLabel::EQUIP_CATEGORY_GLOVE:
        case EquipCategoryLabel::EQUIP_CATEGORY_SPEAR:
            return eCharacterAnimationType::spear;
        default:
            return eCharacterAnimationType::sword;
    }
}

EquipParts GetEquipPlotType(EquipCategoryLabel category) {
    switch (category) {
        case EquipCategoryLabel::EQUIP_CATEGORY_SHIELD:
            return EquipParts::LHnd;
        case EquipCategoryLabel::EQUIP_CATEGORY_HAT:
        case EquipCategoryLabel::EQUIP_CATEGORY_HELM:
            return EquipParts::Head;
        case EquipCategoryLabel::EQUIP_CATEGORY_CLOTH:
        case EquipCategoryLabel::EQUIP_CATEGORY_ARMOR:
            return EquipParts::Body;
        case EquipCategoryLabel::EQUIP_CATEGORY_SHOES:
        case EquipCategoryLabel::EQUIP_CATEGORY_BOOTS:
            return EquipParts::Foot;
        case EquipCategoryLabel::EQUIP_CATEGORY_ACCESSORY:
            return EquipParts::Acce;
        default:
            return category < EquipCategoryLabel::EQUIP_CATEGORY_SHIELD ? EquipParts::RHnd : EquipParts::Max;
    }
}

}  // namespace MItem
