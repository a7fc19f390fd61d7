/*
 * Fights complete battles automatically in a prepared late game. One pair of tests takes on each
 * enemy unit that has enemies, in normal and in hard mode, and asks only that the battle is
 * decided. The last test fights the same unit twice from the same seed and expects the same
 * outcome. Between battles the party is restored and the old battle is closed completely.
 */
#include "battle/flow/battle_manager.h"
#include "core/scenes/mmenu.h"
#include "pilot/battles.h"
#include "rig/game_test.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "tables/EnemyUnit.h"

namespace {

class WholeFights : public GameTest {
protected:
    WholeFights() { Begin(PreparedGame::LateGame); }

    static void PrepareParty(int level) {
        for (CharacterInfo& member : Game().playerInfo) {
            // States and level come first, because the maxima are computed from the member as it
            // is at that moment.
            member.StateClearAll();
            member.saveParam.lv = level;
            member.saveParam.hpNow = MCharaParam::GetParam(member, CharaParamType::HpMax);
            member.saveParam.mpNow = MCharaParam::GetParam(member, CharaParamType::MpMax);
        }
    }

    void Close() {
        MMenu::EndBattle();
        // The next battle may start only when the old manager is gone, or Battle() could still
        // refer to it.
        WaitUntil([] { return !BattleManager::Find(); }, "the battle to close");
        Settle();
    }

    static bool IsDecided() {
        return Battle().GetState() == BattleState::RESULT || Battle().GetState() == BattleState::LOSE;
    }

    // Long frames keep the test short.
    void FightEveryUnit(MAP_MODE mode) {
        Game().mapMode = mode;
        Rules::ForEachLabel<EnemyUnitLabel>([&](EnemyUnitLabel unit) {
            const db::EnemyUnit& row = Rules::Row(unit);
            // ASSERT leaves just this lambda and not the loop over the labels, so after a failure
            // the remaining units are skipped here.
            if (row.Enemy.empty() || HasFailure()) return;
            SCOPED_TRACE(NameOf(unit));
            // The party gets the highest level found in the unit's row for this mode.
            PrepareParty(std::ranges::max(mode == MAP_MODE::HARD ? row.HardLv : row.NormalLv));
            ASSERT_TRUE(StartBattle(*this, unit));
            Battle().AutoAtk(false);
            // The limit turns a fight that never ends into a failure below instead of a test that
            // hangs.
            for (int frames = 0; frames < 100000 && !IsDecided(); ++frames) Frames(1, 0.3);
            EXPECT_TRUE(IsDecided());
            Close();
        });
    }
};

TEST_F(WholeFights, EveryUnitComesToAnEnd) { FightEveryUnit(MAP_MODE::NORMAL); }
TEST_F(WholeFights, EveryUnitComesToAnEndInHardMode) { FightEveryUnit(MAP_MODE::HARD); }

TEST_F(WholeFights, TheSameNumbersGiveTheSameFight) {
    const auto fight = [this] {
        PrepareParty(40);
        // Seeded before the battle is built, so that draws made during its start are repeated too.
        Game().random.Initialize(123);
        StartBattle(*this, EnemyUnitLabel::ENEMY_UNIT_045);
        FightAutomatically(*this);
        // The position reveals an extra draw even when experience and HP happen to agree.
        std::vector<int> outcome{Game().random.GetNowPos(), Battle().dropExp};
        for (const CharacterInfo& member : Game().playerInfo) outcome.push_back(member.saveParam.hpNow);
        Close();
        return outcome;
    };
    const std::vector<int> first = fight();
    // Shifts the second fight by some frames, since the outcome must not depend on when it starts.
    Frames(7);
    EXPECT_EQ(fight(), first);
}

}  // namespace
