#pragma once

#include "rules/m_chara_param.h"

// Terms that statistics and resistances have in common.
namespace Rules {

// The values of a passive skill while it is set in a slot, otherwise 0.
inline int PassiveA(const CharacterInfo& chara, SkillLabel skill) {
    return skill && MCharaParam::isPassiveSkillEquip(chara, skill) ? MCharaParam::GetSkill_ValA(chara, skill) : 0;
}
inline int PassiveB(const CharacterInfo& chara, SkillLabel skill) {
    return skill && MCharaParam::isPassiveSkillEquip(chara, skill) ? MCharaParam::GetSkill_ValB(chara, skill) : 0;
}

// The strength of a status effect while it lasts.
inline int StateParam(const CharacterInfo& chara, StateLabel state) { return state ? chara.StateGetParam(state) : 0; }

int Resistance(const CharacterInfo& chara, CharaParamType type);

}  // namespace Rules
