#include "player/acts/facilities.h"

#include <algorithm>

#include "catalog/quest_list.h"
#include "player/plans/party.h"
#include "player/plans/spending.h"
#include "player/plans/work.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/all_rows.h"
#include "town/arena/arena_rules.h"
#include "town/guild/guild_rules.h"
#include "town/tavern/meals.h"

using Rules::Row;

namespace {

constexpr int partySize = 5;
enum StoreTab { Items, Parts, Books, Runes };

const GlobalParam& Game() { return Session::Game(); }
const CharacterInfo& Member(int no) { return Game().playerInfo.at(no); }

void BackToServices(Session& session) {
    while (!session.CanPress("Service0")) session.Back();
}

EventListLabel NextQuest(const std::set<EventListLabel>& tried) {
    EventListLabel finished = EventListLabel::NONE, offered = EventListLabel::NONE;
    int accepted = 0;
    Rules::ForEachLabel<EventListLabel>([&](EventListLabel quest) {
        const eQuestState state = Game().questStateList[quest];
        accepted += state == eQuestState::GET || state == eQuestState::CLER;
        if (Row(quest).EventType < 1 || tried.contains(quest)) return;
        if (state == eQuestState::CLER) finished = quest;
        if (state < eQuestState::GET && MFunc::CheckEventOneFlag(quest)) offered = quest;
    });
    return finished || accepted >= QuestList::questMax ? finished : offered;
}

int SkillLevel(const CharacterInfo& member, SkillLabel skill) {
    const SkillLvInfo* learned = MCharaParam::GetSkillInfo(member, skill);
    return learned ? learned->lv : 0;
}

// Taps a row of the store or of the arena's shop and closes the deal.
void Deal(Session& session, Object& row, int count) {
    session.Choose(row, [&] { return session.CanPress("Quantity/Ok"); });
    if (count > 1) session.SetQuantity(count);
    session.Press("Quantity/Ok");
}

void Buy(Session& session, StoreTab tab, const qLanguageText& name, int count) {
    session.PressIfPossible("Service0");
    session.Press(fmt::format("Goods/Tab{}", static_cast<int>(tab)));
    Deal(session, session.RowNamed("Goods", name.Text()), count);
}

}  // namespace

void SettleQuests(Session& session) {
    std::set<EventListLabel> tried;
    while (const EventListLabel quest = NextQuest(tried)) {
        tried.insert(quest);
        session.PressIfPossible("Service0");
        const eQuestState before = std::max(Game().questStateList[quest], eQuestState::NOW);
        session.Choose(session.RowNamed("Quests", Row(quest).QuestName.Text()),
                       [&] { return Game().questStateList[quest] > before; });
    }
    BackToServices(session);
}

// Fighters take the job of another fighter, and the two casters each other's.
void ChooseSubJobs(Session& session) {
    for (int no = 0; no < partySize; ++no) {
        if (Member(no).saveParam.subJob || !Guild::IsSlotOpen(Member(no), Guild::JobSlot::Sub)) continue;
        constexpr std::array models{4, 0, 3, 2, 1};
        const std::string job = fmt::format("Jobs/Job{}", Member(models[no]).saveParam.mainJob - 1);
        session.Press("Service2");
        session.Press(fmt::format("Job/Card{}", no));
        for (int taps = 0; taps < 2 && !session.CanPress(job); ++taps) session.Press("Page/Slot1");
        session.Choose(job, [&] { return Member(no).saveParam.subJob != JobLabel::NONE; });
        BackToServices(session);
    }
}

void Train(Session& session) {
    for (const auto& [no, lessons] : Plans::Lessons()) {
        const CharacterInfo& pupil = Member(no);
        session.Press(session.PressIfPossible("Service1") ? fmt::format("Skill/Card{}", no)
                                                          : fmt::format("Skills/Categories/{}", no));
        for (const auto& lesson : lessons)
            while (SkillLevel(pupil, lesson.first) < lesson.second) {
                const int before = SkillLevel(pupil, lesson.first);
                session.Choose(session.RowNamed("Skills", Row(lesson.first).SkillName.Text()),
                               [&] { return SkillLevel(pupil, lesson.first) > before; });
            }
    }
    BackToServices(session);
}

