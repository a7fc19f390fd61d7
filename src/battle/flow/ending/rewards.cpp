#include "battle/flow/ending/rewards.h"

#include <algorithm>

#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/growth.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "rules/numbers.h"
#include "rules/party.h"
#include "rules/prices.h"
#include "rules/runes_in_effect.h"
#include "tables/ArenaLeague.h"
#include "ui/dialog/mastery_dialog.h"

namespace {

bool IsStanding(const CharacterInfo* member) { return member->saveParam.hpNow > 0; }
bool CanGrow(const CharacterInfo* member) { return IsStanding(member) && member->saveParam.lv < Rules::LevelMax; }

int PassiveValue(const CharacterInfo& member, SkillLabel skill) {
    return MCharaParam::isPassiveSkillEquip(member, skill) ? MCharaParam::GetSkill_ValA(member, skill) : 0;
}

// A bonus adds at least 1.
int WithBonus(int amount, int percent) {
    return percent > 0 ? Rules::Saturate(amount + std::max(1LL, Rules::Percent(amount, percent))) : amount;
}

}  // namespace

// Hard mode's bonus applies twice: to the pool, and again to each share.
std::vector<int> Rewards::ShareExperience(Party party, int pool, bool isHardMode) {
    const int hardBonus = isHardMode ? GlobalDefine::BATTLE_HARD_MODE_EXP : 0;
    const int learners = static_cast<int>(std::ranges::count_if(party, CanGrow));
    std::vector<int> shares;
    for (const CharacterInfo* member : party) {
        const int bonus = PassiveValue(*member, SkillLabel::SKILL_129_DANCER_EXPUP) +
                          MItem::GetMagicParamValueA(*member, EnchantMagicCategoryLabel::ENCHANT_EXP_UP);
        shares.push_back(CanGrow(member) ? WithBonus(WithBonus(WithBonus(pool, hardBonus) / learners, hardBonus), bonus)
                                         : 0);
    }
    return shares;
}

void Rewards::GrantArenaPoints(ArenaLeagueLabel league) {
    GameState& game = Rules::Game();
    const bool wasCleared = std::exchange(At(game.arenaClear, league), 1) != 0;
    game.arenaPoint = std::min(game.arenaPoint + Rules::ArenaPrize(Rules::Row(league).ArenaPoint, wasCleared),
                               GlobalDefine::ARENA_POINT_MAX);
    constexpr TrophyTableLabel bestLeague = TrophyTableLabel::TROPHY_TABLE_M7ADV_08;
    if (At(game.trophyParam, bestLeague) < league) MTrophy::SetParam(bestLeague, league);
}

void Rewards::GrantDrops(std::span<const DropItemInfo> drops) {
    for (const DropItemInfo& drop : drops)
        if (drop.num > 0 && drop.type <= ITEM_TYPE::RUNE) MItem::AddItem(drop.type, drop.label_id, drop.num);
}

std::vector<ProficiencyViewInfo> Rewards::PractiseEquipment(Party party) {
    constexpr int byBattle = 1;
    std::vector<ProficiencyViewInfo> notices;
    for (const CharacterInfo* member : party) {
        if (!IsStanding(member)) continue;
        const int rate = 100 + PassiveValue(*member, SkillLabel::SKILL_088_SAGE_PROFICIENCYUP);
        for (const EquipInfo& worn : member->saveParam.equip) {
            if (worn.label == EquipLabel::NONE || worn.label == EquipLabel::EQUIP_NOWEAPON) continue;
            MItem::AddProficiency(worn.label, byBattle, 1, rate);
            const bool isListed = std::ranges::count(notices, worn.label, &ProficiencyViewInfo::equip) > 0;
            if (MItem::GetProficiencyNewGet(worn.label) && !isListed)
                std::ranges::copy(MasteryNotices(worn.label), std::back_inserter(notices));
        }
    }
    return notices;
}

void Rewards::RecordGrowth() {
    Rules::RecordPartyLevel();
    MTrophy::PlayerSkillTrophyUpdate();
}
