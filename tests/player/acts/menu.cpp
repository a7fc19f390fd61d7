/*
 * Does the party's upkeep in the menu: equipment, passive skills, potions, tomes, trophies and
 * saves. A MenuVisit holds the way in and out, and most routines call Open only when there is
 * something to do, so an idle call need not enter a page. Choices come from the plans and the
 * menu's rules, and each action is confirmed against the game's data. Saving is verified through
 * the slot's header by IsInSlot.
 */
#include "player/acts/menu.h"

#include <algorithm>
#include <numeric>

#include "engine/base/at.h"
#include "menu/rules/loadout.h"
#include "menu/rules/use.h"
#include "player/acts/menu_visit.h"
#include "player/plans/party.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "rules/party.h"
#include "tables/Item.h"
#include "tables/Skill.h"

using Rules::Member, Rules::partySize, Rules::Row;

namespace {

// The sum of the claim marks, so that one more claim raises it by one.
int TrophiesClaimed() { return std::reduce(Session::Game().trophyGet.begin(), Session::Game().trophyGet.end()); }

void UseItem(Session& session, MenuVisit& menu, ItemLabel item, int member) {
    menu.Open("Items");
    const int owned = MItem::GetInfo(item).have;
    const auto showsTargets = [&] { return session.CanPress("Targets/Cards"); };
    session.Choose(session.RowNamed("Bag", Row(item).ItemName.Text()), showsTargets);
    session.Press(fmt::format("Targets/Card{}", member));
    session.Confirm("use an item", MItem::GetInfo(item).have == owned - 1);
    // The target panel may close by itself after the last piece is used; going back then would
    // leave the page instead.
    if (showsTargets()) session.Back();
}

// The order of the list is the order of preference.
ItemLabel FirstOwned(std::initializer_list<ItemLabel> items) {
    const auto found = std::ranges::find_if(items, [](ItemLabel item) { return MItem::GetInfo(item).have > 0; });
    return found == items.end() ? ItemLabel::NONE : *found;
}

// Looks at revival, then health, then mana, and stops at the first need. A fallen member without a
// revival potion gets NONE, and so does a hurt one without a healing bottle, even if mana is low.
ItemLabel PotionFor(const CharacterInfo& member, double share) {
    using enum ItemLabel;
    if (member.saveParam.hpNow == 0) return FirstOwned({ITEM_REVIVAL_POTION});
    if (Plans::HpShare(member) < share) return FirstOwned({ITEM_HEAL_BOTTLE_M, ITEM_HEAL_BOTTLE_S});
    constexpr int keptForBosses = 8;
    const int manaWaters = MItem::GetInfo(ITEM_MANA_BOTTLE_S).have + MItem::GetInfo(ITEM_MANA_BOTTLE_M).have;
    // With a share above 0.8 everybody may drink mana water; otherwise only the priest, and only
    // while more than 8 are in stock.
    const bool needsMp =
        share > 0.8 || (member.saveParam.mainJob == JobLabel::JOB_06_PRIEST && manaWaters > keptForBosses);
    // Mana may fall much lower than health: a share of 0.9 refills below 0.55, and a share of 0.5
    // below 0.15.
    if (needsMp && Plans::MpShare(member) < share - 0.35) return FirstOwned({ITEM_MANA_BOTTLE_M, ITEM_MANA_BOTTLE_S});
    return NONE;
}

}  // namespace

void EquipParty(Session& session) {
    MenuVisit menu(session);
    // The page opens on member 0, so shown starts there and the member button is pressed only on a
    // change.
    for (int member = 0, shown = 0; member < partySize; ++member)
        for (int slot = 0; slot < static_cast<int>(EquipParts::Max); ++slot) {
            const auto choice = Plans::BetterGear(Member(member), static_cast<EquipParts>(slot));
            if (!choice) continue;
            menu.Open("Equipment");
            if (std::exchange(shown, member) != member) session.Press(fmt::format("Members/{}", member));
            session.Choose(fmt::format("Slots/Slot{}", slot), [&] { return session.CanPress("MenuEquipRow"); });
            // The choice is the row number among the candidates. It is done once the plans know
            // nothing better for this slot.
            session.Choose(session.RowAt("Candidates", *choice),
                           [&] { return !Plans::BetterGear(Member(member), static_cast<EquipParts>(slot)); });
            session.Confirm("wear a piece", MenuRules::IsRealPiece(Member(member).saveParam.equip.at(slot)));
        }
    menu.Close();
}

