#pragma once

#include <array>
#include <string_view>

#include "core/game/global_define.h"
#include "engine/base/objects/object.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "tables/all_tables.h"

// The ways in which all panels write a text, a number or an icon. A null label or image is skipped, so a row that
// At() did not find in the template is logged and ignored.
namespace Panel {

using GlobalDefine::LabelSetText;

// `text` is a SystemStringLabel or a qLanguageText.
void SetText(Label* label, const auto& text, const Color& color) {
    LabelSetText(label, text);
    if (label) label->color = color;
}
void SetNumber(Label* label, int number, const Color& color);
void SetBookNumber(Label* label, int number);  // "007"

// A number in red while it is `low`, otherwise in the default colour.
void SetAmount(Label* label, int number, bool low);

// Shows the sprite of that name. An empty name hides the image.
void SetIcon(Image* image, std::string_view name);

// A name in the default colour with its icon, and the two placeholders that can take its place.
void SetName(Label* text, Image* icon, const qLanguageText& name, std::string_view iconName);
void SetUnknown(Label* text, Image* icon);  // not discovered yet
void SetEmpty(Label* text, Image* icon);    // there is nothing in this slot

// The element row of items, skills and equipment.
void SetElement(Label* caption, Label* text, Image* icon, ElementTypeLabel element);

// The heading of a recipe and its two columns.
void SetRecipeCaptions(const std::array<Ref<Label>, 3>& captions);

// An up or a down mark; none for a change of 0.
void SetChangeMark(Label* mark, int change, const Color& color);

// The word for a resistance; 100 is neutral.
SystemStringLabel ResistGrade(int resistance);

// A god's third blessing is locked until the god's condition holds.
bool IsBlessingOpen(GodLabel god, int index);
void SetBlessing(Label* text, Image* icon, RuneLabel rune, bool open);

}  // namespace Panel
