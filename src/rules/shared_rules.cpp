#include <algorithm>
#include <numeric>

#include "engine/base/at.h"
#include "rules/character_terms.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/numbers.h"
#include "rules/party.h"
#include "rules/runes_in_effect.h"
#include "tables/Job.h"
#include "tables/PartsPoint.h"
#include "tables/ShopRank.h"

using namespace Rules;

namespace {

int PriceOfHealing(int level, int hp, int hpMax, int mp, int mpMax) {
    if (hp < 1) return level * 10 + 240;
    // What a member still has is taken off; nobody has more than everything.
    const auto share = [](int now, int max, int full) {
        return max > 0 ? std::clamp<long long>(1LL * now * full / max, 0, full) : full;
    };
    return Saturate((level / 10 + 1) * (150 - share(hp, hpMax, 100) - share(mp, mpMax, 50)));
}

}  // namespace

namespace MFunc {

const db::ShopRank* GetNextRank() {
    const int next = Game().shopRank + 1;
    return next < ShopRankLabel::Num ? &Row(static_cast<ShopRankLabel>(next)) : nullptr;
}
bool LankUpCheck_RankMony() { return GetNextRank() && Game().rankMony >= GetNextRank()->Sales; }
bool LankUpCheck_HappyPoint() { return GetNextRank() && Game().happyPoint >= GetNextRank()->HappyPoint; }
bool LankUpCheck_ServicesPoint() {
    return GetNextRank() && GetFlagParam(FlagLabel::OfferingPoint) >= GetNextRank()->ServicesPoint;
}
bool LankUpCheck_Event() { return GetNextRank() && IfFlagParam(*GetNextRank()); }
qLanguageText Get_EventName() { return GetNextRank() ? GetNextRank()->RankUpText : qLanguageText(); }

int GetHealMoney(const CharacterInfo& chara) {
    const auto& member = chara.saveParam;
    if (!member.mainJob) return 0;
    return PriceOfHealing(member.lv, member.hpNow, MCharaParam::GetParam(chara, CharaParamType::HpMax), member.mpNow,
                          MCharaParam::GetParam(chara, CharaParamType::MpMax));
}

void GetSearchPointParts(PartsPointLabel point) {
    const bool hard = Game().mapMode == MAP_MODE::HARD;
    int least = hard ? 6 : 4, most = hard ? 12 : 8;
    for (int no = 0; no < partySize; ++no) {
        const CharacterInfo* member = MCharaParam::GetForceCharaInfo(no);
        if (!member) continue;
        const RunesInEffect runes(*member);
        least += PassiveA(*member, SkillLabel::SKILL_120_EXPLORER_SEARCHUP) +
                 runes.ValueA(EnchantMagicCategoryLabel::ENCHANT_FIELD_PICK);
        most += PassiveB(*member, SkillLabel::SKILL_120_EXPLORER_SEARCHUP) +
                runes.ValueB(EnchantMagicCategoryLabel::ENCHANT_FIELD_PICK);
    }
    const auto& row = Row(point);
    const int total = std::accumulate(row.Par.begin(), row.Par.end(), 0);
    auto& found = Game().searchPartsList;
    found = {};
    for (int left = Game().random.GetRange(least, most + 1); left > 0; --left) {
        int drawn = Game().random.GetRange(0, total);
        std::size_t picked = 0;
        while (picked < row.Par.size() && drawn >= row.Par[picked]) drawn -= row.Par[picked++];
        ++At(found, row.Parts[picked < row.Par.size() ? picked : 0]);
    }
}

std::string_view GetFaceFileName(const db::Job& job, int gen, int type, bool player_check) {
    if (type == 0) return player_check ? GlobalDefine::PLAYER_WIN_01 : At(job.Win01_Image, gen);
    if (type == 1) return player_check ? GlobalDefine::PLAYER_WIN_02 : At(job.Win02_Image, gen);
    return {};
}

bool CheckFoodChara(EquipLabel, int have_num) {
    const auto& party = Game().playerInfo;
    return have_num > 0 && std::any_of(party.begin(), party.end(), [](const CharacterInfo& member) {
               return member.saveParam.hpNow > 0 && member.saveParam.eatPar < 100;
           });
}

}  // namespace MFunc
