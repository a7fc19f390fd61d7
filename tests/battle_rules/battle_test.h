/*
 * Provides the battlefield on which the rules are tested without a screen. The constructor fills
 * the tables with neutral values; tests then add combatants, change their statistics, teach
 * skills, give runes and fix the random numbers. What the rules would display goes to
 * RecordingView, which stores it for later checks. Each combatant has its own table row, so a
 * change to one leaves the others as they are.
 */
#pragma once

#include <gmock/gmock.h>

#include "battle/rules/battle_view.h"
#include "engine/base/at.h"
#include "engine/base/text/text_values.h"
#include "rig/auto_battle.h"
#include "rig/rules_test.h"
#include "tables/ElementTypeLabel.h"
#include "tables/SystemStringLabel.h"

using namespace values_of_ItemLabel;
using namespace values_of_SkillLabel;
using namespace values_of_StateLabel;
using namespace values_of_SystemStringLabel;
using enum CharaParamType;
using testing::ElementsAre;
using testing::IsEmpty;

// Remembers what the rules showed.
class RecordingView : public BattleView {
public:
    void ShowPopUp(CharacterInfo&, DamageViewParam popUp) override {
        popUps.push_back(popUp.message);
        color = popUp.colorType;
    }
    void ShowNotice(const qLanguageText& text, std::string_view) override { notices.push_back(text.en); }
    void SetBalloon(const CharacterInfo&, bool shown) override { balloon = shown; }
    // The callback is kept and not called, so the dialog counts as open until the test clears tap.
    void ShowStolenGoods(EnemyLabel, std::function<void()> take) override { tap = std::move(take); }
    bool IsDialogOpen() const override { return tap != nullptr; }
    void OpenLibrary(CharacterInfo&) override { panelOpen = true; }
    bool IsLibraryOpen() const override { return panelOpen; }

    std::vector<std::string> popUps, notices;
    DamageColorType color{};  // of the last pop-up
    bool balloon = false, panelOpen = false;
    std::function<void()> tap;
};

// A battle over neutral tables. Every combatant has a table row of its own, with 100 in each statistic and resistance.
// A text reads as the name of its label without the prefix.
class BattleTest : public RulesTest {
protected:
    BattleTest() {
        InstallBattleRules();
        for (int i = TEXT_FUNC_ATTACK; i <= TEXT_BATTLE_NO_COUNTER; ++i) {
            const auto label = static_cast<SystemStringLabel>(i);
            // The search starts behind "TEXT_" and finds the underscore after the group:
            // TEXT_FUNC_ATTACK becomes ATTACK, and TEXT_BATTLE_NO_COUNTER becomes NO_COUNTER.
            const std::string name(NameOf(label).substr(NameOf(label).find('_', 5) + 1));
            Row(label).text = {name, name};
        }
        for (int i = BUFF_ATK_P_UP; i < StateLabel::Num; ++i) {
            const auto state = static_cast<StateLabel>(i);
            // The type follows from the prefix of the label; whatever has neither of the two
            // counts as a BUFF.
            Row(state).StateType = NameOf(state).starts_with("MOMENT_")   ? StateTypeLabel::MOMENT
                                   : NameOf(state).starts_with("DEBUFF_") ? StateTypeLabel::DEBUFF
                                                                          : StateTypeLabel::BUFF;
        }
        game.selectFormation = FormationLabel::FORMATION_01;
        // Places the members on cells 0, 2, 4, 6 and 8: two in front, one in the middle and two at
        // the back.
        Row(game.selectFormation).FormationPos = {1, 0, 2, 0, 3, 0, 4, 0, 5};
        Row(TrophyTableLabel::TROPHY_TABLE_M7ADV_03).TrophyValMax = 99999;
        Numbers({50});
    }

    CharacterInfo& AddMember() {
        const auto no = static_cast<int>(field.playerList.size());
        CharacterInfo& member = At(game.playerInfo, no);
        member.characterType = eCharacterType::Player;
        member.saveParam.fID = no;
        member.saveParam.lv = 1;
        // Has to be set before SetDefaults, which writes the statistics into the row of this job.
        member.saveParam.mainJob = static_cast<JobLabel>(no + 1);
        Row(member.saveParam.mainJob).AIParam.fill(100);
        SetDefaults(member);
        field.CreatePlayer(member);
        // Reset after CreatePlayer, so that no speed from there remains and tests start from equal
        // values.
        member.battleSpeed = 0;
        return member;
    }

    CharacterInfo& AddEnemy() {
        // Used twice: as the cell and, plus one, as the label, which gives each enemy its own row.
        const int cell = m_Enemies++;
        CharacterInfo& enemy = *field.CreateEnemy(static_cast<EnemyLabel>(cell + 1), cell, 1);
        Row(enemy.enemyLabel).AIParam.fill(100);
        // Comes after the creation, because the row is found through the enemy's label. It also
        // fills HP and MP from the new maxima.
        SetDefaults(enemy);
        enemy.battleSpeed = 0;
        return enemy;
    }

