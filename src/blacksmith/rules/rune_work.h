#pragma once

#include <array>
#include <vector>

#include "catalog/tab.h"
#include "rules/list_rows.h"

namespace Runes {

// Every spare stack and every worn piece of a category, unsorted. A stack's equipSlot is where it would be worn.
std::vector<EquipUpgradeInfo> Pieces(const Catalog::Category& category);
std::vector<RuneLabel> Owned(const Catalog::Category& category);

// Whether the piece's category takes the rune, and no rune on it, the unique one included, is of the same kind.
bool Fits(RuneLabel rune, const EquipInfo& piece);

// Destroys the piece and returns its runes to the inventory, as far as there is room.
void Dismantle(const EquipUpgradeInfo& piece);

}  // namespace Runes

// The player's choices for making a piece with new runes. Nothing in the game changes before Commit.
class RuneWork {
public:
    virtual ~RuneWork() = default;

    // The slots are filled in order; the piece in the last one receives the runes.
    int SlotCount() const { return static_cast<int>(m_Pieces.size()); }
    const EquipInfo& Piece(int slot) const { return m_Pieces[slot].equip; }  // NONE while it is empty
    const EquipInfo& Target() const { return m_Pieces.back().equip; }
    virtual bool IsSlotOpen(int slot) const = 0;
    virtual bool Lists(int slot, const EquipInfo& piece) const = 0;  // appears in the slot's list
    virtual bool Takes(const EquipInfo& piece) const = 0;            // a listed piece may be chosen
    void ChoosePiece(int slot, const EquipUpgradeInfo& piece);
    void CancelPiece(int slot);  // with the later slots and the chosen runes

    // The target has two rune places, 0 and 1.
    RuneLabel FixedRune(int place) const { return place == 0 ? Target().magic1 : Target().magic2; }
    RuneLabel ChosenRune(int place) const { return m_Runes[place]; }
    bool Accepts(RuneLabel rune, int place) const;
    void ChooseRune(int place, RuneLabel rune) { m_Runes[place] = rune; }  // NONE cancels

    // False also while the new piece would not fit its stack, where it would be lost.
    bool CanCommit() const;
    EquipInfo Commit();  // starts afresh and returns the finished piece

protected:
    explicit RuneWork(int slots) : m_Pieces(slots) {}

    virtual void AdjustRunes() = 0;  // after a piece was chosen
    virtual EquipInfo Result() const;
    virtual void SettleRunes(const EquipInfo& result) const = 0;  // with the inventory
    virtual void SettleWearers(const EquipInfo& result) const = 0;

    std::vector<EquipUpgradeInfo> m_Pieces;
    std::array<RuneLabel, 2> m_Runes{};
};

// Sets runes from the inventory into the free places of one piece.
class RuneUpgrade final : public RuneWork {
public:
    RuneUpgrade() : RuneWork(1) {}

    bool IsSlotOpen(int slot) const override;
    bool Lists(int, const EquipInfo&) const override { return true; }
    bool Takes(const EquipInfo& piece) const override { return !piece.magic1 || !piece.magic2; }

private:
    void AdjustRunes() override;
    void SettleRunes(const EquipInfo& result) const override;
    void SettleWearers(const EquipInfo& result) const override;
};

// Moves the runes of a source piece, which is used up, to a piece without any. Those that stay behind return to the
// inventory.
class RuneTransfer final : public RuneWork {
public:
    enum Slot { Source, Destination };

    RuneTransfer() : RuneWork(2) {}

    bool IsSlotOpen(int slot) const override;
    bool Lists(int slot, const EquipInfo& piece) const override;
    bool Takes(const EquipInfo&) const override { return true; }

private:
    void AdjustRunes() override;
    EquipInfo Result() const override;
    void SettleRunes(const EquipInfo& result) const override;
    void SettleWearers(const EquipInfo& result) const override;
};
