/*
 * Fills the panels of statistics and resistances. Each entry point reads two sets of ten values,
 * before and after, in the order of a line table; Show then gives every row the new value and the
 * difference. Previews of equipment and skills change the member itself, read it and put it back,
 * which is why they take it without const. The job preview passes the jobs as arguments and
 * changes nothing.
 */
#include "panels/members/ui_info_status_window.h"

#include <fmt/core.h>
#include <utility>

#include "engine/base/at.h"
#include "panels/fill.h"
#include "rules/m_chara_param.h"
#include "rules/m_item.h"
#include "tables/SystemStringLabel.h"

using namespace GlobalDefine;
using namespace Panel;
using Text = SystemStringLabel;

namespace {

// Ties a value to its label. A line's position is also the index of its value and of its row on
// screen.
struct Line {
    CharaParamType type;
    Text name;
};
using Lines = std::array<Line, 10>;
using Values = std::array<int, 10>;

using enum CharaParamType;
constexpr Lines statistics{{{HpMax, Text::BOX_HP},
                            {MpMax, Text::BOX_MP},
                            {Atk, Text::BOX_ATK},
                            {Def, Text::BOX_DEF},
                            {Mat, Text::BOX_MAT},
                            {Mdf, Text::BOX_MDF},
                            {Hit, Text::BOX_HIT},
                            {Avd, Text::BOX_AVD},
                            {Spd, Text::BOX_SPD},
                            {Luk, Text::BOX_LUK}}};
// The names do not all match: RegiWind, for one, is shown under BOX_LIGHTNING.
constexpr Lines resistances{{{RegiObje, Text::BOX_PHYSICAL},
                             {RegiFire, Text::BOX_FIRE},
                             {RegiWater, Text::BOX_WATER},
                             {RegiWind, Text::BOX_LIGHTNING},
                             {RegiDark, Text::BOX_DARKNESS},
                             {RegiSirn, Text::BOX_SILENCE},
                             {RegiPoiz, Text::BOX_POISON},
                             {RegiPara, Text::BOX_PARALYZE},
                             {RegiDead, Text::BOX_DEATH},
                             {RegiMind, Text::BOX_MIND}}};

Values Read(const Lines& lines, const CharacterInfo& member) {
    Values values;
    for (std::size_t i = 0; i < lines.size(); ++i) values[i] = MCharaParam::GetParam(member, lines[i].type);
    return values;
}

Values ReadBase(const CharacterInfo& member, JobLabel mainJob, JobLabel subJob) {
    Values values;
    for (std::size_t i = 0; i < statistics.size(); ++i)
        values[i] = MCharaParam::GetBaseParam(member, mainJob, subJob, statistics[i].type);
    return values;
}

// All slots are restored, because a piece for one hand may push out what the other hand holds.
Values ReadWearing(const Lines& lines, CharacterInfo& member, int slot, const EquipInfo& piece) {
    const auto worn = member.saveParam.equip;
    MItem::EquipItem(member, static_cast<EquipParts>(slot), piece);
    const Values values = Read(lines, member);
    // Must follow the reading. Only the worn pieces are put back, so this relies on EquipItem
    // changing nothing else in the member.
    member.saveParam.equip = worn;
    return values;
}

Values ReadWithPassive(const Lines& lines, CharacterInfo& member, int slot, SkillLabel skill) {
    // A reference into the member, so the assignment after the reading restores the same slot.
    SkillLabel& passive = At(member.saveParam.passiveSkill, slot);
    const SkillLabel previous = std::exchange(passive, skill);
    const Values values = Read(lines, member);
    passive = previous;
    return values;
}

// Going from 120 to 135 shows 135 with a difference of 15. The rows are a template parameter
// because the two panels have different row types.
void ShowLines(const auto& rows, const Lines& lines, const Values& before, const Values& after) {
    for (std::size_t i = 0; i < lines.size(); ++i) rows[i]->Initialize(lines[i].name, after[i], after[i] - before[i]);
}

// Zero falls to red, but a statistic's row then has an empty text, so the colour is not seen
// there.
Color ColorOfChange(int change) { return change > 0 ? FCOLOR_BLUE() : FCOLOR_RED(); }

}  // namespace

void UIInfoStatusWindow_Param::Initialize(SystemStringLabel label, int param1, int param2) {
    LabelSetText(paramLabel, label);
    paramText1->SetNumber(param1);
    // The format writes the sign for gains too: 5 becomes +5 and -3 stays -3.
    paramText2->SetText(param2 == 0 ? "" : fmt::format("{:+}", param2));
    paramText2->color = ColorOfChange(param2);
}

void UIInfoStatusWindow::Initialize(const CharacterInfo& pChara) {
    // The same values on both sides make each difference zero, so no change is shown.
    const Values values = Read(statistics, pChara);
    Show(values, values);
}

void UIInfoStatusWindow::InitializeJobChange(const CharacterInfo& pChara, JobLabel main_job, JobLabel sub_job) {
    // Both sides use base values. Setting them against Read would count worn equipment as part of
    // the change.
    Show(ReadBase(pChara, pChara.saveParam.mainJob, pChara.saveParam.subJob), ReadBase(pChara, main_job, sub_job));
}

void UIInfoStatusWindow::InitializeEquipChange(CharacterInfo& pChara, int slot, const EquipInfo& pChangeEquip) {
    // The two arguments may be evaluated in either order. The result is the same, because
    // ReadWearing restores the member before it returns.
    Show(Read(statistics, pChara), ReadWearing(statistics, pChara, slot, pChangeEquip));
}

void UIInfoStatusWindow::InitializeSkillChange(CharacterInfo& pChara, int slot, SkillLabel change_skill) {
    Show(Read(statistics, pChara), ReadWithPassive(statistics, pChara, slot, change_skill));
}

void UIInfoStatusWindow::Show(const Values& before, const Values& after) {
    LabelSetText(statusLabel, Text::LABEL_PARAMETER);
    ShowLines(param, statistics, before, after);
}

void UIInfoResistWindow_Param::Initialize(SystemStringLabel label, int param1, int param2) {
    LabelSetText(paramLabel, label);
    // The grade comes from the new value, the mark below from the difference.
    LabelSetText(paramText, ResistGrade(param1));
    SetChangeMark(changeText, param2, ColorOfChange(param2));
}

void UIInfoResistWindow::Initialize(const CharacterInfo& pChara) {
    const Values values = Read(resistances, pChara);
    Show(values, values);
}

void UIInfoResistWindow::InitializeEquipChange(CharacterInfo& pChara, int slot, const EquipInfo& pChangeEquip) {
    // As for the statistics, the order of the two readings does not matter, since the member is
    // restored in between.
    Show(Read(resistances, pChara), ReadWearing(resistances, pChara, slot, pChangeEquip));
}

void UIInfoResistWindow::InitializeSkillChange(CharacterInfo& pChara, int slot, SkillLabel change_skill) {
    Show(Read(resistances, pChara), ReadWithPassive(resistances, pChara, slot, change_skill));
}

void UIInfoResistWindow::Show(const Values& before, const Values& after) {
    LabelSetText(resistLabel, Text::LABEL_RESIST);
    ShowLines(param, resistances, before, after);
}
