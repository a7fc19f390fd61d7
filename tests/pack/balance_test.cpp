#include <algorithm>
#include <cmath>
#include <filesystem>
#include <gtest/gtest.h>
#include <random>

#include "tables/tables.h"

namespace {

struct Fighter {
    int hp, atk, def, mat, mdf, hit, avd, luk;
};

// How long plain attacks take, by the rules' formulas without criticals, skills and healing.
class Balance : public testing::Test {
protected:
    Balance() { ReadTables(pack, tables); }

    // Of a statistic that grows from its first to its last value.
    static int At(int level, int first, int last) { return first + (last - first) * (level - 1) / 98; }

    // Wears what its job starts with, or the piece of that kind so far up its row: 0 the first, 1 the last.
    Fighter Member(JobLabel label, int level, double gear) const {
        const auto& job = tables.Job[label];
        Fighter member{At(level, job.InitHP[0], job.LimitHP[0]),   At(level, job.InitATK[0], job.LimitATK[0]),
                       At(level, job.InitDEF[0], job.LimitDEF[0]), At(level, job.InitMAT[0], job.LimitMAT[0]),
                       At(level, job.InitMDF[0], job.LimitMDF[0]), At(level, job.InitHIT[0], job.LimitHIT[0]),
                       At(level, job.InitAVD[0], job.LimitAVD[0]), At(level, job.InitLUK[0], job.LimitLUK[0])};
        for (const int first : {job.EquipRight, job.EquipLeft, job.EquipHead, job.EquipBody, job.EquipFoot}) {
            int last = first;
            while (first != 0 && tables.Equip[last + 1].EquipCategory == tables.Equip[first].EquipCategory) ++last;
            const auto& piece = tables.Equip[first + static_cast<int>((last - first) * gear)];
            member.atk += piece.EquipATK[0];
            member.def += piece.EquipDEF[0];
            member.mat += piece.EquipMAT[0];
            member.mdf += piece.EquipMDF[0];
            member.hit += piece.EquipHIT[0];
            member.avd += piece.EquipAVD[0];
        }
        return member;
    }

    Fighter Monster(EnemyLabel label, int level) const {
        const auto& row = tables.Enemy[label];
        return {At(level, row.InitHP, row.LimitHP),   At(level, row.InitATK, row.LimitATK),
                At(level, row.InitDEF, row.LimitDEF), At(level, row.InitMAT, row.LimitMAT),
                At(level, row.InitMDF, row.LimitMDF), At(level, row.InitHIT, row.LimitHIT),
                At(level, row.InitAVD, row.LimitAVD), At(level, row.InitLUK, row.LimitLUK)};
    }

    void Attack(const Fighter& from, std::vector<Fighter>& others) {
        std::vector<Fighter*> standing;
        for (auto& other : others)
            if (other.hp > 0) standing.push_back(&other);
        if (from.hp <= 0 || standing.empty()) return;
        Fighter& target = *standing[random() % standing.size()];
        const int chance = (from.luk - target.luk) / 3 + (from.hit - target.avd) / 2 + 100;
        if (static_cast<int>(random() % 100) >= chance) return;
        const auto damage = [](int power, int against) {
            return static_cast<int>(power * power / std::pow(against, 1.25f));
        };
        target.hp -= std::max(damage(from.atk, target.def), damage(from.mat, target.mdf));  // casters cast
    }

    // The number of rounds, or 0 for a defeat.
    int Fight(const db::EnemyUnit& group, int level, double gear) {
        std::vector<Fighter> party, enemies;
        for (const auto job : {JobLabel::JOB_01_FIGHTER, JobLabel::JOB_02_ARCHER, JobLabel::JOB_06_PRIEST,
                               JobLabel::JOB_07_WIZARD, JobLabel::JOB_10_THIEF})
            party.push_back(Member(job, level, gear));
        for (int i = 0; i < static_cast<int>(group.Enemy.size()); ++i)
            if (static_cast<int>(random() % 100) < group.SetPar[i])
                enemies.push_back(Monster(group.Enemy[i], group.NormalLv[i]));
        const auto isOver = [](const std::vector<Fighter>& side) {
            return std::ranges::all_of(side, [](const Fighter& each) { return each.hp <= 0; });
        };
        for (int round = 1; round < 50; ++round) {
            for (const auto& member : party) Attack(member, enemies);
            if (isOver(enemies)) return round;
            for (const auto& enemy : enemies) Attack(enemy, party);
            if (isOver(party)) return 0;
        }
        return 0;
    }

    Pack pack{"content", std::filesystem::temp_directory_path()};
    Tables tables;
    std::mt19937 random{7};
};

TEST_F(Balance, TheFirstBattleLastsThreeToEightRounds) {
    const auto& first = tables.EnemyUnit[EnemyUnitLabel::ENEMY_UNIT_001];
    int good = 0;
    for (int run = 0; run < 100; ++run) {
        const int rounds = Fight(first, 1, 0);
        good += rounds >= 3 && rounds <= 8;
    }
    EXPECT_GE(good, 95);
}

TEST_F(Balance, ThereIsNoWallOnTheWay) {
    for (int unit = EnemyUnitLabel::ENEMY_UNIT_001; unit <= EnemyUnitLabel::ENEMY_UNIT_050; ++unit) {
        const auto& group = tables.EnemyUnit[unit];
        const int level = group.NormalLv[0];
        int won = 0, all = 0;
        for (int run = 0; run < 20; ++run) {
            const int rounds = Fight(group, level, level / 80.0);
            won += rounds > 0;
            all += rounds;
        }
        EXPECT_GE(won, 10) << "even without healing: " << group.EnemyUnitLabel_string;
        EXPECT_TRUE(all >= 50 && all <= 180) << group.EnemyUnitLabel_string << " takes " << all / 20.0 << " rounds";
    }
}

}  // namespace
