#include "player/acts/smithy.h"

#include <algorithm>

#include "blacksmith/frame/town_02_controller.h"
#include "catalog/categories.h"
#include "engine/base/at.h"
#include "player/plans/party.h"
#include "player/plans/work.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Parts.h"
#include "tables/Rune.h"

using Rules::Row;

namespace {

bool IsIn(eTown02State state) { return Town_02_Controller::Find() && Town_02_Controller::I()->GetState() == state; }

// The tab and the category button that list a piece.
std::pair<int, int> PlaceInCatalog(EquipLabel piece) {
    for (int tab = 0; tab < std::ssize(Catalog::equipTabs); ++tab) {
        const auto& categories = Catalog::equipTabs[tab].categories;
        for (int category = 1; category < std::ssize(categories); ++category)
            if (categories[category].Admits(Row(piece).EquipCategory)) return {tab, category};
    }
    return {};
}

void CraftRow(Session& session, const std::string& name, int count) {
    session.Choose(session.RowNamed("Recipes", name), [&] { return session.CanPress("Quantity/Ok"); });
    session.SetQuantity(count);
    session.Press("Quantity/Ok");
}

}  // namespace

void Craft(Session& session) {
    const Plans::Work work = Plans::PlanWork(0);
    if (work.parts.empty() && work.pieces.empty()) return;
    session.Press("Service0");
    if (!Session::Game().filterEnableTown02Create) session.Press("Recipes/Filter");
    for (const auto& [parts, count] : work.parts) CraftRow(session, Row(parts).PartsName.Text(), count);
    std::pair shown(-1, 0);
    for (const auto& [piece, count] : work.pieces) {
        const auto place = PlaceInCatalog(piece);
        if (place.first != shown.first) session.Press(fmt::format("Recipes/Tab{}", place.first + 1));
        if (std::exchange(shown, place) != place) session.Press(fmt::format("Recipes/Categories/{}", place.second));
        CraftRow(session, Row(piece).EquipName.Text(), count);
    }
    session.Back();
}

void OpenShop(Session& session) {
    session.Press("Service2");
    session.PressIfPossible("Action2");  // take everything back
    session.PressIfPossible("Action0");  // fill automatically
    session.Tap("Action3");
    session.Tap("Dialog/Set2/Button1");
    session.WaitUntil([] { return IsIn(eTown02State::OPEN); }, "the shop to open");
    for (int taps = 0; IsIn(eTown02State::OPEN) || IsIn(eTown02State::REPORT); ++taps) {
        session.Pause(3);
        if (taps < 4 && session.controls.input.IsGateOpen()) session.Look(fmt::format("Day{}", taps));
        session.TapAt({0, -200});
    }
    session.WaitUntil([] { return !IsIn(eTown02State::DAY_CHANGE); }, "the next day");
    session.Proceed();
}

void SetRunes(Session& session) {
    const auto showsList = [&] { return session.CanPress("Choices/ListRow"); };
    bool isOpen = false;
    for (const CharacterInfo& member : Session::Game().playerInfo) {
        const RuneLabel rune = Plans::RuneFor(member);
        if (!rune || MItem::GetInfo(rune).have == 0) continue;
        if (!std::exchange(isOpen, true)) {
            session.Press("Service1");
            session.Press("Sub0");
        }
        const auto [tab, category] = PlaceInCatalog(At(member.saveParam.equip, EquipParts::Body).label);
        session.Choose("Slots/Piece", showsList);
        session.Press(fmt::format("Choices/Tab{}", tab));
        session.Press(fmt::format("Choices/Categories/{}", category));
        session.Choose(session.RowNamed("Choices", member.saveParam.sName), std::not_fn(showsList));
        session.Choose("Rune1", showsList);
        session.Choose(session.RowNamed("Choices", Row(rune).RuneName.Text()), std::not_fn(showsList));
        session.Press("Build");
    }
    for (int level = 0; isOpen && level < 2; ++level) session.Back();
}

void BrowseSmithy(Session& session) {
    for (const char* service : {"Service3", "Service4"}) {
        session.Press(service);
        session.Back();
    }
    session.Press("Service1");
    for (const char* service : {"Sub0", "Sub1", "Sub2"}) {
        session.Press(service);
        session.Back();
    }
    session.Back();
}
