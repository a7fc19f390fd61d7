#include "player/acts/runes.h"

#include <algorithm>

#include "blacksmith/rules/rune_work.h"
#include "blacksmith/rules/stock.h"
#include "engine/base/at.h"
#include "player/acts/smithy.h"
#include "player/plans/party.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_compare.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Rune.h"

using Rules::Row;

namespace {

const EquipInfo& Worn(const CharacterInfo& member, EquipParts slot) { return At(member.saveParam.equip, slot); }
bool ShowsChoices(const Session& session) { return session.CanPress("Choices/Categories/0"); }

void OpenRuneWork(Session& session, const char* work) {
    session.Press("Service1");
    session.Press(work);
}

void LeaveRuneWork(Session& session) {
    for (int level = 0; level < 2; ++level) session.Back();
}

void ChooseWorn(Session& session, const CharacterInfo& member, EquipParts slot) {
    session.Choose("Slots/Piece", [&] { return ShowsChoices(session); });
    ShowKind(session, "Choices", Worn(member, slot).label);
    session.Choose(session.RowNamed("Choices", member.saveParam.sName), [&] { return !ShowsChoices(session); });
}

// In a list of pieces with runes, where others may have the same name.
Object& RowOfSpare(Session& session, const std::string& list, const EquipInfo& piece) {
    auto rows = Runes::Pieces(ShowKind(session, list, piece.label));
    std::erase_if(rows, [](const EquipUpgradeInfo& row) { return !MItem::IsMagicEquip(row.equip); });
    Rules::SortByKey(rows, 0, MCompare::ordersUpgradeEquip);
    const auto row =
        std::ranges::find_if(rows, [&](const auto& each) { return !each.chara && each.equip.Equals(piece); });
    return session.RowAt(list, static_cast<int>(row - rows.begin()));
}

void Dismantle(Session& session, const EquipInfo& piece) {
    const int pieces = Stock::Count(piece), runes = MItem::GetInfo(piece.magic1).have;
    OpenRuneWork(session, "Sub1");
    session.Choose(RowOfSpare(session, "Pieces", piece), [&] { return Stock::Count(piece) != pieces; });
    session.Confirm("dismantle a piece",
                    Stock::Count(piece) == pieces - 1 && MItem::GetInfo(piece.magic1).have == runes + 1);
    LeaveRuneWork(session);
}

void MoveRune(Session& session, const EquipInfo& source, const CharacterInfo& member, EquipParts slot) {
    const int pieces = Stock::Count(source);
    OpenRuneWork(session, "Sub2");
    session.Choose("Slots/Source", [&] { return ShowsChoices(session); });
    session.Choose(RowOfSpare(session, "Choices", source), [&] { return !ShowsChoices(session); });
    ChooseWorn(session, member, slot);
    session.Press("Build");
    session.Confirm("move a rune", Worn(member, slot).magic1 == source.magic1 && Stock::Count(source) == pieces - 1);
    LeaveRuneWork(session);
}

void SetRune(Session& session, const CharacterInfo& member, EquipParts slot, RuneLabel rune) {
    const int owned = MItem::GetInfo(rune).have;
    ChooseWorn(session, member, slot);
    session.Choose("Rune1", [&] { return ShowsChoices(session); });
    session.Choose(session.RowNamed("Choices", Row(rune).RuneName.Text()), [&] { return !ShowsChoices(session); });
    session.Press("Build");
    session.Confirm("set a rune", Worn(member, slot).magic1 == rune && MItem::GetInfo(rune).have == owned - 1);
}

// Moves the runes of one spare piece to a better one that somebody wears. Returns whether there was any.
bool RescueOne(Session& session) {
    for (const EquipInfo& piece : Stock::SpareStacks()) {
        if (!piece.magic1) continue;
        if (session.IsDue("dismantle a piece") && !session.IsDue("move a rune")) return Dismantle(session, piece), true;
        for (const EquipParts slot : Plans::runedSlots)
            for (const CharacterInfo& member : Session::Game().playerInfo) {
                const EquipInfo& worn = Worn(member, slot);
                if (worn.label <= piece.label || worn.magic1 || !Runes::Fits(piece.magic1, worn)) continue;
                if (Row(worn.label).EquipCategory != Row(piece.label).EquipCategory) continue;
                if (Plans::RuneToSet(member, slot) && !session.IsNew("move a rune")) continue;  // one is in the bag
                return MoveRune(session, piece, member, slot), true;
            }
    }
    return false;
}

}  // namespace

void SetRunes(Session& session) {
    bool isOpen = false;
    for (const EquipParts slot : Plans::runedSlots)
        for (const CharacterInfo& member : Session::Game().playerInfo)
            if (const RuneLabel rune = Plans::RuneToSet(member, slot)) {
                if (!std::exchange(isOpen, true)) OpenRuneWork(session, "Sub0");
                SetRune(session, member, slot, rune);
            }
    if (isOpen) LeaveRuneWork(session);
}

void RescueRunes(Session& session) {
    while (RescueOne(session)) continue;
}
