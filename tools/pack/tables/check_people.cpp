#include <algorithm>
#include <set>

#include "tables/EquipCategoryLabel.h"
#include "tables/EquipLabel.h"
#include "tables/checks.h"
#include "tables/keyboard.h"

namespace {

using Category = EquipCategoryLabel;

void CheckJob(Pack& pack, Tables& tables, const db::Job& job, int label) {
    struct Slot {
        std::string_view name;
        EquipLabel piece;
        int first, last;  // categories that go there
    };
    for (const Slot& slot :
         {Slot{"EquipRight", job.EquipRight, Category::EQUIP_CATEGORY_KNIFE, Category::EQUIP_CATEGORY_BOW},
          Slot{"EquipLeft", job.EquipLeft, Category::EQUIP_CATEGORY_SHIELD, Category::EQUIP_CATEGORY_SHIELD},
          Slot{"EquipHead", job.EquipHead, Category::EQUIP_CATEGORY_HAT, Category::EQUIP_CATEGORY_HELM},
          Slot{"EquipBody", job.EquipBody, Category::EQUIP_CATEGORY_CLOTH, Category::EQUIP_CATEGORY_ARMOR},
          Slot{"EquipFoot", job.EquipFoot, Category::EQUIP_CATEGORY_SHOES, Category::EQUIP_CATEGORY_BOOTS},
          Slot{"EquipAccessory", job.EquipAccessory, Category::EQUIP_CATEGORY_ACCESSORY,
               Category::EQUIP_CATEGORY_ACCESSORY}}) {
        const auto& piece = tables.Equip[slot.piece];
        if (slot.piece == EquipLabel::NONE) continue;
        if (piece.EquipCategory < slot.first || piece.EquipCategory > slot.last)
            tables.Job.Fail(pack, label, fmt::format("{} does not go into {}", piece.EquipLabel_string, slot.name));
        else if (!piece.EquipLimit[static_cast<std::size_t>(label) - 1])
            tables.Job.Fail(pack, label, fmt::format("the job may not wear its own {}", piece.EquipLabel_string));
    }
    if (tables.Equip[job.EquipRight].TwoHand && job.EquipLeft != EquipLabel::NONE)
        tables.Job.Fail(pack, label, "a piece in the left hand beside one for both");
    if (job.Skill.size() != job.SkillLv.size()) tables.Job.Fail(pack, label, "Skill and SkillLv differ in length");
}

// Every member from 1 to 5 has one place.
void CheckFormation(Pack& pack, Tables& tables, const db::Formation& formation, int label) {
    for (int member = 1; member <= 5; ++member)
        if (std::ranges::count(formation.FormationPos, member) != 1)
            tables.Formation.Fail(pack, label, fmt::format("member {} must stand in one place", member));
}

void CheckNames(Pack& pack, Tables& tables) {
    std::set<std::string> names[2][2];  // by gender and language
    tables.RandomName.ForEachUsed([&](const db::RandomName& name, int label) {
        for (const auto* text : {&name.CharaName.ja, &name.CharaName.en})
            if (!IsTypable(*text, tables))
                tables.RandomName.Fail(pack, label, fmt::format("the keyboard cannot type \"{}\"", *text));
        if (name.Gender < 1 || name.Gender > 2) return;
        names[name.Gender - 1][0].insert(name.CharaName.ja);
        names[name.Gender - 1][1].insert(name.CharaName.en);
    });
    for (const auto& gender : names)
        for (const auto& language : gender)
            if (!tables.RandomName.IsEmpty() && language.size() < 2)
                pack.Error(tables.RandomName.File(), 0, "drawing another name needs two different ones of each gender");
}

}  // namespace

void CheckPeople(Pack& pack, Tables& tables) {
    tables.Job.ForEachUsed([&](const db::Job& job, int label) { CheckJob(pack, tables, job, label); });
    tables.Formation.ForEachUsed(
        [&](const db::Formation& row, int label) { CheckFormation(pack, tables, row, label); });
    CheckNames(pack, tables);
}
