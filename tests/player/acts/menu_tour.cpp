#include "player/acts/menu_tour.h"

#include <algorithm>

#include "core/game/global_static_param.h"
#include "engine/base/at.h"
#include "engine/base/storage/preferences.h"
#include "menu/options/option_page.h"
#include "menu/rules/jewel_offers.h"
#include "menu/rules/learned_skills.h"
#include "menu/rules/loadout.h"
#include "player/acts/menu.h"
#include "player/acts/menu_visit.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "rules/party.h"
#include "tables/ManualCategoryLabel.h"
#include "tables/SystemStringLabel.h"
#include "tables/all_rows.h"

using Rules::Member;
using Rules::Row;

namespace {

constexpr int musicVolume = 7;

const GlobalParam& Game() { return Session::Game(); }
const OptionData& Options() { return GlobalStaticParam::OptionData(); }

// Adds a letter to the hero's name, and deletes it again.
void Rename(Session& session, MenuVisit& menu) {
    menu.Open("Cards/Card0");
    for (const char* key : {"Row1/L0", "System4"}) {
        const std::string before = Member(0).saveParam.sName;
        for (const char* path : {"Rename", key, "System5"}) session.Press(path);
        session.Confirm("rename a member", Member(0).saveParam.sName != before);
    }
}

// Tries the last formation that it knows, with two members swapped, and then restores its own.
void TryFormations(Session& session, MenuVisit& menu) {
    const auto known = MenuRules::KnownFormations();
    menu.Open("Formation");
    for (const int row : {static_cast<int>(known.size()) - 1, 0}) {
        const FormationLabel before = Game().selectFormation;
        session.Choose(session.RowNamed("Menu", Row(known[row]).FormationName.Text()),
                       [&] { return Game().selectFormation == known[row]; });
        session.Confirm("change the formation", Game().selectFormation != before);
        const CharacterInfo* first = &Member(0);
        session.Press("Member0");
        session.Press("Member1");
        session.Confirm("swap two members", &Member(1) == first);
    }
}

void TakeOffArmour(Session& session, MenuVisit& menu) {
    menu.Open("Equipment");
    const EquipInfo& worn = At(Member(0).saveParam.equip, EquipParts::Body);
    if (!worn.label) return;
    session.Choose("Slots/Slot3/Release", [&] { return !worn.label; });
    session.Confirm("take off a piece", !worn.label);
}

void ReviewSkills(Session& session, MenuVisit& menu) {
    const CharacterSaveParam& hero = Member(0).saveParam;
    const SkillLabel first = MenuRules::ListSkills(Member(0), MenuRules::SkillTab::ALL, false).at(0).label;
    menu.Open("Skills");
    session.Press("Command0");
    for (const bool isAllowed : {false, true}) {
        session.Press("Window/ListRow#0/Check");
        session.Confirm("keep a skill from automatic use", hero.aiUseSkill[first] == isAllowed);
    }
    for (const char* tab : {"Tab1", "Tab2", "Tab3"}) session.PressIfPossible(tab);
    if (!hero.passiveSkill[0] || MenuRules::CheckSkillReleaseToEquip(Member(0), hero.passiveSkill[0])) return;
    session.Back();
    session.Press("Command1");
    session.Press("Slots/Slot0/Release");
    session.Confirm("release a passive skill", !hero.passiveSkill[0]);
}

void ReadQuestLog(Session& session, MenuVisit& menu) {
    const auto accepted = std::ranges::count_if(Game().questStateList, [](eQuestState state) {
        return state == eQuestState::GET || state == eQuestState::CLER;
    });
    menu.Open("Quests");
    session.Confirm("read the quest log", session.TextOf("Quest1") == std::to_string(accepted));
}

void ReadRecords(Session& session, MenuVisit& menu) {
    const auto turnsPage = [&](const std::string& list) {
        session.Press(list + "/PageRight");
        return session.TextOf(list + "/List/Page") == "2";
    };
    menu.Open("Records");
    session.Press("Command0");
    for (const char* tab : {"Book/Tab1", "Book/Tab2", "Book/Tab3"}) {
        session.Confirm("read the encyclopedia", turnsPage("Book"));
        session.Press(tab);
    }
    session.Back();
    session.Press("Command1");
    session.Confirm("read the notes", turnsPage("Notes"));
}

// Another chapter each time.
void ReadManual(Session& session, MenuVisit& menu) {
    const int chapter = session.journal.day % (ManualCategoryLabel::Num - 1);
    const auto& pages = Row(static_cast<ManualCategoryLabel>(chapter + 1)).Page;
    menu.Open("System");
    session.Press("Manual");
    session.Choose(session.RowAt("Menu", chapter), [&] { return session.Find(pages[0]) != nullptr; });
    for (const std::string& page : pages) {
        session.Confirm("read the manual", session.Find(page) != nullptr);
        session.PressIfPossible("Reader/Right");
    }
    menu.ToTop();
}

void AcceptTerms(Session& session, MenuVisit& menu) {
    menu.Open("System");
    session.Press("Terms");
    session.Press("Choice0");
    session.Confirm("accept the terms", Preferences::Current().Get("vorna_consent") == "accepted");
}

Object& Option(Session& session, eOptionListType type, std::string_view control) {
    return *session.RowAt("Menu_04_Option/List", static_cast<int>(type)).Find(control);
}

void ChangeOptions(Session& session, MenuVisit& menu) {
    menu.Open("System");
    session.Press("Options");
    const Language own = CurrentLanguage();
    for (const Language language : {own == Language::JP ? Language::EN : Language::JP, own}) {
        const char* choice = language == Language::JP ? "Either/Choice0" : "Either/Choice1";
        session.Choose(Option(session, eOptionListType::LANGUAGE, choice),
                       [&] { return CurrentLanguage() == language; });
        session.Confirm("switch the language", session.Shows(Row(SystemStringLabel::BUTTON_OPTION).text.Text()));
    }

    const glm::vec2 before = Options().joyStickPosition;
    session.Choose(Option(session, eOptionListType::PAD_POS, "Adjust"), [&] { return session.CanPress("Reset"); });
    const glm::vec2 stick = Pilot::CenterOf(*session.Find("Preview"));
    session.Drag(stick, stick + glm::vec2(40, 20));
    session.Back();
    session.Confirm("move the stick", Options().joyStickPosition != before);

    const Object& slider = Option(session, eOptionListType::BGM, "Level/Slider");
    const float step = slider.Size().x * 0.084f;  // the knob travels over 84% of the slider
    session.Drag(Pilot::CenterOf(*slider.Find("Track/Handle")),
                 Pilot::CenterOf(slider) + glm::vec2(step * (musicVolume - 5), 0));
    menu.ToTop();  // Home would discard the changes
    session.Confirm("change an option", Options().BgmVal == musicVolume);
}

// The shop is entered through the save page.
void EnterJewelShop(Session& session, MenuVisit& menu) {
    menu.Open("Jewels");
    TapSaveSlot(session, spareSlot);
    session.Proceed();
}

void TradeJewels(Session& session, int row) {
    session.Choose(session.RowAt("Offers", row), [&] { return session.CanPress("Quantity/Ok"); });
    session.Press("Quantity/Ok");
}

}  // namespace

