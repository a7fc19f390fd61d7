#pragma once

#include <algorithm>

#include "battle/rules/actions.h"
#include "battle/rules/ai/m_battle_enemy.h"
#include "battle/rules/install.h"
#include "battle/rules/m_battle.h"
#include "battle/rules/range.h"
#include "battle/rules/skill_rules.h"
#include "engine/base/objects/world.h"
#include "rules/game.h"
#include "tables/Skill.h"

// Runs a routine to its end in the current world and returns the number of frames that it waited.
inline int RunToEnd(Routine routine) {
    int frames = 0;
    for (; routine.Step(); ++frames) World::Current().Frame(1.0 / 30);
    return frames;
}

// A whole battle on the real rules, without a screen and with the AI deciding for the enemies. It needs a world.
class AutoBattle {
public:
    enum class Party { AttacksOnly, UsesSkills };
    using Decide = void();  // leaves the active member's action in the battle

    explicit AutoBattle(EnemyUnitLabel unit, Decide& decideForParty = MBattleEnemy::SetFunc)
        : m_DecideForParty(decideForParty) {
        InstallBattleRules();
        MBattle::SetUpBattle(unit);
    }
    ~AutoBattle() {
        for (CharacterInfo* member : m_Field.playerList) {
            member->battleNo = -1;
            member->StateClearAll();
        }
    }

    // Returns the number of rounds that the party took to win, or 0.
    int Fight(Party party) {
        for (int round = 1; round <= 100; ++round) {
            PlayRound(party);
            if (IsOver()) return m_Field.CountStanding(eCharacterType::Player) > 0 ? round : 0;
        }
        return 0;
    }

    // How close the fight was: the smallest share of its HP that the party had after any action.
    double LowPoint() const { return m_LowPoint; }

private:
    double PartyHealth() const {
        double now = 0, most = 0;
        for (const CharacterInfo* member : m_Field.playerList) {
            now += member->saveParam.hpNow;
            most += MCharaParam::GetParam(*member, CharaParamType::HpMax);
        }
        return now / most;
    }

    bool IsOver() const {
        return m_Field.CountStanding(eCharacterType::Player) == 0 || m_Field.CountStanding(eCharacterType::Enemy) == 0;
    }

    void PlayRound(Party party) {
        MBattle::RoundUpkeep();
        for (CharacterInfo* member : m_Field.playerList)
            party == Party::AttacksOnly ? member->battleFuncParam.SetAIAtk() : member->battleFuncParam.SetAI();
        for (MBattle::GatherActors(); !m_Field.activeCharaList.empty() && !IsOver(); MBattle::GatherActors()) {
            CharacterInfo& actor = *m_Field.activeCharaList.front();
            m_Field.activeChara = &actor;
            actor.turnFunc = true;
            if (MBattle::CheckFunc(&actor)) Act(actor);
            m_LowPoint = std::min(m_LowPoint, PartyHealth());
        }
        m_Field.firstAttackType = eCharacterType::Max;
    }

    void Act(CharacterInfo& actor) {
        actor.characterType == eCharacterType::Player ? m_DecideForParty() : MBattleEnemy::SetFunc();
        if (m_Field.AIFunc == AI_FUNC::ATK) Attack(actor);
        if (m_Field.AIFunc == AI_FUNC::SKL) UseSkill(actor, Rules::Row(m_Field.AISkillLabel));
        if (m_Field.AIFunc == AI_FUNC::DEF) actor.guard = true;
        if (m_Field.AIFunc == AI_FUNC::ESC && MBattle::EscCheck(0)) MBattle::RemoveFledEnemy(actor);
        if (m_Field.AIFunc == AI_FUNC::BST)
            actor.saveParam.hpNow = MCharaParam::GetParam(actor, CharaParamType::HpMax) / 2;
    }

    static void Strike(CharacterInfo& attacker, CharacterInfo& defender) {
        MBattle::StrikeBlow(attacker, defender);
        MBattle::DeadCheck(&attacker, defender, true);
        MBattle::DeadCheck(nullptr, attacker, true);
    }

    void Attack(CharacterInfo& actor) {
        CharacterInfo& target = *MBattle::FindAttackTarget(actor, m_Field.AITargetX, m_Field.AITargetY);
        actor.doubleSkill = SkillLabel::NONE;
        Strike(actor, target);
        if (MBattle::RollPursuit(actor, target)) Strike(actor, target);
        m_Field.CounterFlag = MBattle::RollCounter(actor, target);
        if (m_Field.CounterFlag) Strike(target, actor);
        m_Field.CounterFlag = actor.setGuats = target.setGuats = false;
    }

    void UseSkill(CharacterInfo& user, const db::Skill& skill) {
        if (MBattleSkill::IsSummon(skill.SkillLabel)) RunToEnd(MBattleSkill::TargetFunc(skill, user, nullptr, 0));
        MBattleSkill::SetTargetList(user, skill.SkillLabel, true);
        std::vector<CharacterInfo*> targets;
        for (const auto [x, y] : RangeCells(skill.Range, m_Field.AITargetX, m_Field.AITargetY))
            if (CharacterInfo* target = MBattle::GetTargetCharaToPosition(x, y)) targets.push_back(target);

        MBattleSkill::MomentStart(skill, &user);
        for (CharacterInfo* target : targets) RunToEnd(MBattle::SkillFuncOne(skill, user, *target));
        MBattle::DeadCheck(nullptr, user, true);
        for (CharacterInfo* target : targets) MBattle::DeadCheck(&user, *target, true);
        MBattleSkill::MomentEnd(&user);
        if (user.characterType == eCharacterType::Enemy)
            user.doubleSkill = skill.SkillLabel;
        else
            user.saveParam.mpNow -= MBattleSkill::GetUseMp(skill.SkillLabel, user);
    }

    Decide& m_DecideForParty;
    BattleField m_Field;
    double m_LowPoint = 1;
};
