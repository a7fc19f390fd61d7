/*
 * Draws a name with its colour and icon, and colours a price's percentage.
 */
#include "ui/parts/item_names.h"

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"

namespace {

Color ToColor(ListName::Colour colour, const Color& given) {
    switch (colour) {
        case ListName::Colour::Default:
            return GlobalDefine::FCOLOR_DEFAULT();
        case ListName::Colour::Gray:
            return GlobalDefine::FCOLOR_GRAY();
        case ListName::Colour::Blue:
            return GlobalDefine::FCOLOR_BLUE();
        // Other values take the colour that the caller passed in.
        default:
            return given;
    }
}

}  // namespace

void MItem::ShowName(Label* text, Image* icon, const ListName& name, const Color& given) {
    // Text and icon are independent, and either may be null.
    if (text) {
        GlobalDefine::LabelSetText(text, *name.text, name.mastered ? "+" : "");
        text->color = ToColor(name.colour, given);
    }
    if (!icon) return;
    // Without an icon's name the image is hidden rather than left with an old sprite.
    icon->SetEnabled(!name.icon.empty());
    if (!name.icon.empty()) icon->SetSprite(FindSprite(name.icon));
}

void MItem::ShowPricePercent(Label& text, int percent) {
    text.SetNumber(percent);
    // 80 is blue, 120 red, and exactly 100 keeps the default colour.
    text.color = percent < 100   ? GlobalDefine::FCOLOR_BLUE()
                 : percent > 100 ? GlobalDefine::FCOLOR_RED()
                                 : GlobalDefine::FCOLOR_DEFAULT();
}