void Heal(Session& session) {
    session.Press("Service0");
    if (!session.PressIfPossible("Everybody/Pay"))
        for (int no = 0; no < partySize; ++no)
            if (const int price = MFunc::GetHealMoney(Member(no)); price > 0 && price <= Game().mony)
                session.Press(fmt::format("Heal/Card{}", no));
    BackToServices(session);
    if (session.CanPress("Service1") && session.journal.IsFirstTime("faith")) {
        session.Press("Service1");
        session.Press("Faith/Card4");
        const GodLabel before = Member(4).saveParam.god;
        session.Choose(session.RowAt("Gods", before == GodLabel::GOD_01_SUN ? 1 : 0),
                       [&] { return Member(4).saveParam.god != before; });
        BackToServices(session);
    }
}

void Eat(Session& session) {
    if (Tavern::FullCoursePrice() == 0 || Tavern::FullCoursePrice() > Game().mony / 4) return;
    session.Press("Service0");
    session.Tap("Everybody/Pay");
    session.Proceed();
    session.Look("Meal");
    session.WaitUntil([] { return Tavern::FullCoursePrice() == 0 || Tavern::HungryMembers().empty(); }, "the meal");
    session.Proceed();
    BackToServices(session);
}

void FightInArena(Session& session) {
    constexpr int matchesPerDay = 3;
    for (int fought = 0; fought < matchesPerDay && Plans::NextMatch() && ArenaRules::HasEntryLeft(); ++fought) {
        if (std::ranges::any_of(Game().playerInfo, [](const auto& member) { return Plans::HpShare(member) < 0.5; }))
            break;
        const db::ArenaLeague& match = Row(Plans::NextMatch());
        session.Press("Service0");
        session.Press(fmt::format("Arena{}", match.ArenaLabel - 1));
        const int entries = Game().arenaNum;
        session.Choose(session.RowNamed("Leagues", match.ListNameText.Text()),
                       [&] { return Game().arenaNum > entries; });
        BackToServices(session);
    }
    const auto offers = ArenaRules::Offers();
    if (offers.empty() || ArenaRules::MostUnits(offers.back()) < 10) return;
    session.Press("Service1");
    Deal(session, session.RowNamed("Goods", Row(ArenaRules::PartsOf(offers.back())).PartsName.Text()), 10);
    BackToServices(session);
}

void SellCoins(Session& session) {
    for (const ItemLabel coin : {ItemLabel::ITEM_COIN_SILVER, ItemLabel::ITEM_COIN_GOLD, ItemLabel::ITEM_COIN_PLATINUM})
        if (const int count = MItem::GetInfo(coin).have; count > 0) {
            session.PressIfPossible("Service1");
            Deal(session, session.RowNamed("Goods", Row(coin).ItemName.Text()), count);
        }
    BackToServices(session);
}

void GoShopping(Session& session) {
    while (const BookLabel book = Plans::NextBook()) Buy(session, Books, Row(book).RecipeName, 1);
    for (const auto& [item, count] : Plans::Supplies()) Buy(session, Items, Row(item).ItemName, count);
    for (const auto& [parts, count] : Plans::PlanWork(Game().mony * 9LL / 10).purchases)
        Buy(session, Parts, Row(parts).PartsName, count);
    for (const CharacterInfo& member : Game().playerInfo)
        if (const RuneLabel rune = Plans::RuneFor(member); rune && Row(rune).BuyPrice < Game().mony / 12)
            Buy(session, Runes, Row(rune).RuneName, 1);
    BackToServices(session);
}
