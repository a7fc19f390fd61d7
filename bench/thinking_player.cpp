#include "thinking_player.h"

#include <algorithm>

#include "battle/rules/actions.h"
#include "battle/rules/ai/options.h"
#include "battle/rules/effects/skill_traits.h"
#include "battle/rules/item_rules.h"
#include "battle/rules/skill_rules.h"
#include "tables/Item.h"

using namespace BattleRules;

// Everything is weighed in shares of the party's HP and MP: what an enemy would still take against what it costs to
// stop it.
namespace {

double PartyTotal(CharaParamType statistic) {
    double sum = 0;
    for (const CharacterInfo* member : CurrentBattle().playerList) sum += GetParam(*member, statistic);
    return std::max(sum, 1.0);
}

// What an enemy takes from the party in a round: the average of its blows and spells against the average member.
double DangerOf(const CharacterInfo& enemy) {
    constexpr double ofAilment = 0.2, ofDeath = 0.6;  // as a share of a member's HP
    SystemStringLabel label{};
    double sum = 0;
    int actions = 1, standing = 0;
    for (const CharacterInfo* member : CurrentBattle().playerList) {
        if (!IsStanding(*member)) continue;
        ++standing;
        sum += std::max(0, MBattle::GetAIAttackDmg(enemy, *member, label));
    }
    for (const auto& known : enemy.battleActiveSkillList) {
        const db::Skill& skill = Row(known->label);
        const auto& ailments = TraitsOf(known->label).afflictions;
        const bool deals = IsAttack(skill);
        if (!deals && ailments.empty()) continue;
        ++actions;
        const auto cells = std::ranges::distance(RangeCells(skill.Range, 1, 1));
        const int members = cells > 5 ? 5 : cells > 1 ? 2 : 1;  // whom it usually reaches
        const SkillDamage damage(enemy, skill);
        const double share = ailments.empty() ? 0 : Contains(ailments, DEAD) ? ofDeath : ofAilment;
        for (const CharacterInfo* member : CurrentBattle().playerList)
            if (IsStanding(*member))
                sum += members * (std::max(0, damage.Against(*member, Defence(*member), Spread::None, label)) +
                                  share * GetParam(*member, HpMax));
    }
    return sum / std::max(standing * actions, 1) / PartyTotal(HpMax);
}

// How many rounds the enemies would last against plain blows.
double RoundsOfBlows() {
    double rounds = 0;
    for (const CharacterInfo* enemy : CurrentBattle().aiEnemyList) {
        double blows = 1;
        SystemStringLabel label{};
        for (const CharacterInfo* member : CurrentBattle().playerList)
            if (IsStanding(*member)) blows += std::max(0, MBattle::GetAIAttackDmg(*member, *enemy, label));
        rounds += enemy->saveParam.hpNow / blows;
    }
    return rounds;
}

class Choice {
public:
    Choice() {
        const double rounds = 0.5 + 0.3 * RoundsOfBlows();  // skills are faster
        for (const CharacterInfo* enemy : CurrentBattle().aiEnemyList)
            m_Danger.push_back((DangerOf(*enemy) + 0.01) * rounds);
    }

    void ConsiderBlows() {
        for (const CharacterInfo* enemy : CurrentBattle().aiEnemyList) {
            SystemStringLabel label{};
            const int damage = MBattle::GetAIAttackDmg(Actor(), *enemy, label);
            const int thorns = PercentOf(damage, RuneSum(*enemy, ENCHANT_DMG_REFLECTION));
            const double hit = std::clamp(MBattle::GetHitType0(Actor(), *enemy), 0, 100) / 100.0;
            Offer(SkillLabel::NONE, {enemy->BtlPosX, enemy->BtlPosY},
                  hit * (Worth(*enemy, damage) - thorns / PartyTotal(HpMax)));
        }
    }

