#include "rules/party.h"

#include <algorithm>

#include "engine/base/at.h"
#include "ports/saving.h"
#include "ports/system.h"
#include "rules/game.h"
#include "rules/growth.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "rules/passive_slots.h"
#include "rules/runes_in_effect.h"
#include "tables/Enemy.h"
#include "tables/ExpTable.h"
#include "tables/Flag.h"
#include "tables/Job.h"

using namespace Rules;

namespace {

// By EquipParts.
std::array<EquipLabel, 6> FirstPieces(JobLabel job) {
    const auto& row = Row(job);
    return {row.EquipRight, row.EquipLeft, row.EquipHead, row.EquipBody, row.EquipFoot, row.EquipAccessory};
}

void Wear(CharacterInfo& chara, EquipParts slot, const EquipInfo& piece) {
    const bool bare = !piece.label && slot == EquipParts::RHnd;
    chara.saveParam.equip[static_cast<std::size_t>(slot)] = bare ? EquipInfo{EquipLabel::EQUIP_NOWEAPON} : piece;
}

bool HasReached(std::span<CharacterInfo* const> members, int level) {
    return std::ranges::any_of(members, [level](const CharacterInfo* member) {
        return member->saveParam.hpNow > 0 && member->backLv < level && member->saveParam.lv >= level;
    });
}

void LearnFirstSkills(CharacterInfo& chara) {
    auto& member = chara.saveParam;
    member.skillList = {};
    MCharaParam::AddSkill(chara, member.mainJob);
    member.passiveSkill = {};
    for (const auto& skill : member.skillList)
        if (const int slot = MCharaParam::GetBlankPassiveSlot(chara, skill->label); slot >= 0)
            At(member.passiveSkill, slot) = skill->label;
}

void EmptyMember(CharacterInfo& chara, int no) {
    chara.characterType = eCharacterType::Player;
    chara.dID = no;
    chara.saveParam.fID = no;
    chara.saveParam.god = GodLabel::GOD_01_SUN;
    chara.saveParam.lv = 1;
    MCharaParam::FillPoints(chara);
}

}  // namespace

namespace MCharaParam {

bool AddExp(CharacterInfo& chara, int addParam) {
    auto& member = chara.saveParam;
    const Progress before{member.lv, member.exp};
    const Progress now =
        GainExp(before, addParam, [](int level) { return Row(static_cast<ExpTableLabel>(level)).NextPoint; });
    member.lv = now.level;
    member.exp = now.exp;
    return now.level > before.level;
}

void CutPointsToMaxima(CharacterInfo& chara) {
    auto& member = chara.saveParam;
    member.hpNow = std::min(member.hpNow, GetParam(chara, CharaParamType::HpMax));
    member.mpNow = std::min(member.mpNow, GetParam(chara, CharaParamType::MpMax));
}

void FillPoints(CharacterInfo& chara) {
    chara.saveParam.hpNow = GetParam(chara, CharaParamType::HpMax);
    chara.saveParam.mpNow = GetParam(chara, CharaParamType::MpMax);
}

void InitPlayerList(bool debug) {
    GameState& game = Game();
    Ports::Saving::SystemLoad();
    game.InitializeFlagReset();
    game.Initialize();
    game.jewel = Ports::System::jewelBalance();
    game.CalendarWeek = 1;
    game.shopRank = ShopRankLabel::RANK_01;
    MTrophy::SetParam(TrophyTableLabel::TROPHY_TABLE_M7SHOP_01, game.shopRank);
    for (int no = 0; CharacterInfo & chara : game.playerInfo) EmptyMember(chara, no++);
    MTrophy::PlayerLvTrophyUpdate();
    MTrophy::PlayerSkillTrophyUpdate();
    ForEachLabel<FlagLabel>([](FlagLabel label) { MFunc::SetFlagParam(label, Row(label).Val); });
}

void CharaCreate(CharacterInfo& pChara, std::string_view name, int gen, int job_no, GodLabel god, int lv) {
    auto& member = pChara.saveParam;
    member.mainJob = job_no == -1 ? JobLabel::NONE : At(initJob, job_no);
    if (!member.mainJob) return;
    member.subJob = JobLabel::NONE;
    member.sName = name;
    member.god = god;
    member.gen = gen;
    member.lv = lv;
    for (int slot = 0; const EquipLabel label : FirstPieces(member.mainJob))
        Wear(pChara, static_cast<EquipParts>(slot++), {label});
    LearnFirstSkills(pChara);
    FillPoints(pChara);
}

void SetInitEquip(CharacterInfo& pChara) {
    const auto pieces = FirstPieces(pChara.saveParam.mainJob);
    for (const EquipLabel label : pieces) MItem::AddItem(ITEM_TYPE::EQUIP, label, 1);
    for (int slot = 0; const EquipLabel label : pieces)
        Wear(pChara, static_cast<EquipParts>(slot++), MItem::GetInfo(label));
}

CharacterInfo* GetForceCharaInfo(int no) {
    if (no < 0 || no >= partySize) return nullptr;
    for (CharacterInfo& chara : Game().playerInfo)
        if (chara.saveParam.fID == no) return &chara;
    return nullptr;
}

std::string_view GetNameJp(const CharacterInfo& chara) {
    if (chara.characterType == eCharacterType::Player) return chara.saveParam.sName;
    return chara.characterType == eCharacterType::Enemy ? Row(chara.enemyLabel).CharacterName.ja : std::string_view{};
}
std::string_view GetNameEn(const CharacterInfo& chara) {
    return chara.characterType == eCharacterType::Enemy ? Row(chara.enemyLabel).CharacterName.en : GetNameJp(chara);
}

std::string_view GetBattleIconName(const CharacterInfo& chara) {
    if (chara.characterType == eCharacterType::Enemy) return Row(chara.enemyLabel).BattleIconName;
    if (chara.characterType != eCharacterType::Player) return {};
    if (chara.dID == 0) return GlobalDefine::PLAYER_ICON;
    return At(Row(chara.saveParam.mainJob).BattleIconName, chara.saveParam.gen);
}

int GetEnchanMagicMax(EnchantMagicCategoryLabel category) {
    int most = 0;
    for (int no = 0; no < partySize; ++no)
        if (const CharacterInfo* member = GetForceCharaInfo(no))
            most = std::max(most, MItem::GetMagicParamValueA(*member, category));
    return most;
}

}  // namespace MCharaParam

void Rules::RecordPartyLevel() {
    int level = 0;
    for (const CharacterInfo& member : Game().playerInfo) level = std::max(level, member.saveParam.lv);
    MFunc::SetFlagParam(FlagLabel::Flag_CharaLv, level);
    MTrophy::PlayerLvTrophyUpdate();
}

bool Rules::HasOpenedSubJob(std::span<CharacterInfo* const> members) {
    return HasReached(members, GlobalDefine::SUB_JOB_ENABLE);
}

bool Rules::HasOpenedPassiveSlot(std::span<CharacterInfo* const> members) {
    return std::ranges::any_of(passiveSlotLevels, [&](int level) { return HasReached(members, level); });
}
