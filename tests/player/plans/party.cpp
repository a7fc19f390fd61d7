#include "player/plans/party.h"

#include <functional>

#include "blacksmith/rules/rune_work.h"
#include "engine/base/at.h"
#include "menu/rules/loadout.h"
#include "player/plans/runes.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/Enemy.h"
#include "tables/Equip.h"
#include "tables/Job.h"
#include "tables/Rune.h"

using namespace Rules;

namespace Plans {
namespace {

// The one met last, who is usually of the newest dungeon.
EnemyLabel NewestMonster() {
    auto newest = EnemyLabel::ENEMY_001;
    ForEachLabel<EnemyLabel>([&](EnemyLabel monster) {
        if (MBook::Get(monster, MBook::eBookMons::ENCNT) && !Row(monster).BossFlag) newest = monster;
    });
    return newest;
}

// The rune that helps the party most on that piece, or NONE if the piece has one already.
RuneLabel BestRune(const CharacterInfo& member, EquipParts slot, const std::function<bool(const db::Rune&)>& isAtHand) {
    constexpr double leastGain = 0.003;
    const EquipInfo& piece = At(member.saveParam.equip, slot);
    RuneLabel best = RuneLabel::NONE;
    if (Row(piece.label).BookID == 0 || piece.magic1) return best;
    const PartyStrength strength(NewestMonster(), PartyLevel());
    const auto no = static_cast<int>(&member - Game().playerInfo.data());
    double most = leastGain;
    ForEachLabel<RuneLabel>([&](RuneLabel label) {
        if (!isAtHand(Row(label)) || !Runes::Fits(label, piece)) return;
        const double gain = strength.Gain(no, slot, &EquipInfo::magic1, label);
        if (gain <= most) return;
        most = gain;
        best = label;
    });
    return best;
}

}  // namespace

int PartyLevel() {
    int sum = 0;
    for (const CharacterInfo& member : Game().playerInfo) sum += member.saveParam.lv;
    return sum / static_cast<int>(Game().playerInfo.size());
}

int PartsOwned() {
    int sum = 0;
    for (const PartsInfo& parts : Game().partsList) sum += parts.have;
    return sum;
}

double HpShare(const CharacterInfo& member) {
    return 1.0 * member.saveParam.hpNow / MCharaParam::GetParam(member, CharaParamType::HpMax);
}

double MpShare(const CharacterInfo& member) {
    return 1.0 * member.saveParam.mpNow / MCharaParam::GetParam(member, CharaParamType::MpMax);
}

EquipLabel StartingPiece(const CharacterInfo& member, EquipParts slot) {
    const db::Job& job = Row(member.saveParam.mainJob);
    const std::array pieces{job.EquipRight, job.EquipLeft, job.EquipHead,
                            job.EquipBody,  job.EquipFoot, EquipLabel::EQUIP_ACCESSORY_01};
    return At(pieces, slot);
}

std::optional<int> BetterGear(const CharacterInfo& member, EquipParts slot) {
    const auto worth = [](const EquipInfo& piece) {
        return std::pair<int, int>(piece.label, MItem::GetMagicNum(piece));
    };
    const auto candidates = MenuRules::GearCandidates(member, slot);
    auto best = worth(At(member.saveParam.equip, slot));
    std::optional<int> choice;
    for (int i = 0; i < std::ssize(candidates); ++i) {
        const bool isOwnKind = Row(candidates[i].label).EquipCategory == Row(StartingPiece(member, slot)).EquipCategory;
        if (!isOwnKind || worth(candidates[i]) <= best) continue;
        best = worth(candidates[i]);
        choice = i;
    }
    return choice;
}

RuneLabel RuneToBuy(const CharacterInfo& member, EquipParts slot, int budget) {
    return BestRune(member, slot, [&](const db::Rune& rune) {
        return rune.BuyPrice > 0 && rune.BuyPrice <= budget && MFunc::IfFlagParam(rune);
    });
}

RuneLabel RuneToSet(const CharacterInfo& member, EquipParts slot) {
    return BestRune(member, slot, [](const db::Rune& rune) { return MItem::GetInfo(rune.RuneLabel).have > 0; });
}

}  // namespace Plans
