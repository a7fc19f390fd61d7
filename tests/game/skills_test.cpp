#include <algorithm>
#include <fmt/format.h>
#include <optional>

#include "battle/rules/battle_view.h"
#include "battle/rules/item_rules.h"
#include "game/party.h"
#include "rig/auto_battle.h"
#include "rules/action_kinds.h"
#include "tables/Enemy.h"
#include "tables/Item.h"
#include "tables/Job.h"
#include "tables/SkillInfo.h"
#include "tables/State.h"

namespace {

// Counts whatever the player would notice, but for a miss.
class Audience : public BattleView {
public:
    void ShowPopUp(CharacterInfo&, DamageViewParam popUp) override {
        seen += popUp.message != "0" && popUp.colorType != DamageColorType::Miss;
        points += std::atoi(popUp.message.c_str());
    }
    void ShowNotice(const qLanguageText&, std::string_view) override { ++seen; }
    void ShowStolenGoods(EnemyLabel, std::function<void()>) override { ++seen; }
    void OpenLibrary(CharacterInfo&) override { ++seen; }

    int seen = 0, points = 0;
};

// The game's own skills and items, each used on somebody who is wounded, blind, silenced and more.
class SkillsAndItems : public NewGame {
protected:
    SkillsAndItems() { game.random.Initialize(7); }

    void Prepare() {
        field.emplace(audience);
        game.mony = 1000;  // for pickpockets
        for (auto& member : game.playerInfo) {
            member.saveParam.lv = 30;
            field->CreatePlayer(member);
        }
        for (int cell = 0; cell < 2; ++cell) field->CreateEnemy(EnemyLabel::ENEMY_006, cell, 30);
        for (const auto* side : {&field->playerList, &field->enemyList}) {
            for (CharacterInfo* chara : *side) {
                chara->StateClearAll();
                chara->saveParam.hpNow = MCharaParam::GetParam(*chara, CharaParamType::HpMax) / 2;
                chara->saveParam.mpNow = 1;
                chara->muscleCount = 1;
            }
        }
        audience.seen = audience.points = 0;
    }

    CharacterInfo& TargetFor(int aim, CharacterInfo& user, bool revives) {
        const bool onParty = (aim == 0) != (user.characterType == eCharacterType::Player);
        CharacterInfo& target = aim >= 3 ? user : *(onParty ? field->playerList : field->enemyList)[1];
        for (const auto state :
             {StateLabel::DARK, StateLabel::SIRN, StateLabel::POIZ, StateLabel::PARA, StateLabel::BUFF_LUK_P_UP})
            target.StateSet(state, 1, 1);
        target.StateSet(StateLabel::DEBUFF_SPD_P_DW, -1, 1);
        if (revives) target.saveParam.hpNow = 0;
        return target;
    }

    std::vector<int> Traces(const CharacterInfo& user, const CharacterInfo& target) const {
        std::vector<int> traces{audience.seen, audience.points, target.saveParam.hpNow, user.escapeCount,
                                field->recallNum};
        for (const auto& state : target.stateList) {
            traces.push_back(state.turn);
            traces.push_back(state.param);
        }
        return traces;
    }

    // `use` may miss, and returns whether anything came of it.
    static void ExpectEffect(const auto& use) {
        constexpr int most = 100;
        int tries = 1;
        while (!use() && tries < most && !HasFailure()) ++tries;
        EXPECT_LT(tries, most) << "it does nothing";
    }

    // With a weapon of its level.
    static void TakeJobWith(SkillLabel skill, CharacterInfo& member) {
        Rules::ForEachLabel<JobLabel>([&](JobLabel job) {
            if (std::ranges::count(Rules::Row(job).Skill, skill) == 0) return;
            member.saveParam.mainJob = job;
            member.saveParam.equip[0].label = static_cast<EquipLabel>(Rules::Row(job).EquipRight + 6);
        });
    }

    struct Use {
        std::vector<int> before, after;  // traces
    };

