#include "panels/fill.h"

#include <fmt/core.h>

#include "rules/game.h"
#include "rules/m_func.h"
#include "tables/ElementType.h"
#include "tables/God.h"
#include "tables/Rune.h"
#include "tables/SystemStringLabel.h"

using namespace GlobalDefine;
using Text = SystemStringLabel;

namespace Panel {

namespace {

void SetPlaceholder(Label* label, std::string_view signs) {
    if (!label) return;
    label->SetText(std::string(signs));
    label->color = FCOLOR_GRAY();
}

}  // namespace

void SetNumber(Label* label, int number, const Color& color) {
    if (!label) return;
    label->SetNumber(number);
    label->color = color;
}

void SetBookNumber(Label* label, int number) {
    if (label) label->SetText(fmt::format("{:03}", number));
}

void SetAmount(Label* label, int number, bool low) { SetNumber(label, number, low ? FCOLOR_RED() : FCOLOR_DEFAULT()); }

void SetIcon(Image* image, std::string_view name) {
    if (!image) return;
    image->SetEnabled(!name.empty());
    if (!name.empty()) image->SetSprite(FindSprite(name));
}

void SetName(Label* text, Image* icon, const qLanguageText& name, std::string_view iconName) {
    SetText(text, name, FCOLOR_DEFAULT());
    SetIcon(icon, iconName);
}

void SetUnknown(Label* text, Image* icon) {
    SetPlaceholder(text, QUESTION_STRING_5);
    SetIcon(icon, QUESTION_ICON);
}

void SetEmpty(Label* text, Image* icon) {
    SetPlaceholder(text, NONE_STRING_5);
    SetIcon(icon, {});
}

void SetElement(Label* caption, Label* text, Image* icon, ElementTypeLabel element) {
    const auto& row = Rules::Row(element);
    LabelSetText(caption, Text::BOX_INFO_ELEMENT);
    SetName(text, icon, row.ElementTypeName, row.IconName);
}

void SetRecipeCaptions(const std::array<Ref<Label>, 3>& captions) {
    LabelSetText(captions[0], Text::LABEL_INFO_NEED_PARTS);
    LabelSetText(captions[1], Text::LABEL_INFO_NEED);
    LabelSetText(captions[2], Text::LABEL_INFO_OWNED);
}

void SetChangeMark(Label* mark, int change, const Color& color) {
    if (!mark) return;
    mark->SetEnabled(change != 0);
    if (change != 0) SetText(mark, change > 0 ? Text::TEXT_UP : Text::TEXT_DOWN, color);
}

SystemStringLabel ResistGrade(int resistance) {
    if (resistance < 50) return Text::TEXT_RESIST01;
    if (resistance < 100) return Text::TEXT_RESIST02;
    if (resistance == 100) return Text::TEXT_RESIST03;
    if (resistance <= 150) return Text::TEXT_RESIST04;
    if (resistance <= 200) return Text::TEXT_RESIST05;
    return Text::TEXT_RESIST06;
}

bool IsBlessingOpen(GodLabel god, int index) {
    return index < 2 || MFunc::IfFlagParam(Rules::Row(god)) || Rules::DebugSwitch(eDebugType::GodOpen);
}

void SetBlessing(Label* text, Image* icon, RuneLabel rune, bool open) {
    const auto& row = Rules::Row(rune);
    if (open) return SetName(text, icon, row.EnchantMagicAbilityName, row.IconName);
    SetText(text, Text::TEXT_JOB_LOCK, FCOLOR_LABEL());
    SetIcon(icon, LOCK_ICON);
}

}  // namespace Panel
