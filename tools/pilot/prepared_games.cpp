/*
 * Fills the live game state, reached through Game() and the flag functions, with one of two fixed
 * situations. PrepareLateGame starts from the result of PrepareNewParty and adds to it, so a
 * change to the first affects both. Flags are what the steps share: opening rows, moving the story
 * on and clearing due events write them, and a later step can overwrite an earlier one. That is
 * why due events are cleared a second time after the story has moved, and quests are handed out
 * last.
 */
#include "pilot/prepared_games.h"

#include "debug/rules/party.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "tables/all_labels.h"
#include "tables/all_rows.h"

using namespace Rules;

namespace {

// Gives a flag the nearest value with which a condition holds, or with which it fails.
void SetCondition(FlagLabel flag, ComparisonOperationLabel operation, int value, bool holds) {
    // A flag that already gives the wished result keeps its value: one at 5 is not lowered for a
    // row that wants at least 3.
    if (!flag || MFunc::IfFlagParam(flag, operation, value) == holds) return;
    // The candidates are tested as plain numbers before anything is written. To make "greater than
    // 3" hold, 3 fails and 4 passes, so the flag becomes 4. To make "equal to 3" fail, 3 is
    // rejected and 4 is taken. Where none of the three serves, the flag stays as it is.
    for (const int candidate : {value, value + 1, value - 1})
        if (MFunc::IfFlagParam(candidate, operation, value) == holds) return MFunc::SetFlagParam(flag, candidate);
}

// Fits only tables whose rows have the columns FlagLabel, Operation and OperationParam; a label of
// another table does not compile here.
template <class... Label>
void OpenEveryRow() {
    const auto open = [](auto label) {
        const auto& row = Row(label);
        SetCondition(row.FlagLabel, row.Operation, row.OperationParam, true);
    };
    (ForEachLabel<Label>(open), ...);
}

// An event's last condition is the one that its script makes false.
void MarkDueEventsDone() {
    // A flag changed for one event can make another due, even one already passed over, so passes
    // repeat until one changes nothing.
    for (bool changed = true; std::exchange(changed, false);)
        ForEachLabel<EventListLabel>([&](EventListLabel label) {
            const db::EventList& row = Row(label);
            if (!row.StackIDLabel || !MFunc::CheckEventOneFlag(label)) return;
            // Works back from the last condition and stops as soon as the event is no longer due,
            // so earlier conditions are touched only if the later ones did not suffice.
            for (int i = std::ssize(row.FlagLabel) - 1; i >= 0 && MFunc::CheckEventOneFlag(label); --i)
                SetCondition(row.FlagLabel[i], row.ComparisonOperationLabel[i], row.FlagVal[i], false);
            // Only an event that really stopped being due asks for another pass. One that stays
            // due would otherwise keep the loop running for ever.
            changed = changed || !MFunc::CheckEventOneFlag(label);
        });
}

// Rows without an icon name are left out. The remainder varies the amounts: with a count of 20,
// label 9 gives 20 + 2 = 22.
template <class Label>
void OwnEvery(ITEM_TYPE type, int count) {
    ForEachLabel<Label>([&](Label label) {
        if (!Row(label).IconName.empty()) MItem::AddItem(type, label, count + label % 7);
    });
}

void FillBag() {
    OwnEvery<ItemLabel>(ITEM_TYPE::ITEM, 20);
    OwnEvery<PartsLabel>(ITEM_TYPE::PARTS, 50);
    OwnEvery<RuneLabel>(ITEM_TYPE::RUNE, 2);
    ForEachLabel<EquipLabel>([](EquipLabel label) {
        if (Row(label).Price[0] > 0 && label != EquipLabel::EQUIP_NOWEAPON)
            MItem::AddItem(ITEM_TYPE::EQUIP, label, 6 + label % 7);
    });
}

void KnowEveryMonster() {
    using enum MBook::eBookMons;
    ForEachLabel<EnemyLabel>([](EnemyLabel label) {
        for (const auto bit : {ENCNT, DEAD, DROP1, DROP2, DROP3, STIL}) MBook::Set(label, bit);
    });
}

void LearnEverySkill(CharacterInfo& member) {
    // Reads the sub job, which must therefore be set before. A skill with label 8 and a highest
    // level of 5 gets 5 - 2 = 3; the lower bound keeps one whose highest level is 1 from dropping
    // to 0.
    for (const JobLabel job : {member.saveParam.mainJob, member.saveParam.subJob})
        for (const SkillLabel skill : Row(job).Skill)
            if (skill) MCharaParam::AddSkill(member, skill, std::max(1, Row(skill).SkillLvMax - skill % 3));
    MCharaParam::PlayerSkillSet(member, false);
}

// In each slot the dearest piece of the kind that the member wears already, or of any kind that fits an empty slot.
void WearBestGear(CharacterInfo& member) {
    for (const auto slot : {EquipParts::RHnd, EquipParts::Head, EquipParts::Body, EquipParts::Foot, EquipParts::Acce}) {
        const EquipLabel worn = member.saveParam.equip[static_cast<std::size_t>(slot)].label;
        // Starting from the worn piece and asking for a strictly higher price keeps that piece on
        // a tie.
        EquipLabel best = worn;
        ForEachLabel<EquipLabel>([&](EquipLabel label) {
            const db::Equip& row = Row(label);
            const bool fits = worn ? row.EquipCategory == Row(worn).EquipCategory
                                   : MItem::GetEquipPlotType(row.EquipCategory) == slot;
            if (fits && MItem::CheckEquipType(member, label) && row.Price[0] > Row(best).Price[0]) best = label;
        });
        // Nothing is worn and nothing fits, so the slot stays empty.
        if (!best) continue;
        EquipInfo piece{.label = best};
        if (slot == EquipParts::RHnd || slot == EquipParts::Body) {
            piece.magic1 = RuneLabel::ENCHANT_HP_UP_001;
            piece.magic2 = RuneLabel::ENCHANT_DEF_UP_001;
        }
        MItem::AddItem(ITEM_TYPE::EQUIP, best, 1, &piece);
        MItem::EquipItem(member, slot, piece);
    }
}

void TrainParty() {
    constexpr std::array names{"Wilhelm", "アレクサンドラ", "Momomow", "ジークフリート", "Bo"};
    constexpr std::array levels{99, 78, 72, 65, 60};
    constexpr std::array subJobs{JobLabel::JOB_04_KNIGHT, JobLabel::JOB_14_NINJA, JobLabel::JOB_09_SAGE,
                                 JobLabel::JOB_08_ELEMENTALER, JobLabel::JOB_12_EXPLORER};
    // The three arrays run in parallel, one entry for each member. Sub job and level come before
    // skills and gear, which are chosen for the member as it then is, and the points are filled
    // once all that is in place.
    for (std::size_t i = 0; i < names.size(); ++i) {
        CharacterInfo& member = Game().playerInfo[i];
        member.saveParam.sName = names[i];
        member.saveParam.lv = levels[i];
        member.saveParam.subJob = subJobs[i];
        LearnEverySkill(member);
        WearBestGear(member);
        MCharaParam::FillPoints(member);
    }
}

// In the last chapter, with every scene before it seen and the bell still to be forged.
void AdvanceStory() {
    constexpr int step = 58;
    MFunc::SetFlagParam(FlagLabel::Flag_002, step);
    // Adding the negative of the number owned removes them all, including those from FillBag, so
    // this has to run after it.
    MItem::AddItem(ITEM_TYPE::EQUIP, EquipLabel::NOEQUIP_TOOL_19, -MItem::GetInfo(EquipLabel::NOEQUIP_TOOL_19).have);
    // Relies on the story flags being numbered without gaps from Flag_001N on. The first 57 get 2
    // and the 58th gets 1.
    for (int done = 1; done <= step; ++done)
        MFunc::SetFlagParam(static_cast<FlagLabel>(FlagLabel::Flag_001N + done - 1), done < step ? 2 : 1);
}

void TakeSomeQuests() {
    int taken = 0;
    ForEachLabel<EventListLabel>([&](EventListLabel label) {
        if (Row(label).EventType < 1 || !MFunc::CheckEventOneFlag(label)) return;
        // The counter rises only for labels divisible by five, because the test before it stops
        // the expression otherwise. The first six of those are taken; the remaining quests are on
        // offer.
        const bool takes = label % 5 == 0 && ++taken <= 6;
        Game().questStateList[label] = takes ? eQuestState::GET : eQuestState::NOW;
    });
}

}  // namespace

