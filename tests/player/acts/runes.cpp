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
#include "tables/Rune.h"

using Rules::Row;

namespace {

const EquipInfo& ArmourOf(const CharacterInfo& member) { return At(member.saveParam.equip, EquipParts::Body); }
bool ShowsChoices(const Session& session) { return session.CanPress("Choices/Categories/0"); }

void OpenRuneWork(Session& session, const char* work) {
    session.Press("Service1");
    session.Press(work);
}

void LeaveRuneWork(Session& session) {
    for (int level = 0; level < 2; ++level) session.Back();
}

void ChooseWornArmour(Session& session, const CharacterInfo& member) {
    session.Choose("Slots/Piece", [&] { return ShowsChoices(session); });
    ShowKind(session, "Choices", ArmourOf(member).label);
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

void MoveRune(Session& session, const EquipInfo& source, const CharacterInfo& member) {
    const int pieces = Stock::Count(source);
    OpenRuneWork(session, "Sub2");
    session.Choose("Slots/Source", [&] { return ShowsChoices(session); });
    session.Choose(RowOfSpare(session, "Choices", source), [&] { return !ShowsChoices(session); });
    ChooseWornArmour(session, member);
    session.Press("Build");
    session.Confirm("move a rune", ArmourOf(member).magic1 == source.magic1 && Stock::Count(source) == pieces - 1);
    LeaveRuneWork(session);
}

}  // namespace

void SetRunes(Session& session) {
    bool isOpen = false;
    for (const CharacterInfo& member : Session::Game().playerInfo) {
        const RuneLabel rune = Plans::RuneFor(member);
        const int owned = rune ? MItem::GetInfo(rune).have : 0;
        if (owned == 0) continue;
        if (!std::exchange(isOpen, true)) OpenRuneWork(session, "Sub0");
        ChooseWornArmour(session, member);
        session.Choose("Rune1", [&] { return ShowsChoices(session); });
        session.Choose(session.RowNamed("Choices", Row(rune).RuneName.Text()), [&] { return !ShowsChoices(session); });
        session.Press("Build");
        session.Confirm("set a rune", ArmourOf(member).magic1 == rune && MItem::GetInfo(rune).have == owned - 1);
    }
    if (isOpen) LeaveRuneWork(session);
}

void RescueRunes(Session& session) {
    const auto& party = Session::Game().playerInfo;
    for (const EquipInfo& piece : Stock::SpareStacks()) {
        if (!piece.magic1) continue;
        const auto heir = std::ranges::find_if(party, [&](const CharacterInfo& member) {
            const EquipInfo& armour = ArmourOf(member);
            return armour.label > piece.label && !armour.magic1 && Runes::Fits(piece.magic1, armour);
        });
        if (session.IsDue("move a rune") && heir != party.end())
            MoveRune(session, piece, *heir);
        else if (session.IsDue("dismantle a piece"))
            Dismantle(session, piece);
    }
}
