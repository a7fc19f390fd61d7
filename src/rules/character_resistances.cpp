#include <algorithm>

#include "rules/character_terms.h"
#include "rules/game.h"
#include "rules/numbers.h"
#include "rules/runes_in_effect.h"
#include "tables/Enemy.h"
#include "tables/Equip.h"
#include "tables/Job.h"
#include "tables/State.h"

using namespace Rules;
using enum CharaParamType;
using Rune = EnchantMagicCategoryLabel;

namespace {

struct Terms {
    StateLabel buff = StateLabel::NONE, debuff = StateLabel::NONE;
    Rune rune = Rune::NONE, allAilments = Rune::NONE;
    SkillLabel passive = SkillLabel::NONE;
    int fromLevel = 0;  // of that passive
};

// The priest's passive covers one more ailment with each level.
constexpr Terms Ailment(StateLabel buff, StateLabel debuff, Rune rune, int fromLevel) {
    return {buff, debuff, rune, Rune::ENCHANT_ABNORMAL_REGI_UP, SkillLabel::SKILL_060_PRIEST_RESISTABNORMAL, fromLevel};
}

constexpr std::array<Terms, 10> terms{{
    {.rune = Rune::ENCHANT_PYH_REGI_UP},
    {StateLabel::BUFF_REGI_FIRE_UP, StateLabel::DEBUFF_REGI_FIRE_DW, Rune::ENCHANT_FIRE_REGI_UP, Rune::NONE,
     SkillLabel::SKILL_080_ELEMENTALER_FIRERESIST},
    {StateLabel::BUFF_REGI_WATER_UP, StateLabel::DEBUFF_REGI_WATER_DW, Rune::ENCHANT_WATER_REGI_UP, Rune::NONE,
     SkillLabel::SKILL_039_KNIGHT_WATERRESIST},
    {StateLabel::BUFF_REGI_WIND_UP, StateLabel::DEBUFF_REGI_WIND_DW, Rune::ENCHANT_LIGHTNING_REGI_UP, Rune::NONE,
     SkillLabel::SKILL_089_SAGE_LIGHTNINGRESIST},
    Ailment(StateLabel::BUFF_REGI_DARK_UP, StateLabel::DEBUFF_REGI_DARK_DW, Rune::ENCHANT_DARKNESS_REGI_UP, 1),
    Ailment(StateLabel::BUFF_REGI_SIRN_UP, StateLabel::DEBUFF_REGI_SIRN_DW, Rune::ENCHANT_SILENCE_REGI_UP, 2),
    Ailment(StateLabel::BUFF_REGI_POIZ_UP, StateLabel::DEBUFF_REGI_POIZ_DW, Rune::ENCHANT_POISON_REGI_UP, 3),
    Ailment(StateLabel::BUFF_REGI_PARA_UP, StateLabel::DEBUFF_REGI_PARA_DW, Rune::ENCHANT_PARALYZE_REGI_UP, 4),
    Ailment(StateLabel::BUFF_REGI_DEAD_UP, StateLabel::NONE, Rune::ENCHANT_DEATH_REGI_UP, 5),
    {.rune = Rune::ENCHANT_HEART_REGI_UP},
}};

int OfKind(const CharacterInfo& chara, std::size_t index) {
    switch (chara.characterType) {
        case eCharacterType::Player:
            return Row(chara.saveParam.mainJob).Resist[index];
        case eCharacterType::Enemy:
            return Row(chara.enemyLabel).Resist[index];
        default:
            return 0;
    }
}

// What protects from an ailment: a rune, a resistance of 200, or for most a rune against all of them.
bool Resists(const CharacterInfo& chara, StateLabel ailment) {
    const auto blocks = [&](Rune own, CharaParamType resistance) {
        const RunesInEffect runes(chara);
        return !runes.Of(own).empty() || !runes.Of(Rune::ENCHANT_ABNORMAL_FULLREGI).empty() ||
               MCharaParam::GetParam(chara, resistance) >= 200;
    };
    switch (ailment) {
        case StateLabel::DARK:
            return blocks(Rune::ENCHANT_BLIND_FULLREGI, RegiDark);
        case StateLabel::SIRN:
            return blocks(Rune::ENCHANT_SILENCE_FULLREGI, RegiSirn);
        case StateLabel::POIZ:
            return blocks(Rune::ENCHANT_POISON_FULLREGI, RegiPoiz);
        case StateLabel::PARA:
            return blocks(Rune::ENCHANT_PARA_FULLREGI, RegiPara);
        case StateLabel::DEAD:
            return MCharaParam::GetParam(chara, RegiDead) >= 200;  // its rune is the battle's matter
        default:
            return false;
    }
}

// Turns that the dancer's passive adds to buffs of its own side and debuffs of the other.
int DancerTurns(const CharacterInfo& user, const CharacterInfo& target, StateLabel state) {
    const StateTypeLabel type = Row(state).StateType;
    const bool sameSide = user.characterType == target.characterType;
    if (type == StateTypeLabel::BUFF && sameSide) return PassiveA(user, SkillLabel::SKILL_128_DANCER_TURNPLUS);
    if (type == StateTypeLabel::DEBUFF && !sameSide) return PassiveB(user, SkillLabel::SKILL_128_DANCER_TURNPLUS);
    return 0;
}

}  // namespace

int Rules::Resistance(const CharacterInfo& chara, CharaParamType type) {
    const std::size_t index = static_cast<std::size_t>(type) - static_cast<std::size_t>(RegiObje);
    const Terms& term = terms[index];
    long long sum = OfKind(chara, index);
    for (const EquipInfo& piece : chara.saveParam.equip) sum += Row(piece.label).Resist[index];
    const RunesInEffect runes(chara);
    sum += 0LL + runes.ValueA(term.rune) + runes.ValueA(term.allAilments);
    sum += 0LL + StateParam(chara, term.buff) + StateParam(chara, term.debuff);
    if (term.passive && MCharaParam::GetSkill_Lv(chara, term.passive) >= term.fromLevel)
        sum += PassiveA(chara, term.passive);
    return Saturate(sum);
}

namespace MCharaParam {

int SetTurnNum(const CharacterInfo& chara, StateLabel type, int turn) { return Resists(chara, type) ? 0 : turn; }

int SetState(const CharacterInfo* pUse, CharacterInfo& pTarget, StateLabel state_type, int param, int turn) {
    constexpr int mostTurns = 9;
    int turns = SetTurnNum(pTarget, state_type, turn);
    if (pUse && turns > 1) turns += DancerTurns(*pUse, pTarget, state_type);
    turns = std::min(turns, mostTurns);
    pTarget.StateSet(state_type, param, turns);
    return turns;
}

}  // namespace MCharaParam
