#include "saving/mend.h"

#include <algorithm>

#include "rules/growth.h"
#include "state/save_slot.h"

namespace {

constexpr int mostOwned = 999;  // above every cap of the bag; the rules apply their own at the next change

void Bound(int& value, int least, int most) { value = std::clamp(value, least, most); }

void MendMember(CharacterSaveParam& member) {
    auto& rightHand = member.equip[static_cast<std::size_t>(EquipParts::RHnd)].label;
    if (rightHand == EquipLabel::NONE) rightHand = EquipLabel::EQUIP_NOWEAPON;
    Bound(member.lv, 1, Rules::LevelMax);
    Bound(member.gen, 0, 1);
    for (int& tomes : member.boostItemNum) Bound(tomes, 0, GlobalDefine::BOOST_ITEM_USE_MAX);
    for (const auto& skill : member.skillList) Bound(skill->lv, 0, Rules::LevelMax);
}

// Each member must have a place of its own in the formation.
void MendParty(std::array<CharacterSaveParam, 5>& party) {
    std::ranges::for_each(party, MendMember);
    if (std::ranges::is_permutation(party, std::array{0, 1, 2, 3, 4}, {}, &CharacterSaveParam::fID)) return;
    for (int place = 0; auto& member : party) member.fID = place++;
}

// An entry's label is its index: with another one, that thing could never be gained again.
template <class Entries>
void MendLabels(Entries& entries) {
    for (int index = 0; auto& entry : entries) entry.label = static_cast<decltype(entry.label)>(index++);
}

template <class Entries>
void MendCounts(Entries& entries) {
    for (auto& entry : entries) Bound(entry.have, 0, mostOwned);
}

void MendBag(SaveSlotData& data) {
    const auto mendLabels = [](auto&... lists) { (MendLabels(lists), ...); };
    const auto mendCounts = [](auto&... lists) { (MendCounts(lists), ...); };
    mendLabels(data.itemList, data.partsList, data.runeList, data.proficiencyList);
    mendCounts(data.itemList, data.partsList, data.runeList, data.equipList);
    mendCounts(data.kokoItemList, data.kokoPartsList, data.kokoRuneList, data.kokoEquipList);
    for (auto& shelf : data.registerList) {
        if (shelf.pricePer < 1) shelf.pricePer = 100;
        Bound(shelf.registNum, 0, mostOwned);
    }
}

}  // namespace

void Mend(SaveSlotData& data) {
    MendParty(data.playerSaveParam);
    MendBag(data);
    Bound(data.mony, 0, GlobalDefine::MONY_MAX);
    Bound(data.rankMony, 0, GlobalDefine::RANK_MONY_MAX);
    Bound(data.arenaPoint, 0, GlobalDefine::ARENA_POINT_MAX);
    Bound(data.arenaNum, 0, GlobalDefine::ARENA_NUM_MAX);
    data.shopRank = std::clamp<ShopRankLabel>(data.shopRank, ShopRankLabel::RANK_01, ShopRankLabel::RANK_10);
    if (data.selectFormation == FormationLabel::NONE) data.selectFormation = FormationLabel::FORMATION_01;
    if (data.battleAiType < eAIType::Normal || data.battleAiType >= eAIType::MAX) data.battleAiType = eAIType::Normal;
}
