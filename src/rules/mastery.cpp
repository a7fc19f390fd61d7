#include <algorithm>

#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "rules/numbers.h"
#include "tables/Equip.h"

using namespace Rules;

namespace {

ProficiencyInfo& Progress(EquipLabel label) { return At(Game().proficiencyList, label); }

bool IsMastered(EquipLabel label) { return Progress(label).param >= Row(label).ProficiencyMax; }

float Share(EquipLabel label, long long points) {
    const int most = Row(label).ProficiencyMax;
    return points >= most ? 100 : static_cast<float>(points) * 100 / static_cast<float>(most);
}

}  // namespace

namespace MItem {

int GetProficiencyNo(EquipLabel label) { return label && label != EquipLabel::EQUIP_NOWEAPON && IsMastered(label); }

void AddProficiency(EquipLabel label, int type, int num, int addPar) {
    if (!label) return;
    const auto& row = Row(label);
    const long long gain = type == 1 ? row.ProficiencyBattle : type == 0 ? row.ProficiencyCreate : 0;
    const long long points = Progress(label).param + num * Percent(gain, addPar);
    const bool atOnce = DebugSwitch(eDebugType::EquipExpMax);
    Progress(label).param =
        atOnce ? row.ProficiencyMax : static_cast<int>(std::min<long long>(points, row.ProficiencyMax));
}

float GetProficiencyPar(EquipLabel label) { return GetProficiencyCraftPar(label, 0); }

float GetProficiencyCraftPar(EquipLabel label, int craft_num) {
    return label ? Share(label, Progress(label).param + 1LL * craft_num * Row(label).ProficiencyCreate) : 0;
}

bool GetProficiencyNewGet(EquipLabel label) { return label && IsMastered(label) && !Progress(label).boost; }
void SetProficiencyNewGet(EquipLabel label) { Progress(label).boost = true; }

int GetProficiencyNewType(EquipLabel label) {
    if (!label) return -1;
    const auto& row = Row(label);
    if (row.UpgradeEquip[0] || row.UpgradeEquip[1]) return 1;
    return row.UpgradeSkill ? 2 : 0;
}

void GetProficiencySkill(EquipLabel label) {
    const SkillLabel skill = Row(label).UpgradeSkill;
    auto& known = Game().proficiencySkill;
    if (skill && std::find(known.begin(), known.end(), skill) == known.end()) known.push_back(skill);
}

}  // namespace MItem
