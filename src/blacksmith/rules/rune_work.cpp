#include "blacksmith/rules/rune_work.h"

#include <algorithm>

#include "blacksmith/rules/stock.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "tables/Equip.h"
#include "tables/Rune.h"

using namespace Rules;

namespace {

std::array<RuneLabel, 2> RunesOf(const EquipInfo& piece) { return {piece.magic1, piece.magic2}; }

int CountRunes(const EquipInfo& piece) { return (piece.magic1 != RuneLabel::NONE) + (piece.magic2 != RuneLabel::NONE); }

void AddRune(RuneLabel rune, int count) {
    if (rune) MItem::AddItem(ITEM_TYPE::RUNE, rune, count);
}

// Puts another piece where a worn one was.
void Replace(const EquipUpgradeInfo& worn, const EquipInfo& piece) {
    if (worn.chara) MItem::EquipItem(*worn.chara, static_cast<EquipParts>(worn.equipSlot), piece);
}

void TakeOff(const EquipUpgradeInfo& worn) {
    const bool isWeapon = static_cast<EquipParts>(worn.equipSlot) == EquipParts::RHnd;
    Replace(worn, {isWeapon ? EquipLabel::EQUIP_NOWEAPON : EquipLabel::NONE});
}

}  // namespace

std::vector<EquipUpgradeInfo> Runes::Pieces(const Catalog::Category& category) {
    std::vector<EquipUpgradeInfo> pieces;
    for (const EquipInfo& stack : Stock::SpareStacks())
        pieces.push_back({stack, nullptr, static_cast<int>(MItem::GetEquipPlotType(Row(stack.label).EquipCategory))});
    for (const EquipUpgradeInfo& worn : Stock::WornPieces()) pieces.push_back(worn);
    std::erase_if(pieces, [&](const auto& piece) { return !category.Admits(Row(piece.equip.label).EquipCategory); });
    return pieces;
}

std::vector<RuneLabel> Runes::Owned(const Catalog::Category& category) {
    std::vector<RuneLabel> runes;
    ForEachLabel<RuneLabel>([&](RuneLabel rune) {
        if (MItem::GetInfo(rune).have > 0 && category.Admits(Row(rune).RuneCategory)) runes.push_back(rune);
    });
    return runes;
}

bool Runes::Fits(RuneLabel rune, const EquipInfo& piece) {
    const auto& row = Row(rune);
    const auto& equip = Row(piece.label);
    const int category = equip.EquipCategory - 1;
    if (!rune || category < 0 || category >= std::ssize(row.EnchantParts) || !row.EnchantParts[category]) return false;
    return std::ranges::none_of(
        std::array{equip.EnchantMagicAbilityUnique, piece.magic1, piece.magic2},
        [&](RuneLabel other) { return other && Row(other).EnchantMagicCategory == row.EnchantMagicCategory; });
}

void Runes::Dismantle(const EquipUpgradeInfo& piece) {
    Stock::Add(piece.equip, -1);
    for (const RuneLabel rune : RunesOf(piece.equip)) AddRune(rune, 1);
    TakeOff(piece);
    if (piece.chara) MCharaParam::CutPointsToMaxima(*piece.chara);
}

void RuneWork::ChoosePiece(int slot, const EquipUpgradeInfo& piece) {
    m_Pieces[slot] = piece;
    AdjustRunes();
}

void RuneWork::CancelPiece(int slot) {
    std::fill(m_Pieces.begin() + slot, m_Pieces.end(), EquipUpgradeInfo{});
    m_Runes = {};
}

// An empty other place counts as holding the first piece's rune there, even where the player has cancelled it.
bool RuneWork::Accepts(RuneLabel rune, int place) const {
    const int other = 1 - place;
    return Runes::Fits(rune, {Target().label, 0, m_Runes[other] ? m_Runes[other] : RunesOf(Piece(0))[other]});
}

EquipInfo RuneWork::Result() const {
    EquipInfo result{Target().label, 0, Target().magic1, Target().magic2};
    if (!result.magic1 && Runes::Fits(m_Runes[0], result)) result.magic1 = m_Runes[0];
    if (!result.magic2 && Runes::Fits(m_Runes[1], result)) result.magic2 = m_Runes[1];
    return result;
}

bool RuneWork::CanCommit() const {
    const EquipInfo result = Result();
    return Piece(0).label && !result.Equals(Target()) && (Stock::Room(result) > 0 || result.Equals(Piece(0)));
}

EquipInfo RuneWork::Commit() {
    if (!CanCommit()) return {};
    const EquipInfo result = Result();
    for (const EquipUpgradeInfo& piece : m_Pieces) Stock::Add(piece.equip, -1);
    SettleRunes(result);
    Stock::Add(result, 1);
    SettleWearers(result);
    for (const EquipUpgradeInfo& piece : m_Pieces)
        if (piece.chara) MCharaParam::CutPointsToMaxima(*piece.chara);
    MTrophy::AddParam(TrophyTableLabel::TROPHY_TABLE_M7SHOP_25, CountRunes(result) - CountRunes(Target()));
    CancelPiece(0);
    return result;
}

bool RuneUpgrade::IsSlotOpen(int) const { return MItem::GetMagicEqipNum() < GlobalDefine::MAGIC_ITEM_MAX; }

// Runes chosen for an earlier piece stay where they fit this one.
void RuneUpgrade::AdjustRunes() {
    for (const int place : {0, 1})
        if (FixedRune(place)) m_Runes[place] = RuneLabel::NONE;
    for (const int place : {0, 1})
        if (!Accepts(m_Runes[place], place)) m_Runes[place] = RuneLabel::NONE;
}

void RuneUpgrade::SettleRunes(const EquipInfo& result) const {
    for (const int place : {0, 1})
        if (!FixedRune(place)) AddRune(RunesOf(result)[place], -1);
}

void RuneUpgrade::SettleWearers(const EquipInfo& result) const { Replace(m_Pieces[0], result); }

bool RuneTransfer::IsSlotOpen(int slot) const {
    return (slot == Source ? MItem::GetMagicEqipNum() : MItem::GetTransferEqipNum()) > 0;
}

bool RuneTransfer::Lists(int slot, const EquipInfo& piece) const {
    return MItem::IsMagicEquip(piece) == (slot == Source);
}

void RuneTransfer::AdjustRunes() { m_Runes = RunesOf(Piece(Source)); }

EquipInfo RuneTransfer::Result() const {
    EquipInfo result = RuneWork::Result();
    if (!result.magic1) std::swap(result.magic1, result.magic2);
    return result;
}

// A rune that only moves never passes through the inventory, whose cap could swallow it.
void RuneTransfer::SettleRunes(const EquipInfo& result) const {
    auto left = RunesOf(Piece(Source));
    for (const RuneLabel placed : RunesOf(result)) {
        if (const auto moved = std::ranges::find(left, placed); moved != left.end())
            *moved = RuneLabel::NONE;
        else
            AddRune(placed, -1);
    }
    for (const RuneLabel rune : left) AddRune(rune, 1);
}

void RuneTransfer::SettleWearers(const EquipInfo& result) const {
    const EquipUpgradeInfo &source = m_Pieces[Source], &destination = m_Pieces[Destination];
    const auto mayWear = [&](const EquipUpgradeInfo& worn) {
        return worn.chara && MItem::CheckEquipType(*worn.chara, result.label);
    };
    if (!destination.chara && source.equipSlot == destination.equipSlot && mayWear(source))
        return Replace(source, result);
    TakeOff(source);
    if (mayWear(destination))
        Replace(destination, result);
    else
        TakeOff(destination);
}
