// What a statistic costs: it is computed at every call. Aim: 100,000 calls for a fully equipped member in under 100
// ms.

#include <benchmark/benchmark.h>

#include "rig/neutral_tables.h"
#include "rules/m_chara_param.h"
#include "state/game_state.h"
#include "tables/Equip.h"
#include "tables/God.h"
#include "tables/Job.h"
#include "tables/Rune.h"

namespace {

template <class Label>
auto& Row(Label label) {
    return const_cast<std::remove_cvref_t<decltype(NeutralTables().GetData(label))>&>(NeutralTables().GetData(label));
}

// Every place for a rune is taken.
void Equip(CharacterInfo& hero) {
    hero.characterType = eCharacterType::Player;
    hero.battleNo = 0;
    hero.saveParam.lv = 50;
    hero.saveParam.mainJob = JobLabel::JOB_01_FIGHTER;
    hero.saveParam.subJob = JobLabel::JOB_02_ARCHER;
    hero.saveParam.god = GodLabel::GOD_01_SUN;
    Row(JobLabel::JOB_01_FIGHTER).InitATK = {40, 40};
    Row(JobLabel::JOB_01_FIGHTER).LimitATK = {980, 980};
    Row(JobLabel::JOB_01_FIGHTER).TypeATK = {1.2f, 1.2f};
    Row(JobLabel::JOB_02_ARCHER).SubATK = 0.9f;
    Row(GodLabel::GOD_01_SUN).EnchantMagicAbility = {RuneLabel::ENCHANT_ATK_UP_001, RuneLabel::ENCHANT_ATK_UP_002};
    Row(RuneLabel::ENCHANT_ATK_UP_003).EnchantMagicCategory = EnchantMagicCategoryLabel::ENCHANT_DYING_ATK;
    Row(RuneLabel::ENCHANT_ATK_UP_003).ValA = 30;
    constexpr std::array pieces{EquipLabel::EQUIP_ONESWORD_01, EquipLabel::EQUIP_SHIELD_01,
                                EquipLabel::EQUIP_HELM_01,     EquipLabel::EQUIP_ARMOR_01,
                                EquipLabel::EQUIP_BOOTS_01,    EquipLabel::EQUIP_ACCESSORY_01};
    for (std::size_t slot = 0; slot < pieces.size(); ++slot) {
        auto& row = Row(pieces[slot]);
        row.EquipATK = {10, 20};
        row.EnchantMagicAbilityUnique = RuneLabel::ENCHANT_HP_UP_001;
        row.EnchantMagicAbility = {RuneLabel::ENCHANT_DEF_UP_001, RuneLabel::ENCHANT_DEF_UP_002};
        hero.saveParam.equip[slot] = {pieces[slot], 1, RuneLabel::ENCHANT_ATK_UP_003, RuneLabel::ENCHANT_ATK_UP_004};
    }
}

void Statistic(benchmark::State& state, CharaParamType type) {
    GameState game;
    game.Initialize();
    Equip(game.playerInfo[0]);
    for (auto _ : state) benchmark::DoNotOptimize(MCharaParam::GetParam(game.playerInfo[0], type));
}
BENCHMARK_CAPTURE(Statistic, Attack, CharaParamType::Atk);
BENCHMARK_CAPTURE(Statistic, MostHP, CharaParamType::HpMax);
BENCHMARK_CAPTURE(Statistic, Resistance, CharaParamType::RegiFire);

}  // namespace
