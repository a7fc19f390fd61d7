#include "engine/base/text/text_values.h"
#include "tables/JobLabel.h"
#include "tables/SkillInfoLabel.h"
#include "tables/SkillLabel.h"
#include "tables/rules.h"

// The descriptions of skill 12 are SKILL_INFO_012_01 and on; a skill with more levels keeps its last one.
void DescribeSkills(Tables& tables) {
    for (int i = 1; i < SkillLabel::Num; ++i) {
        auto& skill = tables.Skill.Edit(i);
        auto text = SkillInfoLabel::NONE;
        for (int level = 1; level <= skill.SkillLvMax; ++level) {
            FromText(fmt::format("SKILL_INFO_{:03}_{:02}", i, level), text);
            skill.SkillInfoText.push_back(text);
        }
    }
}

// The kinds of equipment in a job's panel: those of which it may wear a piece.
void ShowWearables(Tables& tables) {
    tables.Equip.ForEachUsed([&](const db::Equip& piece, int) {
        for (int job = 1; job < JobLabel::Num; ++job) {
            auto& kinds = tables.Job.Edit(job).EquipLimit;
            const auto kind = static_cast<std::size_t>(piece.EquipCategory) - 1;
            if (piece.BookID > 0 && kind < kinds.size() && piece.EquipLimit[static_cast<std::size_t>(job) - 1])
                kinds[kind] = true;
        }
    });
}
