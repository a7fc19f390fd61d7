#include <algorithm>
#include <cmath>
#include <random>

#include "game/party.h"
#include "tables/EnemyUnit.h"
#include "tables/Equip.h"

namespace {

using enum CharaParamType;
using MCharaParam::GetParam;

// How long plain attacks take, without criticals, skills and healing.
class Battles : public NewGame {
protected:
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

    std::vector<CharacterInfo> Enemies(const db::EnemyUnit& group) {
        std::vector<CharacterInfo> enemies;
        for (int i = 0; i < static_cast<int>(group.Enemy.size()); ++i) {
            if (static_cast<int>(random() % 100) >= group.SetPar[i]) continue;
            auto& enemy = enemies.emplace_back();
            enemy.characterType = eCharacterType::Enemy;
            enemy.enemyLabel = group.Enemy[i];
            enemy.saveParam.lv = group.NormalLv[i];
        }
        return enemies;
    }

    template <class Side>
    static void Refresh(Side& side) {
        for (auto& each : side) each.saveParam.hpNow = GetParam(each, HpMax);
    }

    template <class Side>
    void Attack(const CharacterInfo& from, Side& others) {
        std::vector<CharacterInfo*> standing;
        for (auto& other : others)
            if (other.saveParam.hpNow > 0) standing.push_back(&other);
        if (from.saveParam.hpNow <= 0 || standing.empty()) return;
        CharacterInfo& target = *standing[random() % standing.size()];
        const int chance =
            (GetParam(from, Luk) - GetParam(target, Luk)) / 3 + (GetParam(from, Hit) - GetParam(target, Avd)) / 2 + 100;
        if (static_cast<int>(random() % 100) >= chance) return;
        const auto damage = [&](CharaParamType power, CharaParamType against) {
            return static_cast<int>(std::pow(GetParam(from, power), 2) /
                                    std::pow(std::max(1, GetParam(target, against)), 1.25));
        };
        target.saveParam.hpNow -= std::max(damage(Atk, Def), damage(Mat, Mdf));  // casters cast
    }

    // The number of rounds, or 0 for a defeat.
    int Fight(const db::EnemyUnit& group) {
        auto& party = game.playerInfo;
        auto enemies = Enemies(group);
        Refresh(party);
        Refresh(enemies);
        const auto isOver = [](const auto& side) {
            return std::ranges::all_of(side, [](const auto& each) { return each.saveParam.hpNow <= 0; });
        };
        for (int round = 1; round < 50; ++round) {
            for (const auto& member : party) Attack(member, enemies);
            if (isOver(enemies)) return round;
            for (const auto& enemy : enemies) Attack(enemy, party);
            if (isOver(party)) return 0;
        }
        return 0;
    }

    std::mt19937 random{7};
};

TEST_F(Battles, TheFirstLastsThreeToEightRounds) {
    int good = 0;
    for (int run = 0; run < 100; ++run) {
        const int rounds = Fight(Excel::I()->GetData(EnemyUnitLabel::ENEMY_UNIT_001));
        good += rounds >= 3 && rounds <= 8;
    }
    EXPECT_GE(good, 95);
}

TEST_F(Battles, NoWallStandsInTheWay) {
    for (int unit = EnemyUnitLabel::ENEMY_UNIT_001; unit <= EnemyUnitLabel::ENEMY_UNIT_050; ++unit) {
        const auto& group = Excel::I()->GetData(static_cast<EnemyUnitLabel>(unit));
        Grow(group.NormalLv[0], group.NormalLv[0] / 80.0);
        int won = 0, all = 0;
        for (int run = 0; run < 20; ++run) {
            const int rounds = Fight(group);
            won += rounds > 0;
            all += rounds;
        }
        EXPECT_GE(won, 10) << "even without healing: " << group.EnemyUnitLabel_string;
        EXPECT_TRUE(all >= 50 && all <= 180) << group.EnemyUnitLabel_string << " takes " << all / 20.0 << " rounds";
    }
}

}  // namespace
