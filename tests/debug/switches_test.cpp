#include "battle/flow/battle_manager.h"
#include "battle/rules/actions.h"
#include "core/scenes/mmenu.h"
#include "debug_test.h"
#include "field/events/map_enemy_point.h"
#include "menu/rules/records.h"
#include "menu/rules/rewards.h"
#include "pilot/battles.h"
#include "pilot/maps.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "rules/runes_in_effect.h"
#include "saving/m_save_load.h"
#include "tables/all_rows.h"
#include "town/arena/arena_rules.h"
#include "town/guild/guild_rules.h"
#include "town/hub/dungeon_rules.h"

using enum eDebugType;

namespace {

constexpr DungeonLabel meadows = DungeonLabel::DUNGEON_01_GRASSLAND_A_N;

bool IsMasteredAtOnce() {
    MItem::AddProficiency(EquipLabel::EQUIP_KATANA_13, 1, 1, 100);
    return MItem::GetProficiencyNo(EquipLabel::EQUIP_KATANA_13) == 1;
}

TEST_F(DebugTest, EachSwitchLiftsItsLimit) {
    Game().dungeonFlag = true;
    Game().arenaNum = GlobalDefine::ARENA_NUM_MAX;
    CharacterInfo& hero = Game().playerInfo[0];
    const auto hasEverySkill = [&] {
        MCharaParam::PlayerSkillSet(hero, true);
        return hero.battleActiveSkillList.size() > 100;
    };
    const auto countRunes = [&] { return std::ranges::distance(RunesInEffect(hero)); };
    const auto runesBefore = countRunes();

    const std::vector<std::pair<eDebugType, std::function<bool()>>> cases{
        {DungeonFlag, [] { return !DungeonRules::IsTripUsed(); }},
        {BattleSkillAll, hasEverySkill},
        {BookAll, [] { return MBook::Get(RuneLabel::ENCHANT_HP_UP_001) == 2; }},
        {NoteAll, [] { return MenuRules::NoteProgress(static_cast<EventNoteLabel>(5)) == 2; }},
        {TrophyAll, [] { return MenuRules::CanClaim(TrophyTableLabel::TROPHY_TABLE_M7SHOP_01); }},
        {DungeonMapAll, [] { return !DungeonRules::OpenDungeons(true).empty(); }},
        {EquipExpMax, IsMasteredAtOnce},
        {ArenaOpen, ArenaRules::HasEntryLeft},
        {JobAllOpen, [] { return Guild::IsJobOpen(JobLabel::JOB_14_NINJA); }},
        {FormationOpen, [] { return MBook::Get(FormationLabel::FORMATION_18) != 0; }},
        {GodOpen, [&] { return countRunes() > runesBefore; }},
    };
    for (const auto& [type, isLifted] : cases) {
        EXPECT_FALSE(isLifted()) << TopRow(type).name;
        Press(type, "ON");
        EXPECT_TRUE(isLifted()) << TopRow(type).name;
        Press(type, "OFF");
    }
}

TEST_F(DebugTest, ANewPartyBeatsALateGroupUnhurtWithTheBattleSwitches) {
    Press(BattleSet, "ON");
    Press(HpBarOpen, "ON");
    const int hp = Game().playerInfo[0].saveParam.hpNow;
    ASSERT_TRUE(StartBattle(*this, EnemyUnitLabel::ENEMY_UNIT_030) && AwaitCommandInput(*this));
    EXPECT_TRUE(Battle().haveAnalize);
    EXPECT_EQ(Battle().firstAttackType, eCharacterType::Player);

    TapText("E無敵");
    EXPECT_TRUE(Game().battleEMuteki);
    Tap("DebugSwitches/Enemies");
    ASSERT_TRUE(FightAutomatically(*this, 120));
    EXPECT_EQ(Battle().GetState(), BattleState::RESULT);
    EXPECT_GE(Game().playerInfo[0].saveParam.hpNow, hp);
}

TEST_F(DebugTest, AMapOffersTheDebugScreenAndSkipsEncounters) {
    SetOutFor(*this, meadows);
    AwaitControl(*this);
    TapText("Enemy\nEncount");
    Tap("CommandBar/Debug");
    WaitFor("DebugCanvas");
    Tap("Top/Leave");
    AwaitControl(*this);

    const auto* monster = Find("ENEMY_GRASSLAND_A01_01")->GetComponent<MapEnemyPoint>();
    StandAt(*this, monster->GetObject().GetComponentInChildren<ContactArea>()->GetObject().WorldPosition());
    Frames(60);
    EXPECT_EQ(monster->GetState(), eMapEventState::DISABLE);
    EXPECT_FALSE(world.IsSceneLoaded("Battle"));
}

TEST_F(DebugTest, EveryScreenOpensWithEverythingSwitchedOn) {
    Press(Mony, "MAX");
    Press(Rank, "10");
    Press(TimeScael, "10.0");
    for (int no = static_cast<int>(EncountSkip); no <= static_cast<int>(AllRuneGet); ++no)
        Press(static_cast<eDebugType>(no), "ON");
    MSaveLoad::SystemSave();

    const auto visit = [&](const std::string& scene) {
        Open(scene);
        ReadScript();
        Settle();
    };
    for (int town = 1; town <= 6; ++town)
        for (int service = 0; service < 5; ++service) {
            visit(fmt::format("Town_0{}", town));
            const Object* button = Find(fmt::format("Service{}", service));
            if (!button || !CanTap(*button)) continue;
            TapAt(CenterOf(*button));
            Frames(60);
        }
    for (int page = static_cast<int>(eMenuState::TOP); page <= static_cast<int>(eMenuState::MANUAL); ++page) {
        visit("Town_00");
        MMenu::StartMenu(static_cast<eMenuState>(page), false, nullptr, nullptr, nullptr);
        EXPECT_TRUE(Settle() && world.IsSceneLoaded("Menu")) << page;
    }
    visit("Town_00");
    MMenu::StartMenu(eMenuState::STATUS, false, nullptr, nullptr, nullptr);
    Settle();
    Tap("Rename");
    EXPECT_TRUE(Settle() && WaitFor("Keyboard"));
    visit("Town_00");
    Tap("Points/TOWN_07");
    ASSERT_TRUE(WaitFor("DungeonRow") && Settle());
    SetOutFor(*this, meadows);
    ASSERT_TRUE(AwaitControl(*this) && StartBattle(*this, EnemyUnitLabel::ENEMY_UNIT_030) && AwaitCommandInput(*this));
    Tap("Commands/Skill");
    ASSERT_TRUE(WaitFor("SkillMenu/ListRow") && Settle());
}

}  // namespace
