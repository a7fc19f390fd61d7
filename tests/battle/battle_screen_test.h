/*
 * Sets up a battle of a fresh party against enemies that hardly do anything, and drives it by taps
 * and by writing straight into the running battle. Meet writes the enemy group into the tables,
 * starts the fight and waits until commands are accepted. Command, UseSkill, Win and Lose act on
 * the battle that is open, so one must have been started before them. Reach and FinishRound then
 * wait for the state that a test wants to look at.
 */
#pragma once

#include <algorithm>
#include <fmt/format.h>

#include "battle/flow/battle_manager.h"
#include "pilot/battles.h"
#include "rig/game_test.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "tables/Enemy.h"
#include "tables/EnemyUnit.h"

// A new party against harmless, slow dummies. Every random number is 50: speeds are unchanged, nobody strikes first,
// and blows hit without being critical.
class BattleScreenTest : public GameTest {
protected:
    static constexpr EnemyLabel dummy = EnemyLabel::ENEMY_001;
    static constexpr EnemyUnitLabel unit = EnemyUnitLabel::ENEMY_UNIT_001;

    BattleScreenTest() {
        Begin(PreparedGame::NewParty);
        Game().random = RandomTableManager({50});
        db::Enemy& row = Edit(dummy);
        row.InitHP = row.LimitHP = 1000;
        row.InitATK = row.LimitATK = row.InitSPD = row.LimitSPD = row.InitAVD = row.LimitAVD = 1;
        row.Skill = {};
        row.DropPar = {};
        row.Exp = 10;
    }

    static void SetDummies(int count) {
        db::EnemyUnit& group = Edit(unit);
        // Emptying the row first lets a test call this again with another count. The four lists
        // run in parallel, one entry for each enemy, so they must grow together.
        group = {};
        for (int cell = 0; cell < count; ++cell) {
            group.Enemy.push_back(dummy);
            group.NormalLv.push_back(1);
            group.HardLv.push_back(1);
            group.SetPar.push_back(100);
        }
    }

    void Meet(int dummies) {
        SetDummies(dummies);
        ASSERT_TRUE(StartBattle(*this, unit) && AwaitCommandInput(*this));
    }

    static CharacterInfo& Member(int no) { return Game().playerInfo[static_cast<std::size_t>(no)]; }
    static CharacterInfo& Enemy(int index) { return *Battle().enemyList.at(static_cast<std::size_t>(index)); }
    static int HpMax(const CharacterInfo& chara) { return MCharaParam::GetParam(chara, CharaParamType::HpMax); }

    static void LeaveHeroAlone() {
        for (int no = 1; no < 5; ++no) Member(no).saveParam.hpNow = 0;
    }

    bool Reach(BattleState state) {
        // Without a manager the condition is simply false, so this can also wait across the moment
        // when a battle is closed and opened again.
        return WaitUntil([state] { return BattleManager::Find() && Battle().GetState() == state; }, "a battle state",
                         120);
    }

    // The hero gets this command and the others guard, which closes the input.
    static void Command(BattleFuncParam command) {
        // The hero is set to guard too, so the given command must be written after this loop.
        for (CharacterInfo* member : Battle().playerList) member->battleFuncParam.SetGuard();
        Member(0).battleFuncParam = command;
        Battle().ReStartState();
    }
    static void UseSkill(SkillLabel skill, int x, int y) {
        MCharaParam::AddSkill(Member(0), skill, 1);
        Command({true, eBattleFuncType::SKILL, skill, {x, y}});
    }

    // Between two actions the bars show what everybody has.
    void FinishRound() {
        const auto isOver = [this] {
            // The bars are compared each time the wait looks at the state, not just once at the
            // end.
            if (Battle().GetState() == BattleState::ACT_END) ExpectTrueBars();
            return Battle().GetState() == BattleState::TURN;
        };
        ASSERT_TRUE(WaitUntil(isOver, "the end of the round", 120) && AwaitCommandInput(*this));
        ExpectTrueBars();
    }

    void ExpectTrueBars() {
        for (int no = 0; no < 5; ++no) {
            const std::string bar = fmt::format("StatusBar/Member{}", no);
            EXPECT_EQ(TextOf(bar + "/Hp/Now"), std::to_string(Member(no).saveParam.hpNow)) << bar;
            EXPECT_EQ(TextOf(bar + "/Mp/Now"), std::to_string(Member(no).saveParam.mpNow)) << bar;
        }
    }

    void Win() {
        // One hit point each, so the first blow that lands is enough.
        for (CharacterInfo* enemy : Battle().enemyList) enemy->saveParam.hpNow = 1;
        Tap("AllAttack");
        Reach(BattleState::RESULT);
    }

    // Poison at the next upkeep fells the whole party.
    void Lose() {
        for (CharacterInfo* member : Battle().playerList) member->StateSet(StateLabel::POIZ, 100, 3);
        // With everybody guarding, no enemy is struck before the poison does its work.
        Command({false, eBattleFuncType::GARD});
        Reach(BattleState::LOSE);
    }
};
