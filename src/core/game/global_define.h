#pragma once

#include <string>

#include "engine/stage/render/color.h"
#include "engine/stage/render/sprite.h"
#include "state/constants.h"
#include "tables/all_tables.h"
#include "tables/language_text.h"

class Image;
class Label;
class SpriteChanger;

// Shared helpers for setting texts, sprites and colours. What is set in two languages follows a later language switch.
// A null target is ignored.
namespace GlobalDefine {

void LabelSetText(Label* label, SystemStringLabel text, std::string add_text = {});
void LabelSetText(Label* label, const qLanguageText& text, std::string add_text = {});
void LabelSetText(Label* label, std::string jp_text, std::string en_text, std::string add_text = {});
void SetSpriteChange(SpriteChanger* changer, int jp, int en);  // frames
void SetLaunguageImage(Image* image, SpritePtr jp, SpritePtr en);

// Colours of texts, from the font table.
Color GetColor(FontParamLabel font_param);
Color FCOLOR_DEFAULT();
Color FCOLOR_LABEL();
Color FCOLOR_GRAY();  // on disabled buttons
Color FCOLOR_RED();
Color FCOLOR_BLUE();
Color FCOLOR_WHITE();

constexpr Color FromBytes(int red, int green, int blue) {
    return {static_cast<float>(red) / 255, static_cast<float>(green) / 255, static_cast<float>(blue) / 255, 1};
}
inline constexpr Color BCOLOR_TAB_DISABLE = FromBytes(136, 149, 186);
inline constexpr Color FCOLOR_TAB1 = FromBytes(255, 227, 188);  // a tab that can be chosen
inline constexpr Color FCOLOR_TAB2 = FromBytes(198, 159, 106);
inline constexpr Color MINIMAP_COLOR_BLUE = FromBytes(96, 64, 192);
inline constexpr Color MINIMAP_COLOR_RED = FromBytes(192, 64, 96);
inline constexpr Color MINIMAP_COLOR_GREEN = FromBytes(64, 192, 96);
inline constexpr Color MINIMAP_COLOR_YELLOW = FromBytes(192, 192, 96);
inline constexpr Color MINIMAP_COLOR_GRAY = FromBytes(128, 128, 128);

}  // namespace GlobalDefine