    // Setting a maximum also fills the points.
    void Set(CharacterInfo& chara, std::initializer_list<std::pair<CharaParamType, int>> values) {
        for (const auto& [type, value] : values) {
            // Both ends of the growth get the same value, so the level makes no difference. Rows
            // of jobs hold a pair in each column, rows of enemies a single number.
            if (chara.characterType == eCharacterType::Enemy)
                SetColumn(Row(chara.enemyLabel), type, value, value);
            else
                SetColumn(Row(chara.saveParam.mainJob), type, value, std::array{value, value});
            if (type == HpMax) chara.saveParam.hpNow = value;
            if (type == MpMax) chara.saveParam.mpNow = value;
        }
    }

    // The numbers are cast to ActionTypeLabel, so they must stay in step with it. Aim is stored as
    // the skill's target by its position.
    enum Kind { physical = 1, magic = 2, support = 5, passive = 8 };
    enum Aim { opponents, allies, others, self };

    // Teaches a skill that always hits one cell and costs 1 MP.
    db::Skill& Teach(CharacterInfo& chara, SkillLabel label, Kind kind, Aim aim, std::array<int, 3> values = {}) {
        // This is the shared row of the skill: later changes through the returned reference apply
        // to everyone who knows it.
        db::Skill& skill = Row(label);
        skill.ActionType = static_cast<ActionTypeLabel>(kind);
        skill.Target = aim;
        skill.SkillHitType = 2;
        skill.Range = RangeLabel::RANGE_01;
        skill.ElmentType = ElementTypeLabel::ELEMENT_PHYSICAL;
        skill.UseLimit.fill(true);
        skill.AIType.fill(10);
        skill.UseMp = {1};
        skill.ValA = {values[0]};
        skill.ValB = {values[1]};
        skill.ValC = {values[2]};
        chara.saveParam.skillList.Add(label, 1);
        if (kind == passive)
            *std::ranges::find(chara.saveParam.passiveSkill, SkillLabel::NONE) = label;
        else
            chara.battleActiveSkillList.push_back(chara.saveParam.skillList.back());
        return skill;
    }

    void GiveRune(CharacterInfo& chara, EnchantMagicCategoryLabel category, int value,
                  RuneLabel label = RuneLabel::ENCHANT_HP_UP_001) {
        // The rune's row is rewritten. Two different runes therefore need two labels, or the
        // second call changes the first rune as well.
        Row(label).EnchantMagicCategory = category;
        Row(label).ValA = value;
        EquipInfo& weapon = chara.saveParam.equip[0];
        (weapon.magic1 ? weapon.magic2 : weapon.magic1) = label;
    }

    // The next random numbers; the last one repeats.
    void Numbers(std::vector<int> numbers) {
        // The list must not be empty, since its last number is used to fill up the table.
        numbers.resize(1000, numbers.back());
        game.random = RandomTableManager(std::move(numbers));
    }
    // Counts from the last call of Numbers, which starts a new table at position 0.
    int Draws() const { return game.random.GetNowPos(); }

    // Returns the pop-ups since the last call.
    std::vector<std::string> Shown() { return std::exchange(view.popUps, {}); }

    static int& Hp(CharacterInfo& chara) { return chara.saveParam.hpNow; }
    static int Use(const db::Skill& skill, CharacterInfo& user, CharacterInfo& target) {
        // Runs the effect on one target to its end at once, with no choice by the AI before it.
        return RunToEnd(MBattle::SkillFuncOne(skill, user, target));
    }

    World world;
    // Declared before the field, which refers to it, so that it is built first and destroyed last.
    RecordingView view;
    BattleField field{view};

private:
    // Luck is 0, so that no hit is critical.
    void SetDefaults(CharacterInfo& chara) {
        for (int type = 0; type <= static_cast<int>(RegiMind); ++type)
            Set(chara, {{static_cast<CharaParamType>(type), 100}});
        // Has to follow the loop, which gives luck 100 like the rest.
        Set(chara, {{Luk, 0}});
    }

    template <class Table, class Column>
    static void SetColumn(Table& row, CharaParamType type, int value, Column column) {
        // The order must be that of CharaParamType, because the type serves as the index: HP is 0,
        // MP is 1, ATK is 2.
        const std::array first{&row.InitHP,  &row.InitMP,  &row.InitATK, &row.InitDEF, &row.InitMAT,
                               &row.InitMDF, &row.InitHIT, &row.InitAVD, &row.InitSPD, &row.InitLUK};
        const std::array last{&row.LimitHP,  &row.LimitMP,  &row.LimitATK, &row.LimitDEF, &row.LimitMAT,
                              &row.LimitMDF, &row.LimitHIT, &row.LimitAVD, &row.LimitSPD, &row.LimitLUK};
        if (type <= Luk) *At(first, type) = *At(last, type) = column;
        // Resistances count from RegiObje. A type between luck and the resistances has no column
        // and changes nothing.
        if (type >= RegiObje) At(row.Resist, static_cast<int>(type) - static_cast<int>(RegiObje)) = value;
    }

    // Never goes down, so a new enemy does not get the cell or the row of a defeated one.
    int m_Enemies = 0;
};
