/*
 * Checks how a party is healed outside of battle, first the choice of casts alone and then the
 * button with its dialogs. The first tests hand their own four members to FieldRecovery, which
 * works on them directly: Check() tells what is possible, while CarryOut() changes HP and MP and
 * returns the casts in order. The last test uses the party of the running game instead. Both rely
 * on the skill values that the constructor writes into the tables.
 */
#include "field/player/field_recovery.h"
#include "field_test.h"
#include "rules/m_chara_param.h"
#include "tables/SELabel.h"
#include "tables/SystemStringLabel.h"

namespace {

using Outlook = FieldRecovery::Outlook;
constexpr auto revive = SkillLabel::SKILL_082_SAGE_REVIVE, areaHeal = SkillLabel::SKILL_081_SAGE_AREAHEALING,
               heal = SkillLabel::SKILL_051_PRIEST_HEALING, herb = SkillLabel::SKILL_012_ARCHER_HERB;

// Four members: one fallen, a sage, a priest and an archer.
class RecoveryTest : public FieldTest {
protected:
    // Values are percentages of the target's full HP, costs are MP. The pairs passed to Add() are
    // the current and the full amount.
    RecoveryTest() {
        for (const auto& [skill, value, cost] :
             {std::tuple{revive, 50, 10}, {areaHeal, 30, 20}, {heal, 40, 6}, {herb, 60, 4}}) {
            Edit(skill).ValA = {value};
            Edit(skill).UseMp = {cost};
        }
        Add({0, 200}, {0, 10}, {});
        Add({100, 100}, {40, 80}, {revive, areaHeal});
        Add({60, 120}, {30, 60}, {heal});
        Add({90, 150}, {12, 20}, {herb});
    }

    void Add(glm::ivec2 hp, glm::ivec2 mp, const std::vector<SkillLabel>& skills) {
        // The number of members so far selects the job, so each has a row of its own and editing
        // one does not change the full HP of another.
        const auto job = static_cast<JobLabel>(JobLabel::JOB_01_FIGHTER + party.size());
        Edit(job).InitHP.fill(hp.y);
        Edit(job).InitMP.fill(mp.y);
        CharacterInfo& member = party.emplace_back();
        member.characterType = eCharacterType::Player;
        member.saveParam.mainJob = job;
        member.saveParam.lv = 1;
        member.saveParam.hpNow = hp.x;
        member.saveParam.mpNow = mp.x;
        // Recovery goes by this list: emptying it is enough to get NoSkill further down.
        member.tempSkillList = skills;
        for (const SkillLabel skill : skills) member.saveParam.skillList.Add(skill, 1);
    }

    std::vector<int> Of(int CharacterSaveParam::* value) const {
        std::vector<int> values;
        for (const CharacterInfo& member : party) values.push_back(member.saveParam.*value);
        return values;
    }

    std::vector<CharacterInfo> party;
};

}  // namespace

TEST_F(RecoveryTest, RevivesFirstAndThenHealsByTheBestScore) {
    std::vector<std::pair<long, long>> casts;
    // The casts point into the party, so subtracting its start gives the member's index. The
    // vector must not grow while they are in use.
    for (const CharacterHealInfo& cast : FieldRecovery(party, 100).CarryOut())
        casts.emplace_back(cast.pUseChara - party.data(), cast.pTargetChara - party.data());
    // The sage revives member 0 to 100 of 200. The priest's 40 percent then gives him 80, and
    // gives member 3 the missing 60. The archer's 60 percent fills up member 2, and a last heal
    // brings member 0 from 180 to 200.
    EXPECT_EQ(casts, (decltype(casts){{1, 0}, {2, 0}, {2, 3}, {3, 2}, {2, 0}}));
    EXPECT_EQ(Of(&CharacterSaveParam::hpNow), (std::vector{200, 100, 120, 150}));
    // The sage paid 10 for the revival, the priest three times 6 and the archer 4.
    EXPECT_EQ(Of(&CharacterSaveParam::mpNow), (std::vector{0, 30, 12, 8}));
    EXPECT_EQ(FieldRecovery(party, 100).Check(), Outlook::NobodyHurt);
}

TEST_F(RecoveryTest, WhoeverIsAtTheThresholdIsNotHealed) {
    // After the revival member 0 is at 100 of 200 and member 2 at 60 of 120, both exactly 50
    // percent, which no longer counts as hurt.
    EXPECT_EQ(FieldRecovery(party, 50).CarryOut().size(), 1u) << "the revival, to half of the HP";
    EXPECT_EQ(Of(&CharacterSaveParam::hpNow), (std::vector{100, 100, 60, 90}));
}

TEST_F(RecoveryTest, SaysWhyNothingCanBeDone) {
    // The cheapest skill costs 4, so 3 MP are not enough for any.
    for (CharacterInfo& member : party) member.saveParam.mpNow = 3;
    EXPECT_EQ(FieldRecovery(party, 100).Check(), Outlook::NoMp);
    // MP are still short here, so a missing skill is reported before missing MP.
    for (CharacterInfo& member : party) member.tempSkillList.clear();
    EXPECT_EQ(FieldRecovery(party, 100).Check(), Outlook::NoSkill);
}

TEST_F(RecoveryTest, TheButtonAsksAndSavesOnlyBeforeACast) {
    Enter();
    const auto recover = [&](SystemStringLabel result) {
        Tap("CommandBar/Recover");
        TapText("Yes");
        EXPECT_TRUE(Shows(Rules::Row(result).text.en));
        EXPECT_EQ(TextOf("Party/Member2/Hp/Now"), std::to_string(Game().playerInfo[2].saveParam.hpNow))
            << "the party shows its new HP";
        ExpectGoodLayout();
        TapAt({0, 0});
        AwaitControl(*this);
        Settle();
        EXPECT_FALSE(Find("Party")) << "only while the dialog is open";
    };
    // With full HP there is nobody to heal, so the answer is a message and no save.
    for (CharacterInfo& member : Game().playerInfo)
        member.saveParam.hpNow = MCharaParam::GetParam(member, CharaParamType::HpMax);
    TakeAutoSave();
    recover(SystemStringLabel::TEXT_DIALOG_CHECK_RECOVERY_NOCHARA);
    EXPECT_FALSE(TakeAutoSave());

    // Found by job, since the place in the party is not fixed here; the party must contain a
    // priest.
    CharacterInfo& priest = *std::ranges::find(Game().playerInfo, JobLabel::JOB_06_PRIEST,
                                               [](const CharacterInfo& member) { return member.saveParam.mainJob; });
    priest.saveParam.skillList.Add(heal, 1);
    priest.saveParam.hpNow = 1;
    recover(SystemStringLabel::TEXT_DIALOG_CHECK_RECOVERY_RESULT);
    EXPECT_EQ(TimesPlayed(SELabel::SE_BATTLE_018), 1);
    EXPECT_TRUE(TakeAutoSave());
    EXPECT_GT(priest.saveParam.hpNow, 1);

    Tap("CommandBar/Recover");
    TapText("Settings");
    ExpectGoodLayout();
    Tap("Dialog/Slider");
    EXPECT_LT(Game().fieldHeal, 100);
    // The first Back leaves the settings and the second the dialog behind them.
    PressBack();
    Settle();
    PressBack();
    AwaitControl(*this);
    ExpectBackKeyOpensMenu();
}