    void ConsiderSkills(const std::vector<SkillLabel>& skills) {
        for (const SkillLabel label : skills) {
            const SkillDamage damage(Actor(), Row(label));
            const double price = 1.0 * MBattleSkill::GetUseMp(label, Actor()) / PartyTotal(MpMax);
            ForEachAim(Row(label), CellsToTry(Row(label).Range), [&](GridCell cell, const auto& targets) {
                double worth = -price;
                for (const CharacterInfo* enemy : targets) worth += Worth(*enemy, m_Defences.Estimate(damage, *enemy));
                Offer(label, cell, worth);
            });
        }
    }

    void Take() const { Choose(m_Best); }

private:
    // What it saves to take that much from an enemy. The wounded strike on, but fall to the next blow.
    double Worth(const CharacterInfo& enemy, int damage) const {
        constexpr double ofWounds = 0.3;
        const double share = 1.0 * std::clamp(damage, 0, enemy.saveParam.hpNow) / enemy.saveParam.hpNow;
        return DangerTo(&enemy) * (share < 1 ? share * ofWounds : 1);
    }

    double DangerTo(const CharacterInfo* enemy) const {
        const auto& enemies = CurrentBattle().aiEnemyList;
        return m_Danger[static_cast<std::size_t>(std::ranges::find(enemies, enemy) - enemies.begin())];
    }

    void Offer(SkillLabel skill, GridCell cell, double worth) {
        if (worth <= m_Worth) return;
        m_Worth = worth;
        m_Best = {skill, cell.x, cell.y, 0};
    }

    std::vector<double> m_Danger;
    Defences m_Defences;
    double m_Worth = -1e9;
    AITargetInfo m_Best{SkillLabel::NONE, 0, 0, 0};
};

// Uses up the member's turn. Returns false if there is none in the bag or the target does not need it.
bool UseBottle(ItemLabel bottle, CharacterInfo& target) {
    int& left = Game().itemList[bottle].have;
    if (left == 0 || !MBattleItem::TargetCheck(bottle, &Actor(), &target, true)) return false;
    --left;
    MBattle::ItemFuncOne(Row(bottle), Actor(), target);
    CurrentBattle().AIFunc = AI_FUNC::END;
    return true;
}

}  // namespace

void DecideByThinking() {
    const auto isInDanger = [](const CharacterInfo* member) { return IsStanding(*member) && HpPercent(*member) < 35; };
    MBattleEnemy::Initialize_AIData();
    if (!CurrentBattle().aiSkillList_Heal.empty() && std::ranges::any_of(CurrentBattle().playerList, isInDanger))
        return MBattleEnemy::SetFunc();
    Choice choice;
    choice.ConsiderBlows();
    choice.ConsiderSkills(CurrentBattle().aiSkillList_Attack);
    choice.ConsiderSkills(CurrentBattle().aiSkillList_Magic);
    choice.Take();
}

void DecideWithBottles() {
    using enum ItemLabel;
    constexpr int hurt = 40, drained = 20;  // percent
    const auto use = [](CharacterInfo& target, std::initializer_list<ItemLabel> bottles) {
        return std::ranges::any_of(bottles, [&](ItemLabel bottle) { return UseBottle(bottle, target); });
    };
    MBattleEnemy::Initialize_AIData();
    const bool heals = !CurrentBattle().aiSkillList_Heal.empty();
    for (CharacterInfo* member : CurrentBattle().playerList) {
        if (!IsStanding(*member) && use(*member, {ITEM_REVIVAL_POTION})) return;
        if (!heals && HpPercent(*member) < hurt &&
            use(*member, {ITEM_HEAL_BOTTLE_L, ITEM_HEAL_BOTTLE_M, ITEM_HEAL_BOTTLE_S}))
            return;
    }
    if (MpPercent(Actor()) < drained && use(Actor(), {ITEM_MANA_BOTTLE_L, ITEM_MANA_BOTTLE_M, ITEM_MANA_BOTTLE_S}))
        return;
    MBattleEnemy::SetFunc();
}