    Use Try(const db::Skill& skill, int level) {
        Prepare();
        CharacterInfo& user = *(MBattleSkill::IsOfParty(skill) ? field->playerList : field->enemyList)[0];
        TakeJobWith(skill.SkillLabel, user);
        user.saveParam.skillList = {};
        user.saveParam.skillList.Add(skill.SkillLabel, level);
        CharacterInfo& target = TargetFor(skill.Target, user, skill.SkillLabel == SkillLabel::SKILL_082_SAGE_REVIVE);
        EXPECT_TRUE(MBattleSkill::TargetCheck(skill, user, target, false));

        Use use{.before = Traces(user, target)};
        RunToEnd(MBattle::SkillFuncOne(skill, user, target));
        Rules::ForEachLabel<StateLabel>([&](StateLabel state) {
            const bool lowers =
                Rules::Row(state).StateType == StateTypeLabel::DEBUFF || state == StateLabel::BUFF_TAR_DW;
            if (!target.StateCheck(state) || state <= StateLabel::DEAD || state == StateLabel::DEBUFF_HEAL_LOCK) return;
            EXPECT_GT(target.StateGetParam(state) * (lowers ? -1 : 1), 0) << Rules::Row(state).LabelName();
        });
        // Whoever runs the battle rolls the escape.
        field->activeChara = &user;
        if (skill.SkillLabel == SkillLabel::SKILL_097_THIEF_ESCAPE)
            audience.seen += MBattle::EscCheck(MCharaParam::GetSkill_ValA(user, skill.SkillLabel));
        use.after = Traces(user, target);
        return use;
    }

    static void ForEachSkillOfTheParty(const auto& visit) {
        Rules::ForEachLabel<SkillLabel>([&](SkillLabel label) {
            if (MBattleSkill::IsOfParty(Rules::Row(label))) visit(Rules::Row(label));
        });
    }

    // Whether the AI of this combatant ever decides for the skill, with everybody healthy, and then
    // with ailments and ever fewer HP.
    bool IsEverUsed(CharacterInfo& actor, SkillLabel skill) {
        field->activeChara = &actor;
        for (int health = 100; health > 0; health -= 5) {
            SetHealth(health);
            for (int decision = 0; decision < 500; ++decision) {
                MBattleEnemy::SetFunc();
                if (field->AIFunc == AI_FUNC::SKL && field->AISkillLabel == skill) return true;
            }
        }
        return false;
    }

    void SetHealth(int percent) {
        const bool inNeed = percent < 100;
        for (const auto* side : {&field->playerList, &field->enemyList})
            for (CharacterInfo* chara : *side) {
                chara->StateClearAll();
                if (inNeed)
                    for (const auto state : {StateLabel::POIZ, StateLabel::BUFF_LUK_P_UP}) chara->StateSet(state, 1, 1);
                chara->saveParam.hpNow = MCharaParam::GetParam(*chara, CharaParamType::HpMax) * percent / 100;
                chara->saveParam.mpNow = MCharaParam::GetParam(*chara, CharaParamType::MpMax);
            }
        if (inNeed) field->playerList.back()->saveParam.hpNow = 0;
    }

