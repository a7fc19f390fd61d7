#include "menu/rules/loadout.h"

#include <algorithm>
#include <utility>

#include "engine/base/at.h"
#include "menu/rules/party.h"
#include "rules/action_kinds.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "rules/weapon_mastery.h"
#include "tables/Equip.h"
#include "tables/Skill.h"

using Rules::Game;
using Rules::Row;

namespace MenuRules {
namespace {

void CutPartyToMaxima() {
    for (CharacterInfo& member : Game().playerInfo) MCharaParam::CutPointsToMaxima(member);
}

}  // namespace

std::vector<EquipInfo> GearCandidates(const CharacterInfo& member, EquipParts slot) {
    std::vector<EquipInfo> stacks;
    for (const EquipInfo& stack : Game().equipList)
        if (MItem::GetEquipPlotType(Row(stack.label).EquipCategory) == slot &&
            MItem::CheckEquipType(member, stack.label) && stack.have > MItem::GetEquipNum(stack))
            stacks.push_back(stack);
    return stacks;
}

bool IsRealPiece(const EquipInfo& piece) { return piece.label && piece.label != EquipLabel::EQUIP_NOWEAPON; }

void Wear(CharacterInfo& member, EquipParts slot, const EquipInfo& stack) {
    MItem::EquipItem(member, slot, {.label = stack.label, .magic1 = stack.magic1, .magic2 = stack.magic2});
    MCharaParam::CutPointsToMaxima(member);
}

void TakeOff(CharacterInfo& member, EquipParts slot) {
    Wear(member, slot, {slot == EquipParts::RHnd ? EquipLabel::EQUIP_NOWEAPON : EquipLabel::NONE});
}

std::vector<SkillLabel> PassiveCandidates(const CharacterInfo& member, int slot) {
    const SkillLabel current = At(member.saveParam.passiveSkill, slot);
    std::vector<SkillLabel> skills;
    for (const auto& learned : member.saveParam.skillList)
        if (learned->lv > 0 && Rules::IsPassive(Row(learned->label)) &&
            (learned->label == current || !MCharaParam::isPassiveSkillEquip(member, learned->label)))
            skills.push_back(learned->label);
    std::ranges::sort(skills);
    return skills;
}

bool CheckSkillReleaseToEquip(const CharacterInfo& member, SkillLabel passive) {
    return passive && std::ranges::any_of(member.saveParam.equip, [&](const EquipInfo& piece) {
               const db::Equip& row = Row(piece.label);
               return IsRealPiece(piece) && Rules::MasteryOf(row.EquipCategory).passive == passive &&
                      !At(row.EquipLimit, member.saveParam.mainJob - 1);
           });
}

void SetPassive(CharacterInfo& member, int slot, SkillLabel passive) {
    const SkillLabel old = std::exchange(At(member.saveParam.passiveSkill, slot), passive);
    if (passive || CheckSkillReleaseToEquip(member, old)) MItem::CheckEquipToRelease(member);
    MCharaParam::CutPointsToMaxima(member);
}

std::vector<FormationLabel> KnownFormations() {
    std::vector<FormationLabel> known;
    Rules::ForEachLabel<FormationLabel>([&](FormationLabel formation) {
        if (MBook::Get(formation) != 0) known.push_back(formation);
    });
    return known;
}

void SetFormation(FormationLabel formation) {
    Game().selectFormation = formation;
    CutPartyToMaxima();
}

void SwapPositions(int first, int second) {
    CharacterInfo &a = Member(first), &b = Member(second);
    std::swap(a.saveParam.fID, b.saveParam.fID);
    CutPartyToMaxima();
}

}  // namespace MenuRules
