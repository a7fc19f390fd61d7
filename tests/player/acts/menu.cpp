#include "player/acts/menu.h"

#include <algorithm>

#include "engine/base/at.h"
#include "menu/frame/menu_manager.h"
#include "menu/rules/loadout.h"
#include "menu/rules/party.h"
#include "player/plans/party.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "tables/Item.h"
#include "tables/Skill.h"

using MenuRules::Member;
using Rules::Row;

namespace {

constexpr int partySize = 5;
constexpr int spareSlot = GlobalDefine::SAVE_SLOT_MAX - 1;

// Opens the menu when a page is first asked for.
class MenuVisit {
public:
    explicit MenuVisit(Session& session) : m_Session(session) {}

    // Returns false if that page is open already.
    bool Open(std::string_view button) {
        if (m_Page == button) return false;
        ToTop();
        m_Session.Press(m_Page = button);
        return true;
    }
    void ToTop() {
        while (!IsOpen() || Menu_Manager::I()->GetState() != eMenuState::TOP) m_Session.Back();
        m_Page.clear();
    }
    void Close() {
        if (IsOpen()) m_Session.PressIfPossible("Home");
        while (IsOpen()) m_Session.Back();
    }

private:
    bool IsOpen() const { return m_Session.world.IsSceneLoaded("Menu"); }

    Session& m_Session;
    std::string m_Page;
};

void UseItem(Session& session, MenuVisit& menu, ItemLabel item, int member) {
    menu.Open("Items");
    const auto showsTargets = [&] { return session.CanPress("Targets/Cards"); };
    session.Choose(session.RowNamed("Bag", Row(item).ItemName.Text()), showsTargets);
    session.Press(fmt::format("Targets/Card{}", member));
    if (showsTargets()) session.Back();
}

ItemLabel FirstOwned(std::initializer_list<ItemLabel> items) {
    const auto found = std::ranges::find_if(items, [](ItemLabel item) { return MItem::GetInfo(item).have > 0; });
    return found == items.end() ? ItemLabel::NONE : *found;
}

ItemLabel PotionFor(const CharacterInfo& member, double share) {
    using enum ItemLabel;
    if (member.saveParam.hpNow == 0) return FirstOwned({ITEM_REVIVAL_POTION});
    if (Plans::HpShare(member) < share) return FirstOwned({ITEM_HEAL_BOTTLE_M, ITEM_HEAL_BOTTLE_S});
    constexpr int keptForBosses = 8;
    const int manaWaters = MItem::GetInfo(ITEM_MANA_BOTTLE_S).have + MItem::GetInfo(ITEM_MANA_BOTTLE_M).have;
    const bool needsMp =
        share > 0.8 || (member.saveParam.mainJob == JobLabel::JOB_06_PRIEST && manaWaters > keptForBosses);
    if (needsMp && Plans::MpShare(member) < share - 0.35) return FirstOwned({ITEM_MANA_BOTTLE_M, ITEM_MANA_BOTTLE_S});
    return NONE;
}

}  // namespace

void EquipParty(Session& session) {
    MenuVisit menu(session);
    for (int member = 0, shown = 0; member < partySize; ++member)
        for (int slot = 0; slot < static_cast<int>(EquipParts::Max); ++slot) {
            const auto choice = Plans::BetterGear(Member(member), static_cast<EquipParts>(slot));
            if (!choice) continue;
            menu.Open("Equipment");
            if (std::exchange(shown, member) != member) session.Press(fmt::format("Members/{}", member));
            session.Choose(fmt::format("Slots/Slot{}", slot), [&] { return session.CanPress("MenuEquipRow"); });
            session.Choose(session.RowAt("Candidates", *choice),
                           [&] { return !Plans::BetterGear(Member(member), static_cast<EquipParts>(slot)); });
        }
    menu.Close();
}

void SetPassiveSkills(Session& session) {
    MenuVisit menu(session);
    for (int member = 0, shown = 0; member < partySize; ++member)
        for (const auto& skill : Member(member).saveParam.skillList) {
            const int slot = MCharaParam::GetBlankPassiveSlot(Member(member), skill->label);
            if (slot < 0 || std::ranges::count(MenuRules::PassiveCandidates(Member(member), slot), skill->label) == 0)
                continue;
            if (menu.Open("Skills")) session.Press("Command1");
            if (std::exchange(shown, member) != member) session.Press(fmt::format("Members/{}", member));
            session.Choose(fmt::format("Slots/Slot{}/Window", slot),
                           [&] { return session.CanPress("MenuPassiveRow"); });
            session.Choose(session.RowNamed("Candidates", Row(skill->label).SkillName.Text()),
                           [&] { return MCharaParam::isPassiveSkillEquip(Member(member), skill->label); });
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

void ReadTomes(Session& session) {
    MenuVisit menu(session);
    for (int tome = ItemLabel::ITEM_TOME_HP; tome <= ItemLabel::ITEM_TOME_LUK; ++tome)
        if (const auto item = static_cast<ItemLabel>(tome); MItem::GetInfo(item).have > 0)
            UseItem(session, menu, item, session.journal.day % partySize);
    menu.Close();
}

void ClaimTrophies(Session& session) {
    MenuVisit menu(session);
    menu.Open("Records");
    session.Press("Command2");
    session.PressIfPossible("ClaimAll");
    menu.Close();
}

void SaveGame(Session& session, int slot) {
    MenuVisit menu(session);
    menu.Open("SaveLoad");
    session.Press("Command0");
    TapSaveSlot(session, slot);
    session.Proceed();
    if (!At(Session::Game().saveSlotHeader.header, slot).enabled) session.Fail("The game was not saved");
    menu.Close();
}

void SaveOnMap(Session& session) {
    while (!session.Find("SaveSlotRow")) session.Press("CommandBar/Save");
    TapSaveSlot(session, spareSlot);
    session.Proceed();
    MenuVisit(session).Close();
}

void BrowseMenu(Session& session) {
    const std::vector<std::vector<const char*>> walks{
        {"Cards/Card1", "Rename"},
        {"Skills", "Command0", "Tab1"},
        {"Items", "Tab1", "Tab2", "Tab3", "Tab4", "Tab5"},
        {"Quests"},
        {"Formation", "FormationRow#1", "FormationRow#0"},
        {"Records", "Command0", "Book/Tab1", "Book/Tab2", "Book/Tab3"},
        {"Records", "Command1"},
        {"System", "Options"},
        {"System", "Manual"},
    };
    MenuVisit menu(session);
    for (const auto& walk : walks) {
        menu.ToTop();
        for (const char* path : walk) session.Press(path);
    }
    menu.ToTop();
    session.Press("Jewels");
    TapSaveSlot(session, spareSlot);
    session.Proceed();
    session.Press("Command0");
    menu.Close();
}

void TapSaveSlot(Session& session, int slot) {
    session.TapAt(Pilot::CenterOf(*session.RowAt("Slots", slot).Find("Button")));
}