void TourMenu(Session& session) {
    MenuVisit menu(session);
    menu.Open("Items");
    for (const char* tab : {"Tab1", "Tab2", "Tab3", "Tab4", "Tab5"}) session.Press(tab);
    for (const auto page : {TryFormations, TakeOffArmour, ReviewSkills, ReadQuestLog, ReadRecords, ReadManual})
        page(session, menu);
    if (session.IsNew("rename a member")) Rename(session, menu);
    if (session.IsNew("accept the terms")) AcceptTerms(session, menu);
    if (session.IsNew("change an option")) ChangeOptions(session, menu);
    menu.Close();
    EquipParty(session);
    SetPassiveSkills(session);
}

void CheckKeptOptions(Session& session) {
    if (session.IsNew("change an option")) return;
    session.Confirm("keep options over a restart", Options().BgmVal == musicVolume &&
                                                       Options().joyStickPosition != GlobalDefine::JOY_STICK_INIT &&
                                                       CurrentLanguage() == session.journal.options.language);
}

void BuySkipCard(Session& session) {
    constexpr ItemLabel card = ItemLabel::ITEM_SKIP_CARD;
    const auto offers = MenuRules::ListOffers(Rules::itemOffer);
    const auto offer = std::ranges::find(offers, int{card}, [](auto each) { return Row(each).BillingID; });
    const int jewels = Game().jewel, cards = MItem::GetInfo(card).have;
    if (offer == offers.end() || jewels - Row(*offer).Jewel < GlobalDefine::BATTLE_GAME_OVER_JEWEL) return;
    MenuVisit menu(session);
    EnterJewelShop(session, menu);
    session.Press("Command0");
    TradeJewels(session, static_cast<int>(offer - offers.begin()));
    session.Confirm("buy with jewels",
                    MItem::GetInfo(card).have == cards + 1 && Game().jewel == jewels - Row(*offer).Jewel);
    menu.Close();
}

void UnlockRune(Session& session) {
    MenuVisit menu(session);
    EnterJewelShop(session, menu);
    const BillingShopLabel offer = MenuRules::ListOffers(Rules::runeOffer).at(0);
    session.Press("Command0");
    session.Press("Offers/Tab1");
    TradeJewels(session, 0);
    session.Confirm("unlock a rune", At(Options().runeShopFlag, static_cast<RuneFlagLabel>(Row(offer).BillingID)) == 1);
    menu.Close();
}

void LoadInMenu(Session& session, int slot) {
    MenuVisit(session).Open("SaveLoad");
    session.Press("Command1");
    TapSaveSlot(session, slot);
    session.Proceed();
    session.Confirm("load in the menu", IsInSlot(slot));
}

void ReturnToTitle(Session& session) {
    MenuVisit(session).Open("System");
    session.Press("ToTitle");
    session.Confirm("return to the title", session.Scene() == "Title");
}
