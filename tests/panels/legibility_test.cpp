// Every row of the game's tables, in both languages, must fit its panel in text of at least 20 units.

#include <set>

#include "battle/rules/skill_rules.h"
#include "panel_test.h"
#include "panels/details/ui_info_enemy.h"
#include "panels/details/ui_info_equip.h"
#include "panels/details/ui_info_god.h"
#include "panels/details/ui_info_item.h"
#include "panels/details/ui_info_parts.h"
#include "panels/details/ui_info_quest.h"
#include "panels/details/ui_info_rune.h"
#include "panels/details/ui_info_skill.h"
#include "panels/members/ui_chara_card.h"
#include "panels/members/ui_info_bless_window.h"
#include "panels/members/ui_info_equip_window.h"
#include "panels/members/ui_info_skill_slot_group.h"
#include "panels/members/ui_info_status_window.h"
#include "rules/action_kinds.h"

namespace {

using Rules::Row;

class LegibilityTest : public PanelTest {
protected:
    LegibilityTest() { Begin(PreparedGame::LateGame); }

    void Check(const Object& object) {
        if (!object.IsActive()) return;
        for (const auto& child : object.Children()) Check(*child);
        Label* label = object.GetComponent<Label>();
        if (!label || !label->IsEnabled()) return;

        const float given = label->textSize;
        if (label->shrinks) label->textSize = smallest;
        const bool fits =
            label->wraps ? label->PreferredHeight() <= object.Size().y : label->PreferredWidth() <= object.Size().x + 1;
        label->textSize = given;
        if ((given < smallest || !fits) && reportedTexts.insert(label->Text()).second)
            ADD_FAILURE() << panel->Name() << " " << object.Parent()->Name() << "/" << object.Name() << ": "
                          << label->Text();
    }

    // `width` is the narrowest that screens make the panel; 0 leaves it as it is.
    template <class T, class RowLabel>
    void CheckEveryRow(float width, auto fill) {
        T& shown = Make<T>();
        if (width > 0) panel->place.size.x = width;
        for (const Language language : {Language::JP, Language::EN}) {
            SwitchLanguage(language);
            Rules::ForEachLabel<RowLabel>([&](RowLabel label) {
                fill(shown, label);
                Check(*panel);
            });
        }
    }

    static constexpr float smallest = 20;
    std::set<std::string> reportedTexts;
};

TEST_F(LegibilityTest, DetailPanels) {
    for (const int page : {0, 1})
        CheckEveryRow<UIInfoEquip, EquipLabel>(456, [&](auto& info, EquipLabel label) {
            const auto rune = static_cast<RuneLabel>(label % int{RuneLabel::Num});
            info.Initialize({Row(label).BookID > 0 ? label : EquipLabel::EQUIP_KNIFE_01, 1, rune}, false, page, {});
        });
    CheckEveryRow<UIInfoSkill, SkillLabel>(
        456, [&](auto& info, SkillLabel label) { info.Initialize(label, Member(0), 0, 99, Reporter()); });
    CheckEveryRow<UIInfoItem, ItemLabel>(0, [](auto& info, ItemLabel label) { info.Initialize(label); });
    CheckEveryRow<UIInfoParts, PartsLabel>(0, [](auto& info, PartsLabel label) { info.Initialize(label, false); });
    CheckEveryRow<UIInfoRune, RuneLabel>(0, [](auto& info, RuneLabel label) { info.Initialize(label, false); });
    CheckEveryRow<UIInfoGod, GodLabel>(0, [](auto& info, GodLabel label) { info.Initialize(label); });
    CheckEveryRow<UIInfoQuest, EventListLabel>(0, [](auto& info, EventListLabel label) {
        if (Row(label).EventType > 0) info.Initialize(label);
    });
    CheckEveryRow<UIInfoEnemy, EnemyLabel>(
        0, [](auto& info, EnemyLabel label) { info.Initialize(label, true, "UI", true, false); });
}

TEST_F(LegibilityTest, MemberPanels) {
    CharacterInfo& member = Member(0);
    CharacterSaveParam& param = member.saveParam;
    param.lv = 98;
    CheckEveryRow<UICharaCaed_vertical, GodLabel>(0, [&](auto& card, GodLabel god) {
        param.mainJob = param.subJob = static_cast<JobLabel>(god);
        card.SetParamFaith(member, {}, 0, god);
    });
    CheckEveryRow<UICharaCaed_horizontal, JobLabel>(416, [&](auto& card, JobLabel job) {
        param.mainJob = param.subJob = job;
        card.Initialize(member, {});
    });
    CheckEveryRow<UIInfoBlessWindow, GodLabel>(0, [&](auto& window, GodLabel god) {
        param.god = god;
        window.Initialize(member);
    });
    CheckEveryRow<UIInfoEquipWindow, EquipLabel>(0, [&](auto& window, EquipLabel label) {
        param.equip[0] = {label};
        window.Initialize(member);
    });
    CheckEveryRow<UIInfoSkillSlotGroup, SkillLabel>(360, [&](auto& group, SkillLabel skill) {
        if (Rules::IsPassive(Row(skill)) && MBattleSkill::IsOfParty(Row(skill))) param.passiveSkill[0] = skill;
        group.UpdateParam(member, 0, Reporter(), {});
    });

    Make<UIInfoResistWindow>().Initialize(member);
    panel->place.size.x = 416;
    for (const Language language : {Language::JP, Language::EN}) {
        SwitchLanguage(language);
        for (const int value : {0, 50, 100, 150, 200, 250}) {  // one of each grade
            Part<UIInfoResistWindow_Param>("Row4")->Initialize(Text::BOX_MIND, value, 0);
            Check(*panel);
        }
    }
}

}  // namespace
