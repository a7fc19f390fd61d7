#include <algorithm>

#include "engine/base/at.h"
#include "game/party.h"
#include "rig/auto_battle.h"
#include "tables/Enemy.h"
#include "tables/EnemyUnit.h"
#include "tables/Equip.h"
#include "tables/Job.h"

namespace {

using enum CharaParamType;
using MCharaParam::GetParam;

// The balance of the game's own monsters against a party that fights by itself.
class Battles : public NewGame {
protected:
    Battles() { game.random.Initialize(7); }

    // The party at that level, wearing what is so far up the row of its kind: 0 the first piece, 1 the last.
    void Grow(int level, double gear) {
        for (auto& member : game.playerInfo) {
            member.saveParam.lv = level;
            for (auto& slot : member.saveParam.equip) {
                if (slot.label <= EquipLabel::EQUIP_NOWEAPON) continue;
                const auto category = [](int label) {
                    return Excel::I()->GetData(static_cast<EquipLabel>(label)).EquipCategory;
                };
                int first = slot.label, last = slot.label;
                while (category(first - 1) == category(slot.label)) --first;
                while (category(last + 1) == category(slot.label)) ++last;
                slot.label = static_cast<EquipLabel>(first + static_cast<int>((last - first) * gear));
            }
        }
    }

    // Teaches each member's job: a skill every five levels, a skill level every twelve.
    void Train(int level) {
        for (auto& member : game.playerInfo) {
            for (int place = 0; const SkillLabel skill : Rules::Row(member.saveParam.mainJob).Skill) {
                if (place++ > 1 + level / 5) break;
                MCharaParam::AddSkill(member, skill, std::min(1 + level / 12, Rules::Row(skill).SkillLvMax));
                if (const int slot = MCharaParam::GetBlankPassiveSlot(member, skill); slot >= 0)
                    At(member.saveParam.passiveSkill, slot) = skill;
            }
        }
    }

    struct Outcome {
        int won = 0;        // of 20
        double rounds = 0;  // of a victory, on average
    };

    Outcome Fight(EnemyUnitLabel unit, AutoBattle::Party party) {
        Outcome outcome;
        for (int run = 0; run < 20; ++run) {
            for (auto& member : game.playerInfo) {
                member.saveParam.hpNow = GetParam(member, HpMax);
                member.saveParam.mpNow = GetParam(member, MpMax);
            }
            const int rounds = AutoBattle(unit).Fight(party);
            outcome.won += rounds > 0;
            outcome.rounds += rounds;
        }
        outcome.rounds /= std::max(outcome.won, 1);
        return outcome;
    }

    // Brings the party to the level of a group, with the equipment and skills of that level.
    void Match(EnemyUnitLabel unit) {
        const int level = Rules::Row(unit).NormalLv[0];
        Grow(level, std::min(level / 80.0, 1.0));
        Train(level);
    }

    World world;
};

TEST_F(Battles, TheFirstIsWonByAttackingInAFewRounds) {
    const Outcome outcome = Fight(EnemyUnitLabel::ENEMY_UNIT_001, AutoBattle::Party::AttacksOnly);
    EXPECT_EQ(outcome.won, 20);
    EXPECT_TRUE(outcome.rounds >= 3 && outcome.rounds <= 8) << outcome.rounds;
}

TEST_F(Battles, NoWallStandsInTheWay) {
    for (int label = EnemyUnitLabel::ENEMY_UNIT_001; label <= EnemyUnitLabel::ENEMY_UNIT_050; ++label) {
        const auto unit = static_cast<EnemyUnitLabel>(label);
        Match(unit);
        const Outcome outcome = Fight(unit, AutoBattle::Party::UsesSkills);
        EXPECT_GE(outcome.won, 12) << Rules::Row(unit).LabelName();
        EXPECT_TRUE(outcome.rounds >= 1.25 && outcome.rounds <= 9)
            << Rules::Row(unit).LabelName() << ": " << outcome.rounds;
    }
}

TEST_F(Battles, BossesTakeLongerAndCanBeBeaten) {
    std::vector<EnemyUnitLabel> bosses;
    for (int label = EnemyUnitLabel::ENEMY_UNIT_BOSS_01; label <= EnemyUnitLabel::ENEMY_UNIT_BOSS_13; ++label)
        bosses.push_back(static_cast<EnemyUnitLabel>(label));
    // The party never unlearns a skill.
    std::ranges::sort(bosses, {}, [](EnemyUnitLabel unit) { return Rules::Row(unit).NormalLv[0]; });
    game.battleAiType = eAIType::Heal;
    for (const EnemyUnitLabel unit : bosses) {
        Match(unit);
        const Outcome outcome = Fight(unit, AutoBattle::Party::UsesSkills);
        EXPECT_GE(outcome.won, 5) << Rules::Row(unit).LabelName();
        EXPECT_GE(outcome.rounds, 4) << Rules::Row(unit).LabelName();
    }
}

TEST_F(Battles, NoBossIsParalysedOrSlainAtOneStroke) {
    for (int label = EnemyUnitLabel::ENEMY_UNIT_BOSS_01; label <= EnemyUnitLabel::ENEMY_UNIT_BOSS_13; ++label) {
        const AutoBattle battle(static_cast<EnemyUnitLabel>(label));
        const CharacterInfo& boss = *BattleField::I()->enemyList.at(0);
        for (const StateLabel end : {StateLabel::PARA, StateLabel::DEAD})
            EXPECT_EQ(MCharaParam::SetTurnNum(boss, end, 1), 0) << Rules::Row(boss.enemyLabel).CharacterName.en;
    }
}

}  // namespace
