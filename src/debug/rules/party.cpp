#include "debug/rules/party.h"

#include <algorithm>

#include "rules/game.h"
#include "rules/growth.h"
#include "rules/m_chara_param.h"
#include "rules/party.h"
#include "rules/passive_slots.h"

using namespace Rules;

void DebugParty::ChangeLevel(CharacterInfo& member, int change) {
    auto& param = member.saveParam;
    param.lv = std::clamp(param.lv + change, 1, LevelMax);
    // The slots come first: a passive skill may have raised a maximum.
    for (std::size_t slot = 0; slot < passiveSlotLevels.size(); ++slot)
        if (param.lv < passiveSlotLevels[slot]) param.passiveSkill[slot] = SkillLabel::NONE;
    MCharaParam::CutPointsToMaxima(member);
    RecordPartyLevel();
}

void DebugParty::RaiseAllToTop() {
    for (CharacterInfo& member : Game().playerInfo) {
        member.saveParam.lv = LevelMax;
        MCharaParam::FillPoints(member);
    }
}

void DebugParty::CreateStandIns() {
    constexpr std::array names{"Kai", "Mira", "Osric", "Lena", "Pim"};
    MCharaParam::InitPlayerList(false);
    for (int no = 0; CharacterInfo & member : Game().playerInfo) {
        MCharaParam::CharaCreate(member, names[no], no % 2, no, static_cast<GodLabel>(no + 1), 1);
        MCharaParam::SetInitEquip(member);
        ++no;
    }
}