void PrepareNewParty() {
    DebugParty::CreateStandIns();
    Game().mony = 500;
    for (const auto label : {FormationLabel::FORMATION_01, FormationLabel::FORMATION_02, FormationLabel::FORMATION_03})
        MBook::SetNew(label);
    Game().activeSceneLabel = SceneFileLabel::TOWN_TOP;
    MarkDueEventsDone();
}

void PrepareLateGame() {
    PrepareNewParty();
    // Has to come before AdvanceStory, whose flag values must stand where a row uses the same
    // flag.
    OpenEveryRow<ArenaLabel, ArenaShopLabel, BookLabel, CookLabel, DungeonLabel, GodLabel, ItemLabel, JobLabel,
                 PartsLabel, RuneLabel, TownLabel>();
    for (const FlagLabel flag : {FlagLabel::Flag_011, FlagLabel::Flag_013, FlagLabel::Flag_106})
        MFunc::SetFlagParam(flag, 1);

    GameState& game = Game();
    game.shopRank = ShopRankLabel::RANK_09;
    game.mony = 12'345'678;
    game.arenaPoint = 123'456;
    game.CalendarWeek = 42;
    game.CalendarTime = 45'678;
    ForEachLabel<FormationLabel>([](FormationLabel label) { MBook::SetNew(label); });
    FillBag();
    KnowEveryMonster();
    TrainParty();
    AdvanceStory();
    MarkDueEventsDone();
    TakeSomeQuests();
}