    World world;
    Audience audience;
    std::optional<BattleField> field;
};

TEST_F(SkillsAndItems, EveryActiveSkillDoesSomething) {
    Rules::ForEachLabel<SkillLabel>([&](SkillLabel label) {
        const db::Skill& skill = Rules::Row(label);
        if (Rules::IsPassive(skill)) return;
        for (const int level : {1, skill.SkillLvMax}) {
            SCOPED_TRACE(fmt::format("{} at level {}", skill.SkillLabel_string, level));
            ExpectEffect([&] {
                const Use use = Try(skill, level);
                return use.after != use.before;
            });
        }
    });
}

TEST_F(SkillsAndItems, MonstersUseEverySkillTheyHave) {
    Rules::ForEachLabel<EnemyLabel>([&](EnemyLabel label) {
        Prepare();
        CharacterInfo& monster = *field->CreateEnemy(label, 4, 50);
        for (const auto& skill : monster.battleActiveSkillList)
            EXPECT_TRUE(IsEverUsed(monster, skill->label))
                << Rules::Row(label).LabelName() << " " << Rules::Row(skill->label).SkillLabel_string;
    });
}

TEST_F(SkillsAndItems, TheAutomaticModesUseEverySkillWithABoxForThem) {
    game.battleAiType = eAIType::Buff;
    const EquipLabel sword = game.playerInfo[0].saveParam.equip[0].label;
    ForEachSkillOfTheParty([&](const db::Skill& skill) {
        if (std::ranges::count(skill.AIType, 0) == std::ssize(skill.AIType)) return;
        Prepare();
        CharacterInfo& member = *field->playerList[0];
        member.battleFuncParam.SetAI();
        TakeJobWith(skill.SkillLabel, member);
        member.saveParam.skillList = {};
        member.saveParam.skillList.Add(skill.SkillLabel, skill.SkillLvMax);
        MCharaParam::PlayerSkillSet(member, true);
        const bool isUsed = std::ranges::any_of(std::array{sword, Rules::Row(member.saveParam.mainJob).EquipRight},
                                                [&](EquipLabel weapon) {
                                                    member.saveParam.equip[0].label = weapon;
                                                    return IsEverUsed(member, skill.SkillLabel);
                                                });
        EXPECT_TRUE(isUsed) << skill.SkillLabel_string;
    });
}

TEST_F(SkillsAndItems, EveryBattleItemDoesSomething) {
    Rules::ForEachLabel<ItemLabel>([&](ItemLabel label) {
        if (!MBattleItem::TargetCheck(label, nullptr, nullptr, true)) return;
        const db::Item& item = Rules::Row(label);
        SCOPED_TRACE(item.ItemLabel_string);
        ExpectEffect([&] {
            Prepare();
            CharacterInfo& user = game.playerInfo[0];
            CharacterInfo& target = TargetFor(item.Target, user, label == ItemLabel::ITEM_REVIVAL_POTION);
            const auto before = Traces(user, target);
            MBattle::ItemFuncOne(item, user, target);
            return Traces(user, target) != before;
        });
    });
}

TEST_F(SkillsAndItems, DescriptionsQuoteTheSameValuesInBothLanguages) {
    ForEachSkillOfTheParty([&](const db::Skill& skill) {
        for (int level = 0; level < skill.SkillLvMax; ++level) {
            const qLanguageText& text = Rules::Row(skill.SkillInfoText[level]).SkillText;
            EXPECT_FALSE(text.en.empty()) << skill.SkillLabel_string;
            for (const auto& [mark, values] :
                 {std::pair{"ValA", &skill.ValA}, {"ValB", &skill.ValB}, {"ValC", &skill.ValC}}) {
                const bool quoted = text.en.find(mark) != std::string::npos;
                EXPECT_EQ(text.ja.find(mark) != std::string::npos, quoted) << skill.SkillLabel_string;
                EXPECT_FALSE(quoted && (*values)[level] == 0) << skill.SkillLabel_string << " quotes an empty " << mark;
            }
        }
    });
}

// Whoever pays for a skill's next level sees what it brings: another power, another text or a higher value in it.
TEST_F(SkillsAndItems, EveryLevelOfASkillReadsBetterThanTheOneBefore) {
    ForEachSkillOfTheParty([&](const db::Skill& skill) {
        const auto reading = [&](int level) {
            const std::string& text = Rules::Row(skill.SkillInfoText[level]).SkillText.en;
            const auto quoted = [&](const char* mark, int value) { return text.find(mark) == text.npos ? 0 : value; };
            return std::tuple{text, skill.Power[level], quoted("ValA", skill.ValA[level]),
                              quoted("ValB", skill.ValB[level]), quoted("ValC", skill.ValC[level])};
        };
        for (int level = 1; level < skill.SkillLvMax; ++level)
            EXPECT_NE(reading(level), reading(level - 1)) << skill.SkillLabel_string << " at level " << level + 1;
    });
}

// A chance that is certain from the start would make the further levels money for nothing.
TEST_F(SkillsAndItems, EveryLevelOfASkillDoesMoreThanTheOneBefore) {
    ForEachSkillOfTheParty([&](const db::Skill& skill) {
        if (Rules::IsPassive(skill)) return;
        std::vector<std::vector<int>> last;
        for (int level = 1; level <= skill.SkillLvMax; ++level) {
            std::vector<std::vector<int>> outcomes;
            for (int draw = 0; draw < 100; ++draw) {
                game.random.Initialize(draw);
                outcomes.push_back(Try(skill, level).after);
            }
            EXPECT_TRUE(outcomes != last) << skill.SkillLabel_string << " at level " << level;
            last = std::move(outcomes);
        }
    });
}

}  // namespace