void SetPassiveSkills(Session& session) {
    MenuVisit menu(session);
    for (int member = 0, shown = 0; member < partySize; ++member)
        for (const auto& skill : Member(member).saveParam.skillList) {
            // A negative slot means that this skill has no blank place to go to.
            const int slot = MCharaParam::GetBlankPassiveSlot(Member(member), skill->label);
            if (slot < 0 || std::ranges::count(MenuRules::PassiveCandidates(Member(member), slot), skill->label) == 0)
                continue;
            // Open reports whether the page was opened just now; only then must the passive skills
            // be selected.
            if (menu.Open("Skills")) session.Press("Command1");
            if (std::exchange(shown, member) != member) session.Press(fmt::format("Members/{}", member));
            session.Choose(fmt::format("Slots/Slot{}/Window", slot),
                           [&] { return session.CanPress("MenuPassiveRow"); });
            session.Choose(session.RowNamed("Candidates", Row(skill->label).SkillName.Text()),
                           [&] { return MCharaParam::isPassiveSkillEquip(Member(member), skill->label); });
            session.Confirm("set a passive skill", Member(member).saveParam.passiveSkill.at(slot) == skill->label);
        }
    menu.Close();
}

void UsePotions(Session& session, double share) {
    MenuVisit menu(session);
    for (int member = 0; member < partySize; ++member)
        while (const ItemLabel potion = PotionFor(Member(member), share))
            if (!menu.Open("Items")) UseItem(session, menu, potion, member);  // a battle may come before the menu
    menu.Close();
}

void HealBySkill(Session& session) {
    constexpr SkillLabel healing = SkillLabel::SKILL_051_PRIEST_HEALING;
    for (int healer = 0; healer < partySize; ++healer)
        for (int patient = 0; patient < partySize; ++patient) {
            // The healer must be a living priest, and the rules must allow the skill on this
            // patient, before the menu is opened at all.
            if (Member(healer).saveParam.mainJob != JobLabel::JOB_06_PRIEST || Member(healer).saveParam.hpNow == 0 ||
                !MenuRules::CanUseSkill(healing, Member(healer), patient))
                continue;
            const int hp = Member(patient).saveParam.hpNow, mp = Member(healer).saveParam.mpNow;
            MenuVisit menu(session);
            menu.Open(fmt::format("Cards/Card{}", healer));
            session.Press("Middle/Skills");
            session.Choose(session.RowNamed("Window", Row(healing).SkillName.Text()),
                           [&] { return session.CanPress("Targets/Cards"); });
            session.Press(fmt::format("Targets/Card{}", patient));
            session.Confirm("use a skill", Member(patient).saveParam.hpNow > hp && Member(healer).saveParam.mpNow < mp);
            // One healing is enough for the deed, so the first fitting pair ends the search.
            return menu.Close();
        }
}

void ReadTomes(Session& session) {
    MenuVisit menu(session);
    // Relies on the tome labels following one another from HP to LUK.
    for (int tome = ItemLabel::ITEM_TOME_HP; tome <= ItemLabel::ITEM_TOME_LUK; ++tome)
        if (const auto item = static_cast<ItemLabel>(tome); MItem::GetInfo(item).have > 0)
            UseItem(session, menu, item, session.journal.day % partySize);
    menu.Close();
}

void ClaimTrophies(Session& session) {
    MenuVisit menu(session);
    menu.Open("Records");
    session.Press("Command2");
    // A single claim goes first, because claiming all would leave none for it.
    if (const int before = TrophiesClaimed();
        session.IsDue("claim a trophy") && session.PressIfPossible("Trophies/Claim"))
        session.Confirm("claim a trophy", TrophiesClaimed() == before + 1);
    // The count is taken again, so that the single claim does not pass for this one.
    if (const int before = TrophiesClaimed(); session.PressIfPossible("ClaimAll"))
        session.Confirm("claim all trophies", TrophiesClaimed() > before);
    menu.Close();
}

void SaveGame(Session& session, int slot) {
    MenuVisit menu(session);
    menu.Open("SaveLoad");
    session.Press("Command0");
    TapSaveSlot(session, slot);
    session.Proceed();
    session.Confirm("save", IsInSlot(slot));
    menu.Close();
}

void SaveOnMap(Session& session) {
    while (!session.Find("SaveSlotRow")) session.Press("CommandBar/Save");
    TapSaveSlot(session, spareSlot);
    session.Proceed();
    session.Confirm("save on a map", IsInSlot(spareSlot));
    // This visit opens nothing; it serves to close the menu that the save button brought up.
    MenuVisit(session).Close();
}

bool IsInSlot(int slot) {
    const GameState& game = Session::Game();
    const SaveSlotHeader& header = At(game.saveSlotHeader.header, slot);
    // The game's clock can run on between saving and checking, so the times may differ by less
    // than 60, while the money must match exactly.
    return header.enabled && header.mony == game.mony && std::abs(header.calendarTime - game.CalendarTime) < 60;
}

void TapSaveSlot(Session& session, int slot) {
    // The row is tapped at the centre of its own button, by position and not by name.
    session.TapAt(Pilot::CenterOf(*session.RowAt("Slots", slot).Find("Button")));
}
